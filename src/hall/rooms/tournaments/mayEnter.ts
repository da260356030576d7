/*
 * Decides whether a tap on the enrol button may go ahead. A fault in the conditions is shown as a
 * bubble at the button; a missing fee leads to a question, which can go on to an offer or the
 * shop.
 */
import { kShopMenu } from '../../../core/constants/menus.ts';
import { SCENE_TYPE } from '../../../core/constants/SCENE_TYPE.ts';
import { commonPropToast } from '../../../core/tools/bubbles.ts';
import type { MatchRecord } from '../../../core/wire/matchTypes.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { showQuestion } from '../../../net/questions.ts';
import { feeShortage, signUpFault } from '../../../services/match/entry.ts';
import { showForm } from '../../../ui/forms/showForm.ts';

/** The side of the button on which the message is shown. */
const BELOW = 3;

/** Returns whether the player can enrol. If not, they are told why. */
export function mayEnter(record: MatchRecord, button: Node): boolean {
  // Comes before the fee, so that players who can't enrol anyway aren't sent to the shop.
  const desc = signUpFault(record);
  if (desc) {
    commonPropToast('ui_common://prefab/uiproptoast', 'UiPropToast', { title: '', desc }, button, BELOW, 2, true);
    return false;
  }
  const shortfall = feeShortage(record);
  if (!shortfall) return true;
  const question = {
    title: '报名条件',
    message: shortfall.text,
    listed: true,
    ok: shortfall.isSold ? '前往商城' : '确定',
  };
  // The result is false whatever the answer is, so after buying, the player has to tap enrol
  // again.
  showQuestion({ ...question, cancel: '取消' }, () => void (shortfall.isSold && offerCoins()));
  return false;
}

async function offerCoins(): Promise<void> {
  // The shop opens only if no offer was shown.
  const isOfferShown = await hub.activityManager.checkActiveShow(SCENE_TYPE.TYPE_91);
  if (!isOfferShown) void showForm('uiShoppingMallEx', kShopMenu.COIN);
}
