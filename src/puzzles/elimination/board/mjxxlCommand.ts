import { EventName } from '../../../core/events/EventName.ts';
import { copyGame, type Game } from '../rules/Game.ts';

/** The steps that can be undone, each with the event that is sent when it is undone. */
export const mjxxlProviderType = {
  Eliminate: EventName.on_mjxxl_eliminate_rollback,
  DeleteHandPais: EventName.on_mjxxl_delete_handpais_rollback,
} as const;

/** The game as it was before a step. */
export interface mjxxlSnapshot {
  type: (typeof mjxxlProviderType)[keyof typeof mjxxlProviderType];
  game: Game;
}

/** The player's last steps that can still be undone. */
export class mjxxlCommand {
  private steps: mjxxlSnapshot[] = [];

  get isEmpty(): boolean {
    return !this.steps.length;
  }

  /** Saves a copy of the game. Must be called before the step changes the game. */
  record(type: mjxxlSnapshot['type'], game: Game): void {
    this.steps.push({ type, game: copyGame(game) });
  }

  undo(): mjxxlSnapshot | undefined {
    return this.steps.pop();
  }

  clear(): void {
    this.steps = [];
  }
}
