import { globalData } from '../../core/state/GlobalData.ts';
import type { HallRequests } from '../../core/wire/hallMessages.ts';
import { hub } from '../../hub.ts';
import { request } from '../../net/request.ts';
import type { Bought } from './shopTypes.ts';

/** A purchase was sent and never answered, so that nobody here knows whether it was made. */
let isUnsure = false;

/** The reply as it came. Nothing is sent again: that could buy twice. */
export async function purchase<Id extends 119003 | 119012>(id: Id, fields: HallRequests[Id]): Promise<Bought | null> {
  const isSent = globalData.loginState;
  const reply = await request(id, fields);
  if (isSent && !reply) {
    isUnsure = true;
    hub.UiToast.showToast('网络异常，购买结果请以重新登录后的余额为准', 2);
  }
  return reply;
}

/** What the player has shows whether it was made. */
export function clearUpPurchases(): void {
  if (!isUnsure) return;
  isUnsure = false;
  void hub.userManager.getMyHallUserInfo(0);
  void hub.userBagManager.getUserBag(0);
}
