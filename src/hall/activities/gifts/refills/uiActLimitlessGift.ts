import { currencyOfItem } from '../../../../core/config/currencies.ts';
import { D } from '../../../../core/config/D.ts';
import { globalData } from '../../../../core/state/GlobalData.ts';
import { formatItemNum } from '../../../../core/tools/numbers.ts';
import { serverTime } from '../../../../core/tools/serverTime.ts';
import type { ActivityDetail } from '../../../../core/wire/hall/activities.ts';
import { pictureAt } from '../../../../engine/assets/pictures.ts';
import type { Node } from '../../../../engine/Node.ts';
import { hub } from '../../../../hub.ts';
import { showRefillReward } from '../../../../services/rooms/DoubleCardHelper.ts';
import { balanceIn, currencyOf, currentRoom } from '../../../../services/rooms/roomRows.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { image, text } from '../../../../ui/kit/elements/basic.ts';
import { countDownTo } from '../../../../ui/kit/elements/countDownTo.ts';
import { autoLayout } from '../../../../ui/kit/elements/rows.ts';
import { darkPanel } from '../../../../ui/kit/elements/surfaces.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { buyBtn } from '../../../../ui/shop/buyBtn.ts';
import { discountFlag } from '../../../widgets/discountFlag.ts';
import { showHelp } from '../../../widgets/showHelp.ts';
import { ruleBtn } from '../../base/activityWindow.ts';
import { giftFormOf } from '../base/GiftForm.ts';
import { giftPage, giftWindow, offerTitle, pulsingPicture } from '../base/giftPage.ts';
import {
  durationText,
  type LimitlessData,
  needsRefill,
  purchasedRefill,
  type Refill,
  remainingRefill,
} from './limitless.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActLimitlessGift: uiActLimitlessGift;
  }
}

const RULE_ID = 8012;

const page = giftPage(
  { size: [880, 500], color: 'jade', motif: 'rays', light: [-230, 0] },
  {
    figure: pulsingPicture('item-energy', { at: [-235, -4], size: [310, 310] }),
    title: offerTitle('无限补给', 'jade', { at: [180, 190] }),
    amount: autoLayout(
      { at: [180, 100], layout: { spacingX: 10 } },
      {
        'icon@Sprite': image('art://item-coin', { size: [70, 70] }),
        'label_gold@Label': text('', {
          fontSize: 52,
          weight: 900,
          color: INK.sum,
          outline: '#06382C',
          outlineWidth: 10,
        }),
      },
    ),
    facts: darkPanel(
      { at: [180, -4], size: [400, 110], radius: 20 },
      {
        'label_allcount@Label': text('', { at: [0, 22], fontSize: 26, weight: 700, color: INK.cream }),
        'free_double_num@Label': text('', { at: [0, -22], fontSize: 22, color: INK.cream }),
      },
    ),
    'level_time@Label': text('', { at: [180, -160], fontSize: 28, weight: 700, color: INK.cream }),
    'zhekou@DiscountComp': discountFlag({ at: [-428, 160] }),
    'btn_buy@BtnBuyComp': buyBtn({ at: [180, -156], size: [290, 86], fontSize: 32 }),
    'btn_help@': ruleBtn({ at: [-394, -204] }),
  },
);

/**
 * Sells a refill, which tops up the player's balance whenever it is low in rooms of one level. The window opens
 * automatically only for players with a low balance.
 */
@giftWindow('hall_gifts_refills://uiActLimitlessGift', page)
export class uiActLimitlessGift extends giftFormOf(page) {
  declare currDetailData: LimitlessData;
  protected override readonly defaultDetails: Partial<LimitlessData> = { enjoy_arr: [], enjoy_data: [], add_prop: [] };
  /**
   * Keeps the window open after a purchase until the details have been fetched again. If the server has topped up the
   * player's balance by then, `draw` closes the window.
   */
  protected override readonly staysOpen = true;

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btn_help).Click(() => showHelp(RULE_ID));
  }

  protected override fetchDetails(): Promise<ActivityDetail | null | undefined> {
    const { room_lv } = this.trigger;
    return super.fetchDetails(room_lv ? { room_lv } : {});
  }

  protected override draw(data: LimitlessData): void {
    const { enjoy_arr: refills, add_prop: addedItems } = data;
    const now = serverTime.now() / 1000;
    const currentLevel = D.roomRule[globalData.goldSiteID]?.roomlve;
    // Outside a room, a refill that the player already has comes before those that they could buy.
    const shownRefill = refills.find((one) => remainingRefill(data, one.level, now).count > 0) ?? refills[0];
    const level = Number(this.trigger.room_lv ?? currentLevel ?? shownRefill?.level);
    const { end, count } = remainingRefill(data, level, now);

    // If the server has just used the refill, the player sees what they got, and the window closes.
    const hasJustBeenToppedUp = addedItems.length > 0;
    if (hasJustBeenToppedUp) {
      const reward = addedItems.filter(({ prop_num }) => Number(prop_num) > 0);
      showRefillReward({ reward, end_time: end, count });
      this.leave();
      return;
    }

    const refill = refills.find((one) => one.level === level);
    if (refill && this.isOffered(data, level)) this.showRefill(refill, end);
    else this.leave();
  }

  private isOffered(data: LimitlessData, level: number): boolean {
    // A player who taps the activity's button sees the offer in any case.
    const hasOpenedAutomatically = !!this.trigger.room_lv;
    if (!hasOpenedAutomatically) return true;

    const isAlreadyBought = !!purchasedRefill(data, level);
    return !isAlreadyBought && this.isBalanceLow(data, level);
  }

  /**
   * The room for which the window has opened automatically, and its level. At a table, only the level is given. Both are
   * missing if the player has opened the window.
   */
  private get trigger(): { room_lv?: string; room_id?: string } {
    return this.parms.parms ?? {};
  }

  /** Whether the player is short of the currency of the room that they are in or want to enter. */
  private isBalanceLow(data: LimitlessData, level: number): boolean {
    const room = Number(this.trigger.room_id ?? currentRoom());
    return needsRefill(data, level, { item: currencyOf(room).item, balance: balanceIn(room) });
  }

  private showRefill(refill: Refill, end: number): void {
    const { shop_id: goodsId, prop, time: duration, supply_num: uses, free_double_num: freeDoublings } = refill;
    const { prop_id: currencyItem, prop_num: targetBalance } = prop[0]!;
    const currency = currencyOfItem(currencyItem);
    this.icon.picture = pictureAt(currency.icon);
    this.label_gold.text = `补足${formatItemNum(currencyItem, targetBalance, 0)}`;

    this.label_allcount.text = `${durationText(duration)}内${uses}次`;
    this.free_double_num.text = freeDoublings ? `${freeDoublings}次开局加倍` : '余额不足时自动补足';
    this.zhekou.setData(D.shopGoods[goodsId] ?? { discount: '' });

    // If the player has the refill, its remaining time replaces the buy button.
    const isOwned = end > 0;
    this.bindGoods(this.btn_buy, goodsId, {
      isHidden: isOwned,
      successCallBack: () => hub.UiToast.showToast('购买成功'),
    });
    this.level_time.node.active = isOwned;
    if (!isOwned) return;

    countDownTo(this, this.level_time, end, {
      write: (left) => `剩余${durationText(left)}`,
      done: () => void this.refresh(),
    });
  }
}
