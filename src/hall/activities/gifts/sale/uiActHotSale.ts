/*
 * Lays out and fills a window that sells one pack. The activity's detail reaches `setActUi`, which
 * writes the sale period and then hands over to the base class. `draw` gets the pack's data and
 * uses its `shop_id` to look up the goods, whose name, discount, contents and buy button it shows.
 */
import { D } from '../../../../core/config/D.ts';
import { formatDate } from '../../../../core/tools/times.ts';
import type { ActivityDetail } from '../../../../core/wire/hall/activities.ts';
import { text } from '../../../../ui/kit/elements/basic.ts';
import { card } from '../../../../ui/kit/elements/surfaces.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { PAGE_SIZE } from '../../../../ui/rules/activityPage.ts';
import { buyBtn } from '../../../../ui/shop/buyBtn.ts';
import { discountFlag } from '../../../widgets/discountFlag.ts';
import { packContents, showContent } from '../base/content.ts';
import { giftFormOf, type SinglePack } from '../base/GiftForm.ts';
import { giftPage, giftWindow, offerTitle, pulsingPicture } from '../base/giftPage.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActHotSale: uiActHotSale;
  }
}

const page = giftPage(
  { size: PAGE_SIZE, color: 'rose', motif: 'bands', light: [-200, 60] },
  {
    figure: pulsingPicture('town-market', { at: [-205, 72], size: [350, 350] }),
    title: offerTitle('限时热卖', 'rose', { at: [190, 150], fontSize: 66 }),
    'activityTime@Label': text('', { at: [190, 86], fontSize: 24, weight: 700, color: INK.cream }),
    'giftName@Label': text('', {
      at: [190, 34],
      size: [420, 40],
      fit: 'shrink',
      fontSize: 28,
      weight: 700,
      color: '#ffffff',
    }),
    counter: card(
      { at: [0, -152], size: [800, 148] },
      {
        'rewards@': packContents({ at: [-136, 0], size: [480, 116] }),
        'btn_buy@BtnBuyComp': buyBtn({ at: [252, -14], size: [256, 88], fontSize: 32 }),
        'discount@DiscountComp': discountFlag({ at: [-408, 62] }),
      },
    ),
  },
);

/**
 * Also the data type of `uiActHotSale_Panic`, so a change here affects both windows.
 */
export interface HotSale extends SinglePack {
  /** The look of the window, by default 1. */
  uistyle?: number;
}

/** Sells one pack for a limited number of days. */
@giftWindow('hall_gifts_sale://uiActHotSale', page, 'ui_act://uiActHotSale')
export class uiActHotSale extends giftFormOf(page) {
  /**
   * `declare` narrows the type without creating a field, which could overwrite a value set by the
   * base class.
   */
  declare currDetailData: HotSale;

  override setActUi(detail: ActivityDetail): void {
    const { act_time1 = 0, act_time2 = 0 } = detail;
    // The activity's times are in seconds, so they are multiplied for `formatDate`: 86400 becomes
    // 86400000 ms, one day after the epoch.
    const formatDay = (seconds: number) => formatDate('MM.dd', 1000 * seconds);
    // Without a start time the label is emptied, so no period is shown.
    this.activityTime.text = act_time1 ? `活动时间: ${formatDay(act_time1)}-${formatDay(act_time2)}` : '';
    super.setActUi(detail);
  }

  protected override draw({ shop_id = 0 }: HotSale): void {
    // An id without goods doesn't close this window: the name stays empty and the flag gets an
    // empty discount, while the button and the contents still receive the id.
    const goods = D.shopGoods[shop_id];
    this.giftName.text = goods?.goods_name ?? '';
    this.discount.setData(goods ?? { discount: '' });
    this.bindGoods(this.btn_buy, shop_id, { tips: goods?.goods_info });
    void showContent(this.rewards, shop_id);
  }
}
