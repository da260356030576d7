import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { successOrNull } from '../../core/tools/replies.ts';
import { serverTime } from '../../core/tools/serverTime.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { request } from '../../net/request.ts';

declare module '../../core/events/Events.ts' {
  interface Events {
    /**
     * `amount` is the player's stamina. `time` is when the next stamina point arrives, or 0 if stamina is full. In the
     * mode `UNLIMITED`, `amount` is 0 and `time` is when the unlimited stamina ends.
     */
    on_refresh_strength: [amount: number, time: number, mode: 0 | 1];
  }
}

/** Modes of the event `on_refresh_strength`: stamina is either counted in points or unlimited for some time. */
export const StaminaMode = { COUNTED: 0, UNLIMITED: 1 } as const;

/** The player's stamina for the puzzles, as last sent by the hall. */
export const stamina = {
  amount: 0,
  /** When the next stamina point arrives, in seconds of server time; 0 when stamina is full. */
  nextPoint: 0,

  /** Announces that stamina is unlimited, or fetches the current amount. */
  refresh(): void {
    const unlimitedUntil = globalData.maxInfiniteExpire;
    if (unlimitedUntil > Math.floor(serverTime.now() / 1000)) {
      eventMananger.sendEvent(EventName.on_refresh_strength, 0, unlimitedUntil, StaminaMode.UNLIMITED);
      return;
    }

    globalData.store({ maxInfiniteExpire: 0 });
    void stamina.pull();
  },

  /** Fetches the current amount of stamina and announces it. */
  async pull(): Promise<void> {
    const response = successOrNull(await request(Hall.getStamina));
    if (!response) return;
    stamina.amount = response.energy_num;
    stamina.nextPoint = response.add_energy_time;
    eventMananger.sendEvent(EventName.on_refresh_strength, stamina.amount, stamina.nextPoint, StaminaMode.COUNTED);
  },

  forget(): void {
    stamina.amount = stamina.nextPoint = 0;
  },
};
