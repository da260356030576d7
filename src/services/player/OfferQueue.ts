import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { stopAll } from '../../core/events/stopAll.ts';
import { clock, type Stop } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { frontForm } from '../../ui/forms/restBelow.ts';
import { ALL_OVER } from './PopupQueue.ts';

export const HALL = 'UiHallMain';
/** After a window has closed, for another may follow it. */
const PAUSE = 300;

/** Asks what there is to show, and gives what shows it; null for nothing. */
export type Offer<Shown = void> = () => Promise<(() => Shown) | null>;

interface Turn {
  /** The windows that it may cover. */
  over: readonly string[];
  offer: Offer<unknown>;
  tell(shown: any): void;
}

/**
 * What comes up by itself and is no reward: activities, gifts for newcomers, notices. One at a time, never over a popup,
 * nor over what the player has opened meanwhile.
 */
export class OfferQueue {
  private turns: Turn[] = [];
  private isAsking = false;

  wake(): Stop {
    const look = () => {
      if (this.turns.length) clock.after(PAUSE, () => void this.next());
    };
    return stopAll(
      eventMananger.AddListener(EventName.on_uibase_event, look),
      eventMananger.AddListener(ALL_OVER, look),
    );
  }

  /** Gives what its showing gave; null when there was nothing to show. */
  add<Shown>(offer: Offer<Shown>, over: readonly string[] = [HALL]): Promise<Shown | null> {
    return new Promise((tell) => {
      this.turns.push({ over, offer, tell });
      void this.next();
    });
  }

  clear(): void {
    for (const { tell } of this.turns.splice(0)) tell(null);
  }

  private async next(): Promise<void> {
    const turn = this.turns.find(isFree);
    if (!turn || this.isAsking) return;
    this.isAsking = true;
    const show = await turn.offer().catch(failed);
    this.isAsking = false;
    // Something else came up meanwhile: it is asked anew once that has closed.
    const isLate = show && !isFree(turn);
    const at = this.turns.indexOf(turn);
    if (at >= 0 && !isLate) {
      this.turns.splice(at, 1);
      turn.tell(show && shownBy(show));
    }
    void this.next();
  }
}

function isFree({ over }: Turn): boolean {
  const front = frontForm() ?? (hub.scenceManager.isInHall() ? HALL : '');
  return over.includes(front) && !hub.userManager.funcList.length;
}

function shownBy(show: () => unknown): unknown {
  try {
    return show();
  } catch (error) {
    return failed(error);
  }
}

function failed(error: unknown): null {
  log.error('what came up by itself', error);
  return null;
}
