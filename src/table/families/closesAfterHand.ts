import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import type { Node } from '../../engine/Node.ts';
import type { Class } from '../../engine/registry.ts';
import type { UiFrmBase } from '../../ui/forms/UiFrmBase.ts';
import { waitEvenIfHidden } from '../client/waitEvenIfHidden.ts';

/**
 * Events after which windows about the running hand close: the next hand, a restored table, the search for another
 * desk, or a vote that ended the friend room.
 */
const END_EVENTS = [
  EventName.on_game_desk_init,
  EventName.ON_GAME_RECONNECT,
  EventName.gold_re_start_match,
  EventName.on_gamebf_voted_out,
];

/** Returns a window class that closes automatically when the hand that it belongs to is over or has to be restored. */
export function closesAfterHand<Base extends Class<UiFrmBase>>(base: Base): Base {
  class OfOneHand extends (base as Class<UiFrmBase>) {
    override init(node: Node): void {
      super.init(node);
      const hideIfOpen = () => {
        if (this.node.active) this.hide();
      };
      this.stopOnDestroy(...END_EVENTS.map((event) => eventMananger.AddListener(event, hideIfOpen)));
    }

    override wait(seconds: number): Promise<void> {
      return waitEvenIfHidden(this, seconds);
    }
  }

  return OfOneHand as Base;
}
