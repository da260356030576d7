/*
 * Fills a window that sells the first pack of a list, with its amount, VIP bonus, remaining
 * purchases, discount and end time. `draw` resolves the entry with `soldGoods` and leaves the
 * window if there is nothing to sell. The helpers in `words.ts` turn the entry's VIP fields into
 * the amount and the bonus text. `uiActAirddropGift` inherits the class with another layout, so a
 * change to the element names used here has to be made there too.
 */
import { currencyOfItem } from '../../../../core/config/currencies.ts';
import { pictureAt } from '../../../../engine/assets/pictures.ts';
import { SharePointType } from '../../../../net/share/SharePointType.ts';
import { image, rich, text } from '../../../../ui/kit/elements/basic.ts';
import { autoLayout } from '../../../../ui/kit/elements/rows.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { buyBtn } from '../../../../ui/shop/buyBtn.ts';
import { discountFlag } from '../../../widgets/discountFlag.ts';
import { soldGoods } from '../../base/soldGoods.ts';
import { giftFormOf, rushText } from '../base/GiftForm.ts';
import { giftPage, giftWindow, offerTitle, pulsingPicture } from '../base/giftPage.ts';
import { type LimitedGoods, limitPrefix } from '../base/limitText.ts';
import { offerClock } from '../base/offerClock.ts';
import { showVipLine, vipLine } from '../base/vipLine.ts';
import { goodsAmountText, targetVipLevel, vipUpgradeText } from './words.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActStagecomebackGift: uiActStagecomebackGift;
  }
}

/**
 * `icon` and `giftNum` are nested in `sum`, yet the class reads them directly as its own fields,
 * so names must not repeat across groups.
 */
const page = giftPage(
  { size: [860, 500], color: 'lake', motif: 'clouds', light: [-220, 0] },
  {
    figure: pulsingPicture('item-box-open', { at: [-225, -10], size: [320, 320] }),
    title: offerTitle('东山再起', 'lake', { at: [180, 190] }),
    clock: offerClock({ at: [-225, 190], size: [220, 38] }),
    sum: autoLayout(
      { at: [180, 84], layout: { spacingX: 10 } },
      {
        'icon@Sprite': image('art://item-coin', { size: [76, 76] }),
        'giftNum@Label': text('', { fontSize: 72, weight: 900, color: INK.sum, outline: '#06343C', outlineWidth: 12 }),
      },
    ),
    'vip_root@': vipLine({ at: [172, 16] }),
    'countbg@RichText': rich('', { at: [180, -40], fontSize: 22, color: INK.cream }),
    'discountComp@DiscountComp': discountFlag({ at: [-418, 130] }),
    'btn_buy@BtnBuyComp': buyBtn({ at: [180, -160], size: [290, 86], fontSize: 32 }),
  },
);

export interface StageGoods extends LimitedGoods {
  exp_time: number;
  vip_tolevel?: number;
  vip_times?: number;
}

export interface StageOffers {
  goods_list?: StageGoods[];
}

/** Sells one pack of coins to a player who has only few left. */
@giftWindow('hall_gifts_comeback://uiActStagecomebackGift', page)
export class uiActStagecomebackGift extends giftFormOf(page) {
  declare currDetailData: StageOffers;

  /**
   * A missing list and an empty one both leave `entry` undefined and take the same early exit as
   * goods that can't be resolved.
   */
  protected override draw({ goods_list: [entry] = [] }: StageOffers): void {
    const goods = entry && soldGoods(entry.goods_id);
    if (!goods) {
      this.leave();
      return;
    }

    this.icon.picture = pictureAt(currencyOfItem(goods.goods_reward).icon);
    // With `vip_tolevel` 3 and `vip_times` 20 the payout is 120 percent, so goods displayed as
    // 50000 become 60000 before the number is shortened.
    this.giftNum.text = goodsAmountText(goods, entry);
    showVipLine(this, vipUpgradeText(entry), targetVipLevel(entry));

    // The limit only decides whether the line appears; the number in it is the remaining count, or
    // 0 if that is missing. A limit of 3 with 2 remaining shows 2.
    const { total_buy_count: limit } = entry;
    const remaining = entry.remain_buy_count ?? 0;
    this.countbg.text = limit > 0 ? `${limitPrefix(goods.limit_type)}<color=#FFFB90>${remaining}</color>次` : '';

    this.discountComp.setData(goods);
    this.bindGoods(this.btn_buy, entry.goods_id, {
      btnStr: rushText(entry.goods_id),
      sharePoint: SharePointType.type_17,
    });
    this.closeAtEnd(this.left, entry.exp_time);
  }
}
