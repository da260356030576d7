import { Holds } from '../../shared/Holds.ts';
import { isUnlocked, limitOf, type ModelRow, mjxxl_model, targetOf } from '../levels.ts';
import { deal } from '../rules/deal.ts';
import { type Game, isComplete } from '../rules/Game.ts';
import { huTypesOf, isDeclared } from '../rules/huTypes.ts';
import { isDeadEnd } from '../rules/moves.ts';
import type { Tile } from '../rules/tiles.ts';
import { mjxxlCommand } from './mjxxlCommand.ts';

/** One game from its deal to its end. The next has a new one: what still waits belongs to this. */
export class mjxxlData {
  readonly steps = new mjxxlCommand();
  all_score = 0;
  /** The types of each declared hand. */
  readonly all_hu_types: number[][] = [];
  /** Seconds on the clock. */
  cur_use_time = 0;
  is_game_end = false;
  /** Uses in this game by prop, and those paid with an advertisement. */
  readonly prop_use_count: Record<number, number> = {};
  readonly prop_use_count_by_ad: Record<number, number> = {};
  /** Chosen for an exchange; null while none is asked for. */
  exchange_pais: Tile[] | null = null;
  /** Seconds for which the clock still waits for them. */
  patience = 0;
  /** What keeps the player from the tiles and stops the clock: a prop that runs, or an advertisement. */
  readonly holds = new Holds();

  constructor(
    readonly game_mode: number,
    /** The floor of the tower. */
    readonly curr_climbing_level: number,
    readonly rules: ModelRow,
    public game: Game = deal(rules),
  ) {}

  /** Seconds that are left; null when there is no limit. */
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

  /** What the hand is worth; null until it is complete. */
  get huTypes(): number[] | null {
    return isComplete(this.game) ? huTypesOf(this.game, isUnlocked(this.game_mode, this.curr_climbing_level)) : null;
  }

  /** Types that the floor asks for, and whether they have been declared. */
  get wantedTypes(): { type: number; isDone: boolean }[] {
    const wanted = this.game_mode === mjxxl_model.CLIMB ? (this.rules.parameter2 ?? []) : [];
    return wanted.map((type) => ({ type, isDone: isDeclared(type, this.all_hu_types) }));
  }

  get bFinisHuTypes(): boolean {
    return this.wantedTypes.every(({ isDone }) => isDone);
  }

  /** Whether the game has been won or lost; null while it goes on. Who has reached all was in time. */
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
