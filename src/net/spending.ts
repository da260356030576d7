import { eventMananger } from '../core/events/EventMananger.ts';
import { EventName } from '../core/events/EventName.ts';
import { globalData } from '../core/state/GlobalData.ts';
import { covered } from '../core/tools/covered.ts';
import { Push } from '../core/wire/pushes.ts';
import { clock, type Stop } from '../engine/clock.ts';
import { hub } from '../hub.ts';

/** Seconds: a shop may take long, and what it sold would look like a failure. */
export const SPENDING_PATIENCE = 20;
/** Seconds in which the player reads that nobody knows. */
const DOUBT = 2;

/**
 * Follows a request that takes something from the player or draws a prize. Without an answer nobody here knows whether
 * it was done: he is told so, what he has is read anew, and nothing is sent again.
 */
export async function followSpending<Reply>(asked: Promise<Reply | null>): Promise<Reply | null> {
  let isRewarded = false;
  let stop: Stop = () => {};
  const rewarded = new Promise<void>((seen) => {
    stop = eventMananger.AddListener(EventName.on_deal_hallmsg, (id) => {
      if (id !== Push.REWARD) return;
      isRewarded = true;
      seen();
    });
  });
  // A reward is to be seen, even if the answer got lost.
  await covered(Promise.race([asked, rewarded]), SPENDING_PATIENCE);
  const reply = await asked;
  stop();
  if (reply) return reply;
  if (!isRewarded) tellDoubt();
  // After a cut the next login reads both.
  if (globalData.loginState) {
    void hub.userManager.getMyHallUserInfo(0);
    void hub.userBagManager.on_bag_prop_refresh();
  }
  return null;
}

function tellDoubt(): void {
  hub.UiToast.showToast('网络异常，结果未知，请以最新的余额和背包为准', DOUBT);
  // A login may be quick, and bring what was paid for.
  const stop = eventMananger.AddListener(
    EventName.on_deal_hallmsg,
    (id) => id === Push.REWARD && hub.UiToast.hideToast(),
  );
  clock.after(1000 * DOUBT, stop);
}
