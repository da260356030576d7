/*
 * Shows a scrolling list of offers, each with its own buy button, below a line about the VIP
 * bonus. `draw` first drops offers whose goods aren't in `D.shopGoods` and leaves the window if
 * none remain. It then takes the currency for the VIP line from the first remaining offer and has
 * `repeat` fill one copy of `offerRow` per offer. The bonus is included in the amount on each row.
 */
import { currencyOfItem } from '../../../../core/config/currencies.ts';
import { D } from '../../../../core/config/D.ts';
import { VipPower } from '../../../../core/constants/VipPower.ts';
import { numberFormat } from '../../../../core/tools/numbers.ts';
import { pictureAt } from '../../../../engine/assets/pictures.ts';
import { me } from '../../../../services/player/me.ts';
import { image, leftAligned, text } from '../../../../ui/kit/elements/basic.ts';
import { repeat } from '../../../../ui/kit/elements/repeat.ts';
import { scroll } from '../../../../ui/kit/elements/scroll.ts';
import { card } from '../../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../../ui/kit/layout.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { buyBtn } from '../../../../ui/shop/buyBtn.ts';
import { discountFlag } from '../../../widgets/discountFlag.ts';
import { ruleBtn } from '../../base/activityWindow.ts';
import { giftFormOf } from '../base/GiftForm.ts';
import { giftPage, giftWindow, offerTitle, pulsingPicture } from '../base/giftPage.ts';
import { showVipLine, vipLine } from '../base/vipLine.ts';
import { amountInGoods, bonusText } from './words.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActKingBack_New: uiActKingBack_New;
  }
}

/**
 * The template of one row. `repeat` and `fieldsOf` both have to get this same object, because the
 * field names in `draw` come from its keys.
 */
const offerRow = card(
  { size: [600, 112] },
  {
    'icon@Sprite': image(null, { at: [-252, 0], size: [72, 72] }),
    'giftgold@Label': text('', { at: [-204, 14], anchor: [0, 0.5], fontSize: 32, weight: 900, color: '#B4600E' }),
    'des@Label': text('', { at: [-204, -22], ...leftAligned(240, 28), fontSize: 20 }),
    'num@Label': text('', { at: [73, 0], fontSize: 26, weight: 900, color: INK.warning }),
    'discountComp@DiscountComp': discountFlag({ at: [-308, 42], scale: 0.66 }),
    'btn_buy@BtnBuyComp': buyBtn({ at: [200, -12], size: [180, 68], fontSize: 26 }),
  },
);

/**
 * The scroll view starts empty; `draw` fills its content with rows.
 */
const page = giftPage(
  { size: [1020, 560], color: 'indigo', motif: 'flowers', light: [-340, 0] },
  {
    figure: pulsingPicture('game-trophy', { at: [-345, 10], size: [300, 255] }),
    title: offerTitle('王者归来', 'indigo', { at: [150, 224] }),
    'vip_root@': vipLine({ at: [150, 168] }),
    'rows@ScrollView': scroll({ at: [150, -56], size: [640, 408], flow: 8 }, {}),
    'btn_rule@': ruleBtn({ at: [-466, 236] }),
  },
);

interface ShopOffer {
  /**
   * A key of `D.shopGoods`, used for the texts and the picture of the row as well as for its buy
   * button.
   */
  shop_id: number;
  /** Texts on the row of this offer in the list. */
  shop_num?: number | string;
  shop_des?: string;
}

export interface KingBack {
  /**
   * If the list is missing, is empty or contains only unknown goods, the window closes instead of
   * showing an empty page.
   */
  shop?: ShopOffer[];
  /** The bonus of the player's VIP level, in percent. */
  vip_add?: number;
}

/** Lists several offers for players who have run out of coins, one below another. */
@giftWindow('hall_gifts_comeback://uiActKingBack_New', page)
export class uiActKingBack_New extends giftFormOf(page) {
  declare currDetailData: KingBack;

  protected override draw({ shop = [], vip_add = 0 }: KingBack): void {
    // The non-null assertions below rely on this filter: every remaining `shop_id` has a row in
    // `D.shopGoods`.
    const offers = shop.filter(({ shop_id }) => D.shopGoods[shop_id]);
    if (!offers.length) {
      this.leave();
      return;
    }

    // The text about the bonus names the currency of the first offer.
    const firstGoods = D.shopGoods[offers[0]!.shop_id]!;
    const bonusUnit = currencyOfItem(firstGoods.goods_reward).name;
    // The bonus comes from the offer's data, but the level comes from the player's own state.
    showVipLine(this, bonusText(vip_add, VipPower.COMEBACK, bonusUnit), me().vip_level);

    repeat(this.rows.content!, offerRow, offers, (node, { shop_id, shop_num = '', shop_des = '' }) => {
      const parts = fieldsOf(node, offerRow);
      const goods = D.shopGoods[shop_id]!;
      const currency = currencyOfItem(goods.goods_reward);

      // Uses the variant of the currency's picture with the suffix `-some`, not the plain icon.
      parts.icon.picture = pictureAt(`${currency.icon}-some`);
      // With a `vip_add` of 20, 120 percent of the goods' amount is requested; without a bonus it
      // is 100 percent.
      parts.giftgold.text = numberFormat(amountInGoods(goods, 100 + vip_add)) + currency.name;
      parts.des.text = shop_des;
      // The template string turns a number into the text that the label needs; a missing value has
      // already become an empty text.
      parts.num.text = `${shop_num}`;
      parts.discountComp.setData(goods);
      // Each button is bound to the id of its own row, so the offers can be bought independently
      // of each other.
      this.bindGoods(parts.btn_buy, shop_id, { tips: goods.goods_info });
    });
  }
}
