import { Locks } from '../../shared/Locks.ts';
import { isTypeUnlocked, type ModelRow, mjxxl_model, targetScoreOf, timeLimitOf } from '../levels.ts';
import { deal } from '../rules/deal.ts';
import { type Game, isComplete } from '../rules/Game.ts';
import { huTypesOf, isDeclared } from '../rules/huTypes.ts';
import { isDeadEnd } from '../rules/moves.ts';
import type { Tile } from '../rules/tiles.ts';
import { mjxxlCommand } from './mjxxlCommand.ts';

/**
 * One game from its deal to its end. The next game gets a new object, so steps that are still pending can't affect it.
 */
export class mjxxlData {
  readonly steps = new mjxxlCommand();
  all_score = 0;
  /** The hand types (patterns that earn points) of each declared hand. */
  readonly all_hu_types: number[][] = [];
  /** Time on the game's clock, in seconds. */
  cur_use_time = 0;
  is_game_end = false;
  /** Whether the points of a declared hand are still flying to the score. */
  isScoringHand = false;
  /**
   * How many times each prop (helping item) except undo was used in this game, and how many times in return for an
   * advertisement.
   */
  readonly prop_use_count: Record<number, number> = {};
  readonly prop_use_count_by_ad: Record<number, number> = {};
  /** Tiles chosen for an exchange; null while no exchange is in progress. */
  exchange_pais: Tile[] | null = null;
  /** How much longer the clock stays stopped while the player chooses tiles for an exchange, in seconds. */
  exchangeSecondsLeft = 0;
  /** Locks the game and stops its clock, for example during a shuffle or an advertisement. */
  readonly locks = new Locks();

  constructor(
    readonly game_mode: number,
    /** The floor of the tower that is being played; ignored in other modes. */
    readonly curr_climbing_level: number,
    readonly rules: ModelRow,
    public game: Game = deal(rules),
  ) {}

  /** Time left until the game ends, in seconds; null if the game has no time limit. */
  get timeLeft(): number | null {
    const limit = timeLimitOf(this.game_mode, this.rules);
    return limit ? Math.max(0, limit - this.cur_use_time) : null;
  }

  get outGameTime(): boolean {
    return this.timeLeft === 0;
  }

  get target(): number {
    return targetScoreOf(this.game_mode, this.rules);
  }

  /** The hand types (patterns that earn points) of a complete hand; null until the hand is complete. */
  get huTypes(): number[] | null {
    if (!isComplete(this.game)) return null;
    return huTypesOf(this.game, (type) => isTypeUnlocked(type, this.game_mode, this.curr_climbing_level));
  }

  /** The hand types that a floor of the tower requires, and whether the player has declared them. */
  get requiredTypes(): { type: number; isDone: boolean }[] {
    const typeIds = this.game_mode === mjxxl_model.CLIMB ? (this.rules.parameter2 ?? []) : [];
    return typeIds.map((type) => ({ type, isDone: isDeclared(type, this.all_hu_types) }));
  }

  get bFinisHuTypes(): boolean {
    return this.requiredTypes.every(({ isDone }) => isDone);
  }

  /**
   * True if the game is won, false if it is lost, null while it goes on. A player who has reached all goals wins even
   * if the time has run out.
   */
  get outcome(): boolean | null {
    const isScoreMode = this.game_mode === mjxxl_model.SCORE;
    const hasReachedGoals = this.all_score >= this.target && this.bFinisHuTypes;
    if (!isScoreMode && hasReachedGoals) return true;

    // When the time runs out, a game in score mode counts as won with any number of points. In other modes it is lost.
    if (this.outGameTime) return isScoreMode;

    return isDeadEnd(this.game) ? false : null;
  }
}
