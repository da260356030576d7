/*
 * Sells a week card or, while the player has a valid one, shows how long it lasts. `draw` splits
 * the rewards into a row of small items and one large item, then takes the end of the card from
 * `cardExpiry`. That one number decides whether the buy button or the countdown is visible. When
 * the countdown is over, it calls `refresh`.
 */
import { D, rowsOf } from '../../../../core/config/D.ts';
import { formatItemNum } from '../../../../core/tools/numbers.ts';
import { serverTime } from '../../../../core/tools/serverTime.ts';
import type { Prop } from '../../../../core/wire/Prop.ts';
import { hub } from '../../../../hub.ts';
import { rewardOf, sourceOf } from '../../../../services/player/items.ts';
import { text } from '../../../../ui/kit/elements/basic.ts';
import { countDownTo } from '../../../../ui/kit/elements/countDownTo.ts';
import { darkPanel } from '../../../../ui/kit/elements/surfaces.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { buyBtn } from '../../../../ui/shop/buyBtn.ts';
import { ruleBtn } from '../../base/activityWindow.ts';
import { giftFormOf } from '../base/GiftForm.ts';
import { giftPage, giftWindow, offerTitle, pulsingPicture } from '../base/giftPage.ts';
import { remainingTimeText } from '../base/leftText.ts';
import { type OfferItem, offerItem, offerItemsRow, showOfferItems } from '../base/offerItems.ts';
import { cardExpiry, goodsWithReward, type WeekCardData } from './weekCard.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActC10WeekCard: uiActC10WeekCard;
  }
}

/**
 * Width for the small items, measured in items of full size. If there are more, they are scaled down to fit. The last
 * item is larger and shown separately.
 */
const FULL_SIZE_COUNT = 3.4;

const page = giftPage(
  { size: [980, 500], color: 'bamboo', motif: 'lattice', light: [-300, 0] },
  {
    figure: pulsingPicture('item-week-card', { at: [-300, 0], size: [330, 330] }),
    title: offerTitle('凑十周卡', 'bamboo', { at: [170, 186] }),
    hint: text('开通即得，七日畅玩', { at: [170, 122], fontSize: 24, weight: 700, color: INK.cream }),
    'layout_left@': offerItemsRow({ at: [90, 18] }),
    'layout_right@': offerItemsRow({ at: [364, 18] }),
    'btn_buy@BtnBuyComp': buyBtn({ at: [170, -146], size: [300, 88], fontSize: 34 }),
    'btn_time@': darkPanel(
      { at: [170, -146], size: [340, 64] },
      { 'label_time@Label': text('', { fontSize: 28, weight: 700, color: INK.sum }) },
    ),
    'btn_rule@': ruleBtn({ at: [-444, -204] }),
  },
);

/** Sells a card for seven days of the make-ten game. */
@giftWindow('hall_gifts_ten://uiActC10WeekCard', page)
export class uiActC10WeekCard extends giftFormOf(page) {
  declare currDetailData: WeekCardData;
  protected override readonly staysOpen = true;

  protected override draw(data: WeekCardData): void {
    // The first item is the card itself.
    const items = rewardOf(data.shop_id).slice(1).map(toOfferItem);
    // Five items give four small ones and a large one. A single item becomes the large one, and an
    // empty list leaves both rows empty.
    const smallItems = items.slice(0, -1);
    const largeItem = items.slice(-1);
    // Four small items are shown at 3.4 / 4 = 0.85 of full size, and three or fewer at full size.
    // Without small items the division gives `Infinity`, which `Math.min` limits to 1.
    const smallScale = Math.min(1, FULL_SIZE_COUNT / smallItems.length);
    showOfferItems(this.layout_left, smallItems, smallScale);
    showOfferItems(this.layout_right, largeItem, 1.3);

    // While the player has a valid card, its remaining time replaces the buy button.
    const expireTime = cardExpiry(data, serverTime.now() / 1000);
    // An expired card and no card both give 0, so this comparison covers both.
    const isOwned = expireTime > 0;
    // The details name a row of rewards, so the goods to buy have to be found through their
    // reward. If no goods match, the button is bound to the id 0.
    const goods = goodsWithReward(data.shop_id, rowsOf(D.shopGoods));
    this.bindGoods(this.btn_buy, goods?.goods_id ?? 0, {
      isHidden: isOwned,
      successCallBack: () => hub.UiToast.showToast('购买成功'),
    });
    // The panel with the time and the buy button share one place on the page, so exactly one of
    // them may be visible. Both depend on `isOwned`.
    this.btn_time.active = isOwned;
    if (!isOwned) return;

    // Reached only with a valid card, so `expireTime` lies in the future. It is in seconds, which
    // is why the server time was divided by 1000 above.
    countDownTo(this, this.label_time, expireTime, {
      write: (left) => `有效期 ${remainingTimeText(left, 'dh|h|m|s')}`,
      done: () => void this.refresh(),
    });
  }
}

/**
 * A text from `sourceOf` takes the place of the amount; `x` and the number appear only if that
 * text is empty.
 */
const toOfferItem = ({ prop_id: id, prop_num }: Prop): OfferItem =>
  offerItem(id, sourceOf(id) || `x${formatItemNum(id, prop_num)}`);
