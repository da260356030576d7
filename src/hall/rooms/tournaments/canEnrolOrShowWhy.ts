import { kShopMenu } from '../../../core/constants/menus.ts';
import { SCENE_TYPE } from '../../../core/constants/SCENE_TYPE.ts';
import { commonPropToast } from '../../../core/tools/bubbles.ts';
import type { MatchRecord } from '../../../core/wire/matchTypes.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { showQuestion } from '../../../net/questions.ts';
import { waitForOffer } from '../../../services/activity/waitForOffer.ts';
import { feeShortage, signUpFault } from '../../../services/match/entry.ts';
import { DIAMONDS } from '../../../services/player/items.ts';
import { showForm } from '../../../ui/forms/showForm.ts';

/** Code for the side of the button on which the message is shown: 3 is below. */
const BELOW = 3;
const BUBBLE_SECONDS = 2;

/** Returns whether the player can enrol. If not, a message next to the button or a dialog shows the reason. */
export function canEnrolOrShowWhy(record: MatchRecord, button: Node): boolean {
  const unmetCondition = signUpFault(record);
  if (unmetCondition) {
    showBubble(unmetCondition, button);
    return false;
  }

  const shortfall = feeShortage(record);
  if (!shortfall) return true;

  const ok = shortfall.isSold ? '前往商城' : '确定';
  showQuestion({ title: '报名条件', message: shortfall.text, listed: true, ok, cancel: '取消' }, () => {
    if (shortfall.isSold) void offerMissing(shortfall.item);
  });

  return false;
}

function showBubble(desc: string, button: Node): void {
  const content = { title: '', desc };
  const closesOnTap = true;
  commonPropToast('ui_common://prefab/uiproptoast', 'UiPropToast', content, button, BELOW, BUBBLE_SECONDS, closesOnTap);
}

/** Opens special offers for diamonds if these are missing, otherwise for coins. If there are none, opens the shop. */
async function offerMissing(item?: number): Promise<void> {
  const lacksDiamonds = item === DIAMONDS;
  const scene = lacksDiamonds ? SCENE_TYPE.MISSING_DIAMONDS : SCENE_TYPE.MISSING_COINS;
  const isOfferShown = await waitForOffer(hub.activityManager.checkActiveShow(scene));
  if (!isOfferShown) showForm('uiShoppingMallEx', lacksDiamonds ? kShopMenu.DIAMOND : kShopMenu.COIN);
}
