/*
 * Defines the purchase windows of the season pass, a preview of its rewards, and the purchase that
 * they share. Each window describes itself in `offer`, which gathers reward lists, words and goods
 * from `hub.qslManager`, or returns null if there is nothing to sell. Buying goes through
 * `buyInSeason`, and the windows close on the event that reports the purchase, not on the return
 * of the call.
 */
import { D } from '../../../../core/config/D.ts';
import { ShopCurrency } from '../../../../core/constants/shopGoods.ts';
import { listen_method } from '../../../../core/events/EventHelper.ts';
import { EventName } from '../../../../core/events/EventName.ts';
import { ClaimState } from '../../../../core/wire/ClaimState.ts';
import type { Node } from '../../../../engine/Node.ts';
import { hub } from '../../../../hub.ts';
import { PAID_TRACK, SEASON_PASS } from '../../../../services/activity/passNames.ts';
import { AudioName } from '../../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { window } from '../../../../ui/forms/UI_CONFIG.ts';
import type { GoodsRow } from '../../../../ui/shop/goods.ts';
import { type Offer, OfferForm, offerLayout } from '../offers/OfferForm.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    UiQslBuy: UiQslBuy;
    UiQslBuyLevelAll: UiQslBuyLevelAll;
    UiQslRewardPreview: UiQslRewardPreview;
  }
}

/** Buys goods of the season pass, unless the season has ended. */
export function buyInSeason(goods: number): void {
  // The end of the season is checked at the moment of buying, because a window may have been open
  // since before it. The activity's id and type go along with the purchase, as 0 if no activity is
  // set.
  const { qslManager, shopManager } = hub;
  const { act_id = 0, act_type = 0 } = qslManager.currActiveData ?? {};
  if (!qslManager.checkOver(true)) void shopManager.buy(goods, { activity: { act_id, act_type } });
}

/**
 * Base of the season's windows. As it closes on the event, a purchase made in one of them also
 * closes any other that is open.
 */
abstract class SeasonOffer extends OfferForm {
  protected override buy(goods: number): void {
    buyInSeason(goods);
  }

  @listen_method(EventName.on_qsl_buy)
  on_qsl_buy(): void {
    if (this.node.active) this.hide();
  }
}

/**
 * Money prices are in hundredths, so 6800 is written as 68 yuan, while diamonds are written as
 * they are. A price of 0 or another currency gives an empty text, which simply drops out of the
 * sentence.
 */
function formatWorth({ dash_price = 0, currency }: GoodsRow): string {
  if (!dash_price) return '';
  if (currency === ShopCurrency.diamond) return `价值${dash_price}钻石`;
  return currency === ShopCurrency.money ? `价值${dash_price / 100}元` : '';
}

/** Sells the paid track of the season pass, and shows everything that it unlocks. */
@window(
  'hall_passes://UiQslBuy',
  offerLayout({ title: `解锁${PAID_TRACK}`, captions: ['升级可得', '立即获得'], hasWords: true }),
)
export class UiQslBuy extends SeasonOffer {
  protected offer(): Offer | null {
    const { qslManager } = hub;
    const { currConfig, currGoodsInfo: goods } = qslManager;
    // There is no offer before the configuration is loaded or once the paid track is owned.
    if (!currConfig || qslManager.isBuy) return null;

    const levelRewards = qslManager.packageData_v2(qslManager.getAllCardItemInfo());
    const immediateRewards = qslManager.packageData(currConfig.buyrewardid);
    // The goods may be unknown. The rewards are still listed then, but without a worth and without
    // goods to buy.
    const worth = goods ? formatWorth(goods) : '';
    return {
      lists: [levelRewards, immediateRewards],
      words: `解锁<color=#fffbb6>${PAID_TRACK}</c>可得\n${worth}额外奖励`,
      goods: goods?.goods_id,
    };
  }
}

/** Sells the paid track and all levels of the season pass at once, in the last days of the season. */
@window(
  'hall_passes://UiQslBuyLevelAll',
  offerLayout({ title: '直升满级', captions: ['购买后可领取'], hasWords: true, staysOpen: true }),
)
export class UiQslBuyLevelAll extends SeasonOffer {
  /**
   * Belongs to one opening: it is cleared once the window has hidden, so it can't run for a later
   * one.
   */
  private onClose: (() => void) | null = null;

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btnClose).Click(() => {
      // Read before hiding, because `onPlayHideEnd` clears the field.
      const { onClose } = this;
      this.hide();
      onClose?.();
    }, AudioName.btnclose);

    UIEventListener.Get(this.background).Click(() => {
      // Clicks beside the window are ignored until it is fully shown. Closing it this way doesn't
      // call `onClose`.
      if (this.isFullyShown) this.hide();
    }, AudioName.btnclose);
  }

  /** Sets the function that is called after the player has closed the window with its close button. */
  setCallBack(callback: () => void): void {
    this.onClose = callback;
  }

  protected offer(): Offer | null {
    const { qslManager } = hub;
    const { currConfig, levels } = qslManager;
    if (!currConfig || qslManager.isBuy) return null;

    // The offer contains the free rewards that the player hasn't claimed yet, all paid ones, and those for the purchase.
    const unclaimedLevels = levels.filter(({ free }) => free.state !== ClaimState.CLAIMED);
    // If the free rewards of levels 1 and 2 out of 5 are claimed, this lists those of levels 3 to
    // 5. Levels that the player hasn't reached count too, since the purchase includes them.
    const freeRewards = unclaimedLevels.flatMap(({ free }) => free.props);
    const paidRewards = qslManager.getAllCardItemInfo();
    const purchaseRewards = qslManager.packageData(currConfig.buyrewardid);
    const allRewards = [...freeRewards, ...paidRewards, ...purchaseRewards];

    const timeLeft = `活动仅剩<color=#feff96>${qslManager.getOverTime()}</c>天结束`;
    // `due_shop` is a key of the goods table; without such a row the offer has no goods.
    return {
      lists: [qslManager.packageData_v2(allRewards)],
      words: `<color=#ffffff>${timeLeft}，购买立即解锁${PAID_TRACK}直升满级</c>`,
      goods: D.shopGoods[currConfig.due_shop]?.goods_id,
    };
  }

  override onPlayHideEnd(): void {
    this.onClose = null;
  }
}

/** Shows all rewards of the season pass. */
@window(
  'hall_passes://UiQslRewardPreview',
  offerLayout({ title: '奖励总览', captions: [`${SEASON_PASS}奖励`, `${PAID_TRACK}奖励`], isSold: false }),
)
export class UiQslRewardPreview extends SeasonOffer {
  /**
   * Lists rewards whether claimed or not and, unlike the other offers, never returns null. It
   * names no goods, as nothing is sold here.
   */
  protected offer(): Offer {
    const { qslManager } = hub;
    const freeRewards = qslManager.levels.flatMap(({ free }) => free.props);
    const paidRewards = qslManager.getAllCardItemInfo();
    return { lists: [qslManager.packageData_v2(freeRewards), qslManager.packageData_v2(paidRewards)] };
  }
}
