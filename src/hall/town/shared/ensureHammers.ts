import { kShopMenu } from '../../../core/constants/menus.ts';
import { hub } from '../../../hub.ts';
import { showQuestion } from '../../../net/questions.ts';
import { waitForOffer } from '../../../services/activity/waitForOffer.ts';
import { countOf } from '../../../services/player/me.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { TownItemID } from '../rules/kinds.ts';

/**
 * Returns true if the player has at least `cost` hammers (the item that pays for work in the town). If not, shows an
 * offer for hammers, or a question that leads to the shop.
 */
export async function ensureHammers(cost: number): Promise<boolean> {
  const missingCount = cost - countOf(TownItemID.TownItem_Chuizi);
  if (missingCount <= 0) return true;

  const isOfferShown = await waitForOffer(hub.activityManager.checkDownBtnActList(missingCount));
  if (isOfferShown) return false;

  showQuestion({ message: '您的锤子不足,请前往商城购买', ok: '确定', cancel: '取消' }, () => {
    showForm('uiShoppingMallEx', kShopMenu.PROP);
  });

  return false;
}
