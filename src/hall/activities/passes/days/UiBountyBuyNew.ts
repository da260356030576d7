/*
 * Draws the paid bags of a day pass, followed by their combined contents and the price. Everything
 * is drawn in `reload` from the data that the opener passes in, and the window requests nothing
 * itself. A tap on the button closes it and hands the purchase back to the opener through `buy`.
 */
import { D } from '../../../../core/config/D.ts';
import { ShopCurrency } from '../../../../core/constants/shopGoods.ts';
import type { Node } from '../../../../engine/Node.ts';
import { mergeProps } from '../../../../services/player/items.ts';
import { namedAmountOf } from '../../../../services/player/rewards/rewards.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { window } from '../../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../../ui/forms/UiFrmBase.ts';
import { text } from '../../../../ui/kit/elements/basic.ts';
import { closeBtn } from '../../../../ui/kit/elements/buttons.ts';
import { dayCell } from '../../../../ui/kit/elements/dayCell.ts';
import { dialog } from '../../../../ui/kit/elements/dialog.ts';
import { repeat } from '../../../../ui/kit/elements/repeat.ts';
import { autoLayout } from '../../../../ui/kit/elements/rows.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import type { GoodsRow } from '../../../../ui/shop/goods.ts';
import { priceBtn, showPrice } from '../../../widgets/priceBtn.ts';
import { showBag } from './dayColumn.ts';
import { type DayPassData, paidProps } from './dayPass.ts';

const bagLayout = dayCell([128, 176]);

const layout = dialog(
  { size: [1040, 490], title: '解锁豪华礼包' },
  {
    'reward@': autoLayout({ at: [0, 50], layout: { spacingX: 10, room: 970 } }, {}),
    'all@Label': text('', { at: [0, -66], size: [960, 32], fit: 'shrink', weight: 700 }),
    'lb_price@Label': text('', { at: [0, -102], fontSize: 22, color: INK.second }),
    'btn_buy@': priceBtn({ at: [0, -168], size: [320, 76] }),
    'btnClose@': closeBtn(),
  },
);

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    UiBountyBuyNew: UiBountyBuyNew;
  }
}

interface BagOffer {
  data: DayPassData;
  /**
   * Starts the purchase. `UiBountyMainNew` passes its own method, which checks again that the pass
   * is running and the bags are still locked.
   */
  buy(): void;
}

/** Sells the paid bags of the day pass, one bag of items for each day. They can only be bought together. */
@window('hall_passes://UiBountyBuyNew', layout)
export class UiBountyBuyNew extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
  }

  override reload({ data, buy }: BagOffer): void {
    const { gift_bag_list: days, shop_id, shop_buy_status: isBought } = data;
    // Days are counted from 1, so the bag at index 0 belongs to day 1.
    repeat(this.reward, bagLayout, days, (cell, { senior_shop_id }, index) =>
      showBag(cell, { day: index + 1, rewardId: senior_shop_id, isPaid: true }),
    );

    const allItems = mergeProps(paidProps(data));
    this.all.text = `共得${allItems.map(namedAmountOf).join('、')}`;

    const goods = D.shopGoods[shop_id];
    // The button needs a row in the goods table and disappears once the bags are bought. The bags
    // and their total are drawn in either case.
    this.btn_buy.active = !!goods && !isBought;
    if (!goods) return;

    // An empty text clears the label when the goods have no discount.
    this.lb_price.text = worthText(goods);
    showPrice(this.btn_buy, goods, { after: '立即解锁' });
    // The handler is attached here rather than in `init`, because `buy` is only known once the
    // window is opened with an offer.
    UIEventListener.Get(this.btn_buy).Click(() => {
      this.hide();
      buy();
    });
  }
}

/** Returns a text with the price of the goods without the discount; empty if there is no discount. */
function worthText({ currency, dash_price: fullPrice = 0 }: GoodsRow): string {
  // A price that is 0 or absent means no discount. A `dash_price` of 6800 reads as 68 yuan if the
  // currency is money, and as 6800 diamonds for any other currency.
  if (!fullPrice) return '';
  // Money is given in cents.
  return currency === ShopCurrency.money ? `总价值${fullPrice / 100}元` : `总价值${fullPrice}钻石`;
}
