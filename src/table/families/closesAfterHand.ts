import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import type { Node } from '../../engine/Node.ts';
import type { Class } from '../../engine/registry.ts';
import type { UiFrmBase } from '../../ui/forms/UiFrmBase.ts';

/**
 * Events that end a hand for its windows: the next hand, a restored table, the search for another desk, or a vote of
 * friends.
 */
const ENDS = [
  EventName.on_game_desk_init,
  EventName.ON_GAME_RECONNECT,
  EventName.gold_re_start_match,
  EventName.on_gamebf_voted_out,
];

/** A window about the running hand, which closes when the hand ends. */
export function closesAfterHand<Base extends Class<UiFrmBase>>(base: Base): Base {
  class OfOneHand extends (base as Class<UiFrmBase>) {
    override init(node: Node): void {
      super.init(node);
      const end = () => void (this.node.active && this.hide());
      this.stopOnDestroy(...ENDS.map((event) => eventMananger.AddListener(event, end)));
    }
  }
  return OfOneHand as unknown as Base;
}
