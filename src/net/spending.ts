import { eventMananger } from '../core/events/EventMananger.ts';
import { EventName } from '../core/events/EventName.ts';
import { globalData } from '../core/state/GlobalData.ts';
import { withWaitingOverlay } from '../core/tools/withWaitingOverlay.ts';
import { Hall } from '../core/wire/hallMessages.ts';
import { onPush } from '../core/wire/pushes.ts';
import { clock, type Stop } from '../engine/clock.ts';
import { hub } from '../hub.ts';

declare module '../core/events/Events.ts' {
  interface Events {
    /** The response to a request that costs the player something got lost, although the connection still works. */
    on_outcome_unknown: [];
  }
}

/**
 * How long to wait for the response to a request that costs the player something, in seconds. A shop may take long, and
 * giving up early would make a successful purchase look like a failure.
 */
export const SPENDING_TIMEOUT = 20;
/** How long the message about an unknown outcome is shown, in seconds. */
const NOTICE_SECONDS = 2;

/**
 * Follows a request that costs the player something or draws a prize. If no response arrives, the outcome is unknown:
 * the player is told so, their balance, their items and the open windows are updated, and the request isn't repeated.
 */
export async function followSpending<Reply>(request: Promise<Reply | null>): Promise<Reply | null> {
  // The server sends the reward separately, so it may arrive even if the response gets lost.
  let isRewarded = false;
  let stopListening: Stop = () => {};
  const rewardArrival = new Promise<void>((resolve) => {
    stopListening = onPush(Hall.rewardReceived, () => {
      isRewarded = true;
      resolve();
    });
  });

  // Cover the screen until the response or a reward arrives, whichever is first.
  await withWaitingOverlay(Promise.race([request, rewardArrival]), SPENDING_TIMEOUT);
  const response = await request;
  stopListening();
  if (response) return response;

  if (!isRewarded) showUnknownOutcome();
  // After a dropped connection, the next login updates all of this anyway.
  if (globalData.loginState) {
    void hub.userManager.getMyHallUserInfo(0);
    void hub.userBagManager.on_bag_prop_refresh();
    // Open windows may still offer what the player has just bought.
    eventMananger.sendEvent(EventName.on_outcome_unknown);
  }

  return null;
}

function showUnknownOutcome(): void {
  hub.UiToast.showToast('网络异常，结果未知，请以最新的余额和背包为准', NOTICE_SECONDS);
  // After a quick reconnect, the reward may still arrive. Then the message about the unknown outcome is hidden.
  const stopListening = onPush(Hall.rewardReceived, () => hub.UiToast.hideToast());
  clock.after(1000 * NOTICE_SECONDS, stopListening);
}
