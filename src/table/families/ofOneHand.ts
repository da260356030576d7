import { listen_method } from '../../core/events/EventHelper.ts';
import { EventName } from '../../core/events/EventName.ts';
import type { Class } from '../../engine/registry.ts';
import type { UiFrmBase } from '../../ui/forms/UiFrmBase.ts';

/** A window that says something of the running hand: the next hand, and a table that is restored, begin without it. */
export function ofOneHand<Base extends Class<UiFrmBase>>(base: Base): Base {
  class OfOneHand extends (base as Class<UiFrmBase>) {
    @listen_method([EventName.on_game_desk_init, EventName.ON_GAME_RECONNECT])
    onAnotherHand(): void {
      if (this.node.active) this.hide();
    }
  }
  return OfOneHand as unknown as Base;
}
