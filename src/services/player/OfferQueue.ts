import { combineStops } from '../../core/events/combineStops.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { clock, type Stop } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { frontForm } from '../../ui/forms/restBelow.ts';
import { POPUPS_FINISHED } from './PopupQueue.ts';

export const HALL_WINDOW = 'UiHallMain';
/**
 * How long to wait after a window has closed before an offer opens, in milliseconds, because another window may follow.
 */
const NEXT_DELAY = 300;

/**
 * A window that opens automatically. Loads its data and returns a function that shows it, or null if there is nothing
 * to show.
 */
export type Offer<Shown = void> = () => Promise<(() => Shown) | null>;

interface QueuedOffer {
  /** The names of the windows that the offer may cover. */
  allowedWindows: readonly string[];
  offer: Offer<unknown>;
  /** Receives the result of showing the offer, or null if nothing was shown. */
  resolve(shown: any): void;
}

/**
 * Shows windows that open automatically and aren't rewards: activities, gifts for newcomers and notices. Only one is
 * open at a time, and never over a popup or a window that the player has opened meanwhile.
 */
export class OfferQueue {
  private waitingOffers: QueuedOffer[] = [];
  private isFetching = false;

  wake(): Stop {
    const scheduleNext = () => {
      if (this.waitingOffers.length) clock.after(NEXT_DELAY, () => void this.showNext());
    };

    return combineStops(
      eventMananger.AddListener(EventName.on_uibase_event, scheduleNext),
      eventMananger.AddListener(POPUPS_FINISHED, scheduleNext),
    );
  }

  /**
   * Adds a window that opens automatically to the queue. Resolves to the result of showing it, or to null if there was
   * nothing to show.
   */
  add<Shown>(offer: Offer<Shown>, allowedWindows: readonly string[] = [HALL_WINDOW]): Promise<Shown | null> {
    return new Promise((resolve) => {
      this.waitingOffers.push({ allowedWindows, offer, resolve });
      void this.showNext();
    });
  }

  clear(): void {
    for (const { resolve } of this.waitingOffers.splice(0)) resolve(null);
  }

  /** Fetches and shows the first offer in the queue that may open now. */
  private async showNext(): Promise<void> {
    const next = this.waitingOffers.find(canBeShown);
    if (!next || this.isFetching) return;

    this.isFetching = true;
    const showOffer = await next.offer().catch(logFailure);
    this.isFetching = false;

    this.showFetched(next, showOffer);
    void this.showNext();
  }

  /** Removes a fetched offer from the queue and shows it. If there is nothing to show, `showOffer` is null. */
  private showFetched(queuedOffer: QueuedOffer, showOffer: (() => unknown) | null): void {
    const wasCleared = !this.waitingOffers.includes(queuedOffer);
    if (wasCleared) return;

    // If another window has opened meanwhile, the offer stays in the queue and is fetched again later.
    const mustWait = showOffer && !canBeShown(queuedOffer);
    if (mustWait) return;

    this.waitingOffers = this.waitingOffers.filter((waitingOffer) => waitingOffer !== queuedOffer);
    queuedOffer.resolve(showOffer && tryShow(showOffer));
  }
}

/** Whether the offer may cover the window in front, and no popup with a reward is waiting. */
function canBeShown({ allowedWindows }: QueuedOffer): boolean {
  // As soon as the game has loaded, it replaces the hall and everything that has opened there.
  const isGameLoading = globalData.isLoadGameScence;
  if (isGameLoading) return false;

  const isInHall = hub.scenceManager.isInHall();
  const frontWindow = frontForm() ?? (isInHall ? HALL_WINDOW : '');
  const isPopupWaiting = hub.userManager.funcList.length > 0;
  return allowedWindows.includes(frontWindow) && !isPopupWaiting;
}

function tryShow(show: () => unknown): unknown {
  try {
    return show();
  } catch (error) {
    return logFailure(error);
  }
}

function logFailure(error: unknown): null {
  log.error('a window that opens automatically', error);
  return null;
}
