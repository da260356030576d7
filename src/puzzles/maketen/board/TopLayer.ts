import { serverTime } from '../../../core/tools/serverTime.ts';
import { formatTime_obj } from '../../../core/tools/times.ts';
import type { Component } from '../../../engine/Component.ts';
import { C10TTL_MODE } from '../../../services/rooms/c10ttl.ts';
import { c10ttlConditionManager } from '../c10ttlConditionManager.ts';
import { timeLimitOf } from '../levels.ts';
import { c10_condition_type } from '../rules/conditions.ts';
import type { c10ttlGameData } from './c10ttlGameData.ts';
import type { DeskUi } from './layout.ts';

const now = () => serverTime.now() / 1000;

/**
 * `playedSince` is when the game began, in seconds of server time. `began` is later by the time for which the game's
 * clock was stopped, so the clock shows the seconds since `began`.
 */
export interface Clock {
  playedSince: number;
  began: number;
}

export const secondsOn = ({ began }: Clock): number => now() - began;

/**
 * Horizontal positions of the clock and the points, from the center of the screen. In the tower, the floor's goals are
 * shown in the center, so both are placed to the right of them.
 */
const BAR_POSITIONS = { centre: 0, rightOfGoals: 350, clockBeforePoints: 305, pointsAfterClock: 490 };

/** The bar above the tiles of the make-ten game, with its clock and points. */
export class TopLayer {
  all_Score = 0;
  private startedAt = 0;
  /** Seconds on the clock when it was last stopped. */
  private elapsedAtStop = 0;
  private isRunning = false;
  private playedSince = 0;

  constructor(
    private readonly ui: DeskUi,
    private readonly desk: Component & { game_Data: c10ttlGameData; timeIsUp(): void },
  ) {}

  /** Prepares the bar for a new game. The clock starts with `showTimeNode`. */
  init(): void {
    const { ui } = this;
    const { game_mode, is_ClimbingTower, isAgainstOthers, isEndless, hasScore } = this.desk.game_Data;

    this.close_timeout();
    this.elapsedAtStop = this.all_Score = 0;
    this.playedSince = now();
    ui.game_score.text = '0';

    ui.leftpai_num.node.active = !isEndless;
    ui.btn_giveup.active = false;
    this.show_back_desc(false);

    // Games against others can't be restarted. They show both players' points side by side and have their own clock.
    const isAlone = !isAgainstOthers;
    const isTimed = game_mode === C10TTL_MODE.RANK_TIME || this.limit > 0;
    ui.btn_start.active = isAlone;
    ui.game_strength.active = isAlone && !is_ClimbingTower;
    ui.scoreNode.active = isAlone && hasScore;
    ui.timeNode.active = isAlone && isTimed;
    this.placeClockAndScore(is_ClimbingTower);
    this.tick();
  }

  private placeClockAndScore(isInTower: boolean): void {
    const { scoreNode, timeNode } = this.ui;
    const { centre, rightOfGoals, clockBeforePoints, pointsAfterClock } = BAR_POSITIONS;

    const areBothVisible = timeNode.active && scoreNode.active;
    if (areBothVisible) {
      timeNode.x = clockBeforePoints;
      scoreNode.x = pointsAfterClock;
      return;
    }

    timeNode.x = scoreNode.x = isInTower ? rightOfGoals : centre;
  }

  /**
   * While the player watches another player's board, the back button is replaced by one that returns to their own
   * board.
   */
  show_back_desc(isWatching: boolean): void {
    this.ui.btn_back.active = !isWatching;
    this.ui.btn_witness_back.active = isWatching;
  }

  /** Whole seconds since the game began, for analytics. */
  get gameTime(): number {
    return Math.floor(now() - this.playedSince);
  }

  /** Time on the game's clock, in whole seconds. */
  get all_Time(): number {
    return Math.floor(this.elapsed);
  }

  private get elapsed(): number {
    return this.elapsedAtStop + (this.isRunning ? now() - this.startedAt : 0);
  }

  private get limit(): number {
    return timeLimitOf(this.desk.game_Data.floor);
  }

  get clock(): Clock {
    return { playedSince: this.playedSince, began: now() - this.elapsed };
  }

  /** Restores the clock and the score of a saved game. The time for which the page was closed counts as played. */
  restore(clock: Clock, score: number): void {
    this.playedSince = clock.playedSince;
    this.elapsedAtStop = secondsOn(clock);
    this.Set_GameScore(score);
    // Show the time at once, because the clock only updates after a moment.
    this.tick();
    this.showTimeNode();
  }

  /** Starts the clock, or continues from where it was stopped. */
  showTimeNode(): void {
    if (this.isRunning || !this.ui.timeNode.active) return;
    this.isRunning = true;
    this.startedAt = now();
    this.desk.schedule(this.tick, 0.25);
  }

  /** Stops the clock. `showTimeNode` continues it. */
  close_timeout(): void {
    this.elapsedAtStop = this.elapsed;
    this.isRunning = false;
    this.desk.unschedule(this.tick);
  }

  /** Shows the time that is left or, without a limit, the time that has passed. Ends the game when the time is up. */
  private readonly tick = () => {
    const hasLimit = this.limit > 0;
    const shownSeconds = hasLimit ? Math.max(0, Math.ceil(this.limit - this.elapsed)) : this.all_Time;
    const { h, hh, mm, ss } = formatTime_obj(shownSeconds);
    this.ui.time_txt.text = h ? `${hh}:${mm}:${ss}` : `${mm}:${ss}`;

    const isTimeUp = hasLimit && shownSeconds === 0;
    if (!isTimeUp || !this.isRunning) return;

    this.close_timeout();
    this.desk.timeIsUp();
  };

  /** Adds points to the score. */
  Set_GameScore(gain: number): void {
    this.all_Score += gain;
    this.ui.game_score.text = `${this.all_Score}`;
    c10ttlConditionManager.condition_check(c10_condition_type.SCORE, this.all_Score);
  }

  set_LeftPaiNum(count: number): void {
    this.ui.leftpai_num.text = `剩余 ${count}`;
  }
}
