import { EventName } from '../../../core/events/EventName.ts';
import { copyOf, type Game } from '../rules/Game.ts';

/** What can be taken back, by the event that tells of it. */
export const mjxxlProviderType = {
  Eliminate: EventName.on_mjxxl_eliminate_rollback,
  DeleteHandPais: EventName.on_mjxxl_delete_handpais_rollback,
} as const;

/** The game as it was before a step. */
export interface mjxxlSnapshot {
  type: (typeof mjxxlProviderType)[keyof typeof mjxxlProviderType];
  game: Game;
}

/** The player's last steps, as far back as they can be undone. */
export class mjxxlCommand {
  private steps: mjxxlSnapshot[] = [];

  get isEmpty(): boolean {
    return !this.steps.length;
  }

  /** To be called before the step. */
  record(type: mjxxlSnapshot['type'], game: Game): void {
    this.steps.push({ type, game: copyOf(game) });
  }

  undo(): mjxxlSnapshot | undefined {
    return this.steps.pop();
  }

  clear(): void {
    this.steps = [];
  }
}
