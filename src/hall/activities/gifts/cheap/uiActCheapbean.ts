/*
 * Shows a single offer of coins with a picture, an amount, a countdown and a buy button. `draw`
 * receives the offer, looks up its goods in `D.shopGoods` and fills the fields that `giftFormOf`
 * derives from the page. Keys such as 'gold@Label' name these fields, so renaming a key also means
 * changing its use in `draw`. The window leaves when the countdown is done.
 */
import { currencyOfItem } from '../../../../core/config/currencies.ts';
import { D } from '../../../../core/config/D.ts';
import { ShopCurrency } from '../../../../core/constants/shopGoods.ts';
import { numberFormat } from '../../../../core/tools/numbers.ts';
import { hub } from '../../../../hub.ts';
import { purchaseTexts } from '../../../../services/shop/purchaseWords.ts';
import { image, text } from '../../../../ui/kit/elements/basic.ts';
import { countDownTo } from '../../../../ui/kit/elements/countDownTo.ts';
import { buyBtn } from '../../../../ui/shop/buyBtn.ts';
import type { GoodsRow } from '../../../../ui/shop/goods.ts';
import { giftFormOf } from '../base/GiftForm.ts';
import { giftPage, giftWindow, offerTitle, pulsingPicture } from '../base/giftPage.ts';
import { offerClock } from '../base/offerClock.ts';
import { amountInGoods } from '../comeback/words.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActCheapbean: uiActCheapbean;
  }
}

const page = giftPage(
  { size: [820, 470], color: 'amber', motif: 'coins', light: [200, 20] },
  {
    figure: pulsingPicture('cat-treasurer', { at: [-230, -14], size: [380, 402] }),
    title: offerTitle('特惠金币', 'amber', { at: [180, 176] }),
    glow: image('art://light-glow', { at: [180, 20], size: [320, 300] }),
    'icon@Sprite': image(null, { at: [180, 30], size: [190, 190] }),
    'gold@Label': text('', {
      at: [180, -84],
      fontSize: 34,
      weight: 900,
      color: '#ffffff',
      outline: '#6E2C06',
      outlineWidth: 7,
    }),
    clock: offerClock({ at: [180, 122], size: [210, 40] }),
    'btn_buy@BtnBuyComp': buyBtn({ at: [180, -164], size: [290, 84], fontSize: 30 }),
  },
);

export interface CoinOffer {
  /**
   * A key of `D.shopGoods`. `draw` replaces a missing id with 0 and copes with goods that aren't
   * found.
   */
  goods_id?: number;
  /** When the offer ends, in seconds. */
  expire_at?: number;
  /** The bonus of the player's VIP level, in percent. The goods' name only says the amount without it. */
  vip_add?: number;
}

/** Sells coins at a lower price for a limited time. */
@giftWindow('hall_gifts_cheap://uiActCheapbean', page)
export class uiActCheapbean extends giftFormOf(page) {
  /**
   * `declare` only narrows the type of the inherited field. A plain field declaration could reset
   * the inherited value to undefined.
   */
  declare currDetailData: CoinOffer;

  protected override draw({ goods_id = 0, expire_at = 0, vip_add = 0 }: CoinOffer): void {
    const goods = D.shopGoods[goods_id];
    // Without a bonus, the configured name is shown as it is. With one, the amount is calculated
    // anew, and unknown goods give an empty text.
    const goods_name = goods && vip_add ? amountWithBonus(goods, vip_add) : (goods?.goods_name ?? '');
    this.gold.text = goods_name;
    // `||` instead of `??` makes an empty icon address fall back to the pile of coins too.
    void hub.util_ui.setStatic(this.icon, { url: goods?.goods_icon || 'art://item-coin-pile' }, null);

    const before = goods?.currency === ShopCurrency.money ? '限时' : '';
    // The purchase texts get the same name as the label, so both state the amount including the
    // VIP bonus.
    this.bindGoods(this.btn_buy, goods_id, { before, words: purchaseTexts({ goods_name }) });
    countDownTo(this, this.left, expire_at, { done: () => this.leave() });
  }
}

/**
 * Turns the bonus into a percentage of the whole amount: a `vipBonus` of 20 is passed on as 120.
 * The result is the formatted number followed by the currency's name.
 */
function amountWithBonus(goods: GoodsRow, vipBonus: number): string {
  const amount = amountInGoods(goods, 100 + vipBonus);
  return numberFormat(amount) + currencyOfItem(goods.goods_reward).name;
}
