import { combineStops } from '../../core/events/combineStops.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { clock, type Stop } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { frontForm } from '../../ui/forms/restBelow.ts';
import { POPUPS_FINISHED } from './PopupQueue.ts';

export const HALL_WINDOW = 'UiHallMain';
/** Delay after a window has closed, in milliseconds, because another one may follow it. */
const NEXT_DELAY = 300;

/** Fetches what there is to show and returns a function that shows it, or null if there is nothing. */
export type Offer<Shown = void> = () => Promise<(() => Shown) | null>;

interface QueuedOffer {
  /** The windows that the offer may cover. */
  over: readonly string[];
  offer: Offer<unknown>;
  tell(shown: any): void;
}

/**
 * Shows windows that open automatically and aren't rewards: activities, gifts for newcomers and notices. Only one is
 * open at a time, and never over a popup or a window that the player has opened meanwhile.
 */
export class OfferQueue {
  private turns: QueuedOffer[] = [];
  private isFetching = false;

  wake(): Stop {
    const scheduleNext = () => {
      if (this.turns.length) clock.after(NEXT_DELAY, () => void this.showNext());
    };
    return combineStops(
      eventMananger.AddListener(EventName.on_uibase_event, scheduleNext),
      eventMananger.AddListener(POPUPS_FINISHED, scheduleNext),
    );
  }

  /** Queues the offer. Resolves to the result of showing it, or to null if there was nothing to show. */
  add<Shown>(offer: Offer<Shown>, over: readonly string[] = [HALL_WINDOW]): Promise<Shown | null> {
    return new Promise((tell) => {
      this.turns.push({ over, offer, tell });
      void this.showNext();
    });
  }

  clear(): void {
    for (const { tell } of this.turns.splice(0)) tell(null);
  }

  private async showNext(): Promise<void> {
    const turn = this.turns.find(isFree);
    if (!turn || this.isFetching) return;
    this.isFetching = true;
    const show = await turn.offer().catch(logFailure);
    this.isFetching = false;
    // Another window has opened meanwhile, so the offer is fetched again once that has closed.
    const isOutdated = show && !isFree(turn);
    const index = this.turns.indexOf(turn);
    if (index >= 0 && !isOutdated) {
      this.turns.splice(index, 1);
      turn.tell(show && tryShow(show));
    }
    void this.showNext();
  }
}

function isFree({ over }: QueuedOffer): boolean {
  const frontWindow = frontForm() ?? (hub.scenceManager.isInHall() ? HALL_WINDOW : '');
  return over.includes(frontWindow) && !hub.userManager.funcList.length;
}

function tryShow(show: () => unknown): unknown {
  try {
    return show();
  } catch (error) {
    return logFailure(error);
  }
}

function logFailure(error: unknown): null {
  log.error('what came up by itself', error);
  return null;
}
