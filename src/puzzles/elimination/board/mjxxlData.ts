import { Locks } from '../../shared/Holds.ts';
import { isUnlocked, limitOf, type ModelRow, mjxxl_model, targetOf } from '../levels.ts';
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
  /** The hand types of each declared hand. */
  readonly all_hu_types: number[][] = [];
  /** Time on the game's clock, in seconds. */
  cur_use_time = 0;
  is_game_end = false;
  /** How many times each prop was used in this game, and how many times in return for an advertisement. */
  readonly prop_use_count: Record<number, number> = {};
  readonly prop_use_count_by_ad: Record<number, number> = {};
  /** Tiles chosen for an exchange; null while no exchange is in progress. */
  exchange_pais: Tile[] | null = null;
  /** How much longer the clock stays stopped for that choice, in seconds. */
  patience = 0;
  /** Locks the tiles and stops the clock while a prop is in use or an advertisement is shown. */
  readonly holds = new Locks();

  constructor(
    readonly game_mode: number,
    /** The floor of the tower. */
    readonly curr_climbing_level: number,
    readonly rules: ModelRow,
    public game: Game = deal(rules),
  ) {}

  /** Time left, in seconds; null if there is no limit. */
  get timeLeft(): number | null {
    const limit = limitOf(this.game_mode, this.rules);
    return limit ? Math.max(0, limit - this.cur_use_time) : null;
  }

  get outGameTime(): boolean {
    return this.timeLeft === 0;
  }

  get target(): number {
    return targetOf(this.game_mode, this.rules);
  }

  /** The hand types of a complete hand; null until it is complete. */
  get huTypes(): number[] | null {
    return isComplete(this.game) ? huTypesOf(this.game, isUnlocked(this.game_mode, this.curr_climbing_level)) : null;
  }

  /** The hand types that the floor requires, and whether they have been declared. */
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
    if (this.game_mode === mjxxl_model.SCORE) {
      if (this.outGameTime) return true;
    } else {
      if (this.all_score >= this.target && this.bFinisHuTypes) return true;
      if (this.outGameTime) return false;
    }
    return isDeadEnd(this.game) ? false : null;
  }
}
