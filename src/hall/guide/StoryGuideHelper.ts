import { D } from '../../core/config/D.ts';
import { onOffManager } from '../../core/config/OnOffManager.ts';
import { OnOffType } from '../../core/config/OnOffType.ts';
import { GameScence } from '../../core/constants/GameScence.ts';
import { EventHelper, listen_method } from '../../core/events/EventHelper.ts';
import { EventName } from '../../core/events/EventName.ts';
import { report } from '../../core/events/report.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { Stop } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { request } from '../../net/request.ts';
import { roomRow, toEnter } from '../../services/rooms/roomRows.ts';
import { doneOrTold } from '../../services/shared/replies.ts';
import { showForm } from '../windows.ts';

declare module '../../hub.ts' {
  interface Hub {
    storyGuideHelper: StoryGuideHelper;
  }
}

/** Steps that matter to others: in the room of the story, back from a game, and over. */
const STEP = { asked: 3, playing: 4, back: 9, over: 12 };
/** The player left a game of the story in the middle. */
const UNFINISHED = [4, 6, 8];
/** The story leads back to a game from here. */
const RETURNS = [5, 7];
const STORY_ROOM = 50106;
const BEGUN = 14;

/**
 * Leads a player who has never played a hand through a short story. The server keeps the step; while the switch is off
 * nothing is asked and nothing shown.
 */
export class StoryGuideHelper {
  curGuide = 0;
  isGuideIng = false;
  /** Runs once, with the first question of the story's hand. */
  canjuStartCallBack: (() => void) | null = null;
  /** Runs once, when the player goes on from there. */
  canjuNextCallBack: (() => void) | null = null;
  private goldMateSussCallback: (() => void) | null = null;

  wake(): Stop {
    return EventHelper.listen(this);
  }

  get canGuide(): boolean {
    return this.isGuideIng && this.curGuide < STEP.over;
  }

  /** The player sits in the room of the story. */
  get isCanju(): boolean {
    return this.isGuideIng && this.curGuide === STEP.playing;
  }

  get canjuDijin(): number {
    return (roomRow(STORY_ROOM) as { golddeposit?: number } | undefined)?.golddeposit ?? 0;
  }

  // ---- how far the player came

  /** Asks the server, unless the player knows the game already. True while the story goes on. */
  async checkCurGuideState(): Promise<boolean> {
    if (!onOffManager.getOnff(OnOffType.hall_cg)) return false;
    const { all_ju } = await hub.userManager.getMyHallUserInfo();
    if (Number(all_ju) > 0) return false;
    const reply = doneOrTold(await request(117061));
    if (!reply) return false;
    this.stepTo(reply.value);
    void hub.activityManager.getActiveTriggerList(5);
    return this.isGuideIng;
  }

  private stepTo(step: number): void {
    this.curGuide = step;
    this.isGuideIng = step < STEP.over;
  }

  setGuide(): void {
    this.stepTo(this.curGuide + 1);
    void request(117060, { value: this.curGuide }).then(doneOrTold);
    report('cg_story', { step: this.curGuide });
  }

  /** The hand is over: the story goes on in the hall. */
  setGuideToGift(): void {
    this.curGuide = STEP.back - 1;
    this.setGuide();
  }

  // ---- where it goes on

  loginCheckGuide(): void {
    if (this.isGuideIng && UNFINISHED.includes(this.curGuide)) this.stepTo(STEP.back);
    if (this.isGuideIng) void this.checkStoryGuide();
  }

  async checkStoryGuide(mayReturn = true): Promise<void> {
    if (mayReturn && this.checkReturnToGame()) {
      this.enterGuideGame(() => void this.joinGuideGame().then((isIn) => isIn && this.enterTable()));
    } else if (this.canGuide) await showForm('uiHallStoryGuide');
  }

  /** Names the room to which the player returns, if he does. */
  checkReturnToGame(): boolean {
    const row = roomRow(D.Client_Config[9]?.globalInt32 ?? 0);
    if (!RETURNS.includes(this.curGuide) || !row) return false;
    globalData.entergame = toEnter(row);
    return true;
  }

  async joinGuideGame(): Promise<boolean> {
    const reply = doneOrTold(await request(113019, { room_id: globalData.entergame?.room_id ?? 0 }));
    if (!reply) return false;
    void hub.activityService.reportActionDone(0, BEGUN);
    this.setGuide();
    return true;
  }

  private enterTable(): void {
    hub.deskManager.enter_game_scene(globalData.gameID);
  }

  // ---- the hand of the story

  /** The table loads while the player reads. */
  preloadCanju(): void {
    const row = roomRow(STORY_ROOM);
    if (this.curGuide > STEP.asked || !row) return;
    globalData.entergame = { ...toEnter(row), isNormal: false };
    this.enterGuideGame(() => {});
  }

  enterGuideGame(onLoaded?: () => void): void {
    const { user_num = 4, game_id = 0 } = globalData.entergame ?? {};
    Object.assign(globalData, { pNumMax: user_num, gameID: game_id });
    if (hub.scenceManager.getCurScence() !== GameScence[game_id]) void hub.scenceManager.enter_game(game_id, onLoaded);
  }

  async startCanju(): Promise<void> {
    if (await this.joinGuideGame()) this.goldMateSussCallback = () => this.enterGuideGame();
  }

  @listen_method(EventName.GOLD_MATE_SUSS)
  onMatched(): void {
    const { goldMateSussCallback } = this;
    this.goldMateSussCallback = null;
    goldMateSussCallback?.();
  }

  @listen_method(EventName.on_reJoin_hall)
  async on_reJoin_hall(): Promise<void> {
    if (await this.checkCurGuideState()) await this.checkStoryGuide();
  }
}
