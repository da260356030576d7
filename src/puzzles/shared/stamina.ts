import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { serverTime } from '../../core/tools/serverTime.ts';
import { request } from '../../net/request.ts';
import { done } from '../../services/shared/replies.ts';

/** `on_refresh_strength` tells the amount and when the next point comes, or how long it is unlimited. */
export const StaminaMode = { COUNTED: 0, UNLIMITED: 1 } as const;

/** What the player can still play in the puzzles, as the hall told it last. */
export const stamina = {
  amount: 0,
  /** In seconds of the server; 0 when it is full. */
  nextPoint: 0,

  refresh(): void {
    const until = globalData.maxInfiniteExpire;
    if (until > Math.floor(serverTime.now() / 1000)) {
      eventMananger.sendEvent(EventName.on_refresh_strength, 0, until, StaminaMode.UNLIMITED);
      return;
    }
    globalData.maxInfiniteExpire = 0;
    void stamina.pull();
  },

  async pull(): Promise<void> {
    const reply = done(await request(117089));
    if (!reply) return;
    stamina.amount = reply.energy_num;
    stamina.nextPoint = reply.add_energy_time;
    eventMananger.sendEvent(EventName.on_refresh_strength, stamina.amount, stamina.nextPoint, StaminaMode.COUNTED);
  },

  forget(): void {
    stamina.amount = stamina.nextPoint = 0;
  },
};
