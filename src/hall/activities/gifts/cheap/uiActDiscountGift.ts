/*
 * Sells one pack, showing its name, contents and discount next to a buy button. `draw` uses the
 * `shop_id` of the activity's data for everything: the row in `D.shopGoods` supplies the name and
 * the discount, while the button and the list of contents get the id itself.
 */
import { D } from '../../../../core/config/D.ts';
import { text } from '../../../../ui/kit/elements/basic.ts';
import { card } from '../../../../ui/kit/elements/surfaces.ts';
import { buyBtn } from '../../../../ui/shop/buyBtn.ts';
import { discountFlag } from '../../../widgets/discountFlag.ts';
import { packContents, showContent } from '../base/content.ts';
import { giftFormOf, type SinglePack } from '../base/GiftForm.ts';
import { giftPage, giftWindow, offerTitle, pulsingPicture } from '../base/giftPage.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActDiscountGift: uiActDiscountGift;
  }
}

const page = giftPage(
  { size: [860, 480], color: 'ruby', motif: 'rays', light: [-250, -10] },
  {
    figure: pulsingPicture('cat-gift', { at: [-250, -20], size: [400, 423] }),
    title: offerTitle('折扣礼包', 'ruby', { at: [170, 170] }),
    box: card(
      { at: [170, -10], size: [440, 230] },
      {
        'giftName@Label': text('', { at: [0, 82], size: [410, 40], fit: 'shrink', fontSize: 28, weight: 700 }),
        'rewards@': packContents({ at: [0, -22], size: [400, 120] }),
        'discountNode@DiscountComp': discountFlag({ at: [-228, 118] }),
      },
    ),
    'btn_buy@BtnBuyComp': buyBtn({ at: [170, -180], size: [290, 84], fontSize: 30 }),
  },
);

/** Sells one pack at a lower price than in the shop. */
@giftWindow('hall_gifts_cheap://uiActDiscountGift', page)
export class uiActDiscountGift extends giftFormOf(page) {
  declare currDetailData: SinglePack;

  /**
   * A missing `shop_id` becomes 0, and the lines below allow for goods that aren't found.
   */
  protected override draw({ shop_id = 0 }: SinglePack): void {
    const goods = D.shopGoods[shop_id];
    this.giftName.text = goods?.goods_name ?? '';
    // For unknown goods, the flag gets an empty discount, so it is still updated and receives data
    // of the shape it expects.
    this.discountNode.setData(goods ?? { discount: '' });
    this.bindGoods(this.btn_buy, shop_id);
    // The result isn't awaited, so `draw` can return before the contents are shown.
    void showContent(this.rewards, shop_id);
  }
}
