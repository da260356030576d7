import { D } from '../../../../core/config/D.ts';
import { ActiveType } from '../../../../core/constants/ActiveType.ts';
import { ShopCurrency } from '../../../../core/constants/shopGoods.ts';
import { hub } from '../../../../hub.ts';
import { SharePointType } from '../../../../net/share/SharePointType.ts';
import { baseWithFields } from '../../../../ui/kit/layout.ts';
import type { BtnBuyComp } from '../../../../ui/shop/BtnBuyComp.ts';
import { BuyType, GiftForm } from '../base/GiftForm.ts';

/** The base of windows that sell goods which can only be bought one after another. */
class Chain extends GiftForm {
  protected override readonly staysOpen = true;

  /**
   * Makes the button sell these goods. With a `tip` it is gray, and a tap only shows the tip, which says why they can't
   * be bought now. `btnStr` is the text after the price.
   */
  protected bindChainGoods(button: BtnBuyComp, goodsId: number, tip: string, btnStr = ''): void {
    const { act_id } = this.currActiveData!;
    const isEarnedBySharing = D.shopGoods[goodsId]?.currency === ShopCurrency.share;
    const buy_types = isEarnedBySharing ? BuyType.SHARE : BuyType.ADVERT;
    const canBuy = !tip;

    this.bindGoods(button, goodsId, {
      btnStr,
      // Invitations of both kinds of chains carry the same activity type.
      share: { point: SharePointType.type_16, activity: { act_id, act_type: ActiveType.ActTypeSequenceBuy } },
      grant: this.claimAction({ buy_types }),
      checkFunc: () => {
        if (!canBuy) hub.UiToast.showToast(tip);
        return canBuy;
      },
    });
    if (!canBuy) button.setColor('off');
  }
}

export const sequenceFormOf = baseWithFields(Chain);
