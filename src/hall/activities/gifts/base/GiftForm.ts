import { D } from '../../../../core/config/D.ts';
import { ShopCurrency } from '../../../../core/constants/shopGoods.ts';
import type { Label } from '../../../../engine/widgets/Label.ts';
import { hub } from '../../../../hub.ts';
import { watchWholeAdvert } from '../../../../services/shop/Buying.ts';
import { countDownTo } from '../../../../ui/kit/elements/countDownTo.ts';
import { baseWithFields } from '../../../../ui/kit/layout.ts';
import type { BtnBuyComp, ForSale } from '../../../../ui/shop/BtnBuyComp.ts';
import { ActivityForm, type Claim, type ClaimReply } from '../../base/ActivityForm.ts';

/** How the player gets goods that cost no money (`buy_type`). */
export const BuyType = { FREE: 1, ADVERT: 2, SHARE: 3 } as const;
const BUY_TYPES: Record<number, number | undefined> = {
  [ShopCurrency.free]: BuyType.FREE,
  [ShopCurrency.ad]: BuyType.ADVERT,
  [ShopCurrency.share]: BuyType.SHARE,
};

/** Whether the goods cost no money, even if the player has to share or watch an advertisement for them. */
export const isFree = (goodsId: number): boolean => (D.shopGoods[goodsId]?.currency ?? -1) in BUY_TYPES;

/**
 * Returns the text after the price of goods that are sold only for a short time. A price in diamonds is a bare number,
 * so a space separates it from the text.
 */
export const rushText = (goodsId: number): string =>
  D.shopGoods[goodsId]?.currency === ShopCurrency.diamond ? ' 抢购' : '抢购';

/** What the player did to earn goods that are offered after a hand (`clearing_pay_type`). */
export const EarnedBy = { ADVERT: 1, SHARE: 2 } as const;

/** The data of a gift that consists of a single pack. */
export interface SinglePack {
  /** The id of the goods that are sold. */
  shop_id?: number;
}

/** Optional fields of a buy button. They replace the defaults that `bindGoods` sets. */
interface BuyOptions extends Partial<ForSale> {
  /** Whether the player can't buy the goods now, so that no buy button is shown. */
  isHidden?: boolean;
  /**
   * Where in the game the player shares to earn the goods: a value of `SharePointType`, used on the mini-game platform.
   */
  sharePoint?: number;
  /** A short text above the button. It isn't needed in windows that explain the benefits of the goods elsewhere. */
  tips?: string;
}

/**
 * The base of a gift's window: buttons that sell goods for its activity, and what happens after a purchase. Code that
 * opened the window reads `isGotReward` after it has closed, so only the next opening resets it.
 */
export class GiftForm extends ActivityForm {
  /**
   * Whether the gift's window stays open after a purchase and shows what is offered then. If false, it closes, unless
   * it is a page inside another window.
   */
  protected readonly staysOpen: boolean = false;

  /** Makes the button sell these goods. Hides it if there are no such goods or if they can't be bought now. */
  protected bindGoods(button: BtnBuyComp, goodsId: number, options: BuyOptions = {}): void {
    const { isHidden = false, sharePoint, tips = '', ...fields } = options;
    const goods = D.shopGoods[goodsId];
    button.node.active = !!goods && !isHidden;

    const { activity } = this;
    const buyType = goods && BUY_TYPES[goods.currency];
    const defaults = { ...activity, btnStr: '', buy_type: buyType ?? 0, share: { point: sharePoint, activity } };
    button.setData({ goodsid: goodsId, ...defaults, ...fields });
    button.setTips(tips);
  }

  /**
   * Returns a function that sends the claim and returns whether it was granted, for buttons whose goods are granted by
   * a claim.
   */
  protected readonly claimAction = (fields: Claim) => async () => (await this.claim(fields)) !== null;

  /**
   * Shows an advertisement and claims its reward if the player has watched it to the end. For rewards that have no
   * goods of their own.
   */
  protected async watchAd(scene: number, fields: Claim): Promise<void> {
    const isWatched = await watchWholeAdvert({ advert: { scene, owner: this } });
    if (isWatched) await this.claim(fields);
  }

  /**
   * Called after a purchase or claim for an activity. Updates the activity's buttons and, if this window belongs to it,
   * refreshes or closes the window.
   */
  protected updateAfterPurchase(actId: number, keepsOpen = this.staysOpen): void {
    hub.activityManager.clearDetailCache(actId);
    refreshButtons(actId);

    const belongsToWindow = actId === this.parms.act_id;
    if (!this.isRunning || !belongsToWindow) return;

    this.isGotReward = true;
    if (keepsOpen || this.isHosted) void this.refresh();
    else this.leave();
  }

  /** Counts down to the end of the offer and then closes the window. An offer without an end has no countdown. */
  protected closeAtEnd(countdown: Label, endTime: number): void {
    const hasEnd = endTime > 0;
    countdown.node.parent!.active = hasEnd;
    if (hasEnd) countDownTo(this, countdown, endTime, { done: () => this.leave() });
  }

  protected closeSoldOut(): void {
    hub.UiToast.showToast('所有商品已售罄');
    this.closeWithoutOffer();
  }

  /**
   * Closes the window because nothing is offered now, and updates the activity bars so that the activity's button
   * disappears.
   */
  protected closeWithoutOffer(): void {
    refreshButtons(this.parms.act_id);
    this.leave();
  }

  protected override onBought(): void {
    this.updateAfterPurchase(this.parms.act_id);
  }

  protected override onClaimed(_reply: ClaimReply): void {
    this.updateAfterPurchase(this.parms.act_id);
  }

  /** The red dot of an offer isn't needed any more once the player has seen the offer. */
  protected override keepsRedDot(_data: unknown): boolean {
    return false;
  }
}

/** Updates every bar that has a button for the activity, because the button may have to disappear. */
function refreshButtons(actId: number): void {
  const { activityManager } = hub;
  for (const [scene, activities] of activityManager.cacheSceneActMap) {
    const hasButton = activities.some(({ act_id }) => act_id === actId);
    if (hasButton) void activityManager.checkStaticActive(scene);
  }
}

/** Returns the base class for a gift's window whose page has this layout. */
export const giftFormOf = baseWithFields(GiftForm);
