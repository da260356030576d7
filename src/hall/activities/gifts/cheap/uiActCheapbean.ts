import { D } from '../../../../core/config/D.ts';
import { ShopCurrency } from '../../../../core/constants/shopGoods.ts';
import { hub } from '../../../../hub.ts';
import { image, text } from '../../../../ui/kit/elements/basic.ts';
import { countDownTo } from '../../../../ui/kit/elements/countDownTo.ts';
import { buyBtn } from '../../../../ui/shop/buyBtn.ts';
import { giftFormOf } from '../base/GiftForm.ts';
import { giftPage, giftWindow, offerTitle, pulsingPicture } from '../base/giftPage.ts';
import { offerClock } from '../base/offerClock.ts';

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
    'icon@Sprite': image('art://item-coin-pile', { at: [180, 30], size: [190, 190] }),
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
  goods_id?: number;
  /** When the offer ends, in seconds. */
  expire_at?: number;
}

/** Sells coins at a lower price for a limited time. */
@giftWindow('hall_gifts_cheap://uiActCheapbean', page)
export class uiActCheapbean extends giftFormOf(page) {
  declare currDetailData: CoinOffer;

  protected override draw({ goods_id = 0, expire_at = 0 }: CoinOffer): void {
    const goods = D.shopGoods[goods_id];
    this.gold.text = goods?.goods_name ?? '';
    if (goods?.goods_icon) void hub.util_ui.setStatic(this.icon, { url: goods.goods_icon });
    this.bindGoods(this.btn_buy, goods_id, { before: goods?.currency === ShopCurrency.money ? '限时' : '' });
    countDownTo(this, this.left, expire_at, { done: () => this.leave() });
  }
}
