/*
 * Shows a pack of items at once and offers the purchase only after the shop has reported how often
 * it was bought. `draw` fills what the details and the shop table provide, then starts `loadOffer`
 * without waiting for it. `loadOffer` drops its reply if the window has closed or changed its
 * details; otherwise it writes the limit line and binds the buy button, with `checkPurchase` as
 * the test before buying.
 */
import { D } from '../../../../core/config/D.ts';
import { SCENE_TYPE } from '../../../../core/constants/SCENE_TYPE.ts';
import type { ActivityDetail } from '../../../../core/wire/hall/activities.ts';
import type { ShopEntry } from '../../../../core/wire/hall/shop.ts';
import { hub } from '../../../../hub.ts';
import { refusalReason } from '../../../../services/shop/goodsTexts.ts';
import { rich } from '../../../../ui/kit/elements/basic.ts';
import { card } from '../../../../ui/kit/elements/surfaces.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { buyBtn } from '../../../../ui/shop/buyBtn.ts';
import { discountFlag } from '../../../widgets/discountFlag.ts';
import { packContents, showContent } from '../base/content.ts';
import { giftFormOf } from '../base/GiftForm.ts';
import { giftPage, giftWindow, offerTitle, pulsingPicture } from '../base/giftPage.ts';
import { stillAvailableText } from '../base/limitText.ts';
import { offerClock } from '../base/offerClock.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActC10Airdrop: uiActC10Airdrop;
  }
}

const page = giftPage(
  { size: [880, 500], color: 'amber', motif: 'squares', light: [240, 0] },
  {
    figure: pulsingPicture('pet-robot', { at: [245, -20], size: [390, 364] }),
    title: offerTitle('凑十空投', 'amber', { at: [-185, 186] }),
    clock: offerClock({ at: [-185, 126], size: [220, 38] }),
    box: card({ at: [-185, 22], size: [400, 140] }, { 'rewards@': packContents({ size: [370, 112] }) }),
    'lb_limit@RichText': rich('', { at: [-185, -68], fontSize: 24, weight: 700, color: INK.cream }),
    'discountComp@DiscountComp': discountFlag({ at: [-428, 186] }),
    'btn_buy@BtnBuyComp': buyBtn({ at: [-185, -166], size: [300, 88], fontSize: 34 }),
  },
);

export interface Airdrop {
  shop_id?: number;
  gift_bag_end_time?: number;
}

/** Sells items that help in the make-ten game, a limited number of times. */
@giftWindow('hall_gifts_drops://uiActC10Airdrop', page)
export class uiActC10Airdrop extends giftFormOf(page) {
  declare currDetailData: Airdrop;

  /**
   * The check isn't awaited, so the window finishes hiding without waiting for its result.
   */
  override onPlayHideEnd(): void {
    // If the offer has ended in the meantime, its button has to disappear.
    void hub.activityManager.checkStaticActive(SCENE_TYPE.MAKE_TEN_RIGHT);
    super.onPlayHideEnd();
  }

  protected override draw(data: Airdrop): void {
    const { shop_id = 0, gift_bag_end_time: end = 0 } = data;
    // The button and the limit line depend on the shop's reply. They are reset first, or the state
    // of an earlier drawing would stay visible until the reply arrives.
    this.btn_buy.node.active = false;
    this.lb_limit.text = '';
    this.closeAtEnd(this.left, end);
    // Goods that are missing from the shop table get an empty discount, so the flag doesn't keep
    // an earlier one.
    this.discountComp.setData(D.shopGoods[shop_id] ?? { discount: '' });
    void showContent(this.rewards, shop_id);
    void this.loadOffer(shop_id, this.currActiveData!);
  }

  /** Fetches how many times the goods can still be bought, and then shows the buy button. */
  private async loadOffer(goodsId: number, detail: ActivityDetail): Promise<void> {
    const reply = await hub.shopService.getShopList_v2([goodsId]);
    // In the meantime, the window may have been filled with newer details.
    const isOutdated = this.currActiveData !== detail;
    // `draw` passed in the details object that was current when the request began, so a different
    // object now means newer details. This comes before the error branch, so an outdated failure
    // neither shows a message nor closes the window.
    if (!this.isRunning || isOutdated) return;

    const entry = reply?.goods_info?.[0];
    const goods = D.shopGoods[goodsId];
    if (!entry || !goods) {
      hub.UiToast.showToast('获取商品数据失败');
      this.leave();
      return;
    }

    const { total_buy_count: total, current_buy_count: boughtCount } = entry;
    // The line is written only if the reply is about the requested goods. With 5 in all and 2
    // bought, the text is made from 3 and 5.
    if (entry.goods_id === goodsId) {
      this.lb_limit.text = stillAvailableText(total - boughtCount, total, goods.limit_type);
    }

    this.bindGoods(this.btn_buy, goodsId, {
      btnStr: '购买',
      tips: goods.goods_info,
      // The check keeps using the entry from this reply; it doesn't fetch the counts again.
      checkFunc: () => checkPurchase(entry),
    });
  }
}

/** Returns whether the goods can be bought, and tells the player if they can't. */
function checkPurchase(entry: ShopEntry): boolean {
  // Only null allows the purchase. A reason is shown to the player and blocks it.
  const refusal = refusalReason(entry);
  if (refusal) hub.UiToast.showToast(refusal);
  return refusal === null;
}
