/*
 * Lays out and fills a window for a pack with a purchase limit. `draw` asks `soldGoods` for the
 * goods and leaves if there are none; otherwise it fills the discount flag, the buy button and the
 * contents. `showLimit` then adds the limit separately, once the shop has replied.
 */
import { hub } from '../../../../hub.ts';
import { text } from '../../../../ui/kit/elements/basic.ts';
import { darkPanel } from '../../../../ui/kit/elements/surfaces.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { buyBtn } from '../../../../ui/shop/buyBtn.ts';
import { discountFlag } from '../../../widgets/discountFlag.ts';
import { soldGoods } from '../../base/soldGoods.ts';
import { packContents, showContent } from '../base/content.ts';
import { giftFormOf } from '../base/GiftForm.ts';
import { giftPage, giftWindow, offerTitle, pulsingPicture } from '../base/giftPage.ts';
import type { HotSale } from './uiActHotSale.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActHotSale_Panic: uiActHotSale_Panic;
  }
}

const page = giftPage(
  { size: [720, 580], color: 'indigo', motif: 'bands', light: [0, 150] },
  {
    figure: pulsingPicture('item-hammer', { at: [0, 146], size: [240, 240] }),
    title: offerTitle('限量抢购', 'indigo', { at: [0, -6], fontSize: 62 }),
    counter: darkPanel(
      { at: [0, -104], size: [560, 120], radius: 22 },
      {
        'rewards@': packContents({ size: [520, 96] }),
        'discount@DiscountComp': discountFlag({ at: [-290, 54] }),
      },
    ),
    'remain@Label': text('', { at: [-180, -234], fontSize: 24, weight: 700, color: INK.cream }),
    'btnBuyComp@BtnBuyComp': buyBtn({ at: [110, -236], size: [300, 80], fontSize: 32 }),
  },
);

/** Sells a pack that each player can buy only a few times. The window stays open until none are left. */
@giftWindow('hall_gifts_sale://uiActHotSale_Panic', page)
export class uiActHotSale_Panic extends giftFormOf(page) {
  declare currDetailData: HotSale;
  /**
   * The pack may be bought several times, so closing is left to `draw`, which leaves once
   * `soldGoods` returns nothing.
   */
  protected override readonly staysOpen = true;

  protected override draw({ shop_id = 0 }: HotSale): void {
    const goods = soldGoods(shop_id);
    if (!goods) {
      this.leave();
      return;
    }

    this.discount.setData(goods);
    this.bindGoods(this.btnBuyComp, shop_id, { tips: goods.goods_info });
    void showContent(this.rewards, shop_id);
    // Not awaited, so the offer is drawn without waiting for the shop's reply.
    void this.showLimit(shop_id);
  }

  private async showLimit(goodsId: number): Promise<void> {
    const reply = await hub.shopService.getShopList_v2([goodsId]);
    // The window may have closed during the request, and then its label and button must not be
    // touched. Without a reply both keep their current state.
    if (!reply || !this.isRunning) return;
    const total = reply.goods_info?.find((one) => one?.goods_id === goodsId)?.total_buy_count ?? 0;
    // With a total of 3 the label reads "限购次数3次" and the button stays at 110, to the right of it.
    // With 0, or if the reply lacks these goods, the label is emptied and the button moves to the
    // centre.
    this.remain.text = total > 0 ? `限购次数${total}次` : '';
    this.btnBuyComp.node.x = total > 0 ? 110 : 0;
  }
}
