import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';

declare module '../../../core/events/Events.ts' {
  interface Events {
    on_lock_coin_refresh: [isLocked: boolean];
  }
}

/**
 * Stops or resumes updating the balances in the hall. The player gets a prize at once, so the balances would reveal it
 * before its animation has shown it.
 */
export const lockBalances = (isLocked: boolean): void =>
  eventMananger.sendEvent(EventName.on_lock_coin_refresh, isLocked);
