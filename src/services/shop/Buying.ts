import { currencyOfItem } from '../../core/config/currencies.ts';
import { D } from '../../core/config/D.ts';
import { costsItem, ShopCurrency } from '../../core/constants/shopGoods.ts';
import { report } from '../../core/events/report.ts';
import { formatItemNum } from '../../core/tools/numbers.ts';
import { successOrNull } from '../../core/tools/replies.ts';
import { canShare, type ShareWay, shareFor } from '../../core/tools/shareFor.ts';
import { watchAd } from '../../core/tools/watchAd.ts';
import { withWaitingOverlay } from '../../core/tools/withWaitingOverlay.ts';
import { env } from '../../engine/env.ts';
import { hub } from '../../hub.ts';
import { AdSceneType } from '../../net/commercials/AdSceneType.ts';
import { RevocableQuestion } from '../../net/RevocableQuestion.ts';
import type { GoodsRow } from '../../ui/shop/goods.ts';
import { MONEY_GOODS } from '../pay/order.ts';
import { PendingTopUp } from '../pay/PendingTopUp.ts';
import { countOf } from '../player/me.ts';
import { namedAmountOf } from '../player/rewards/rewards.ts';
import { contentOf } from './contentOf.ts';
import { mustConfirm, payDiamonds } from './payDiamonds.ts';
import { highlightGoods, highlightPrice, purchaseTexts } from './purchaseWords.ts';
import type { PurchaseReply } from './shopTypes.ts';

export interface BuyOptions {
  /** Number of pieces. Only set if there can be more than one, or if the player chose the number. */
  count?: number;
  /** The price that the server charges in this sale, if it isn't the goods' own price. */
  price?: number;
  /** The activity that sells the goods. */
  activity?: { act_id?: number; act_type?: number };
  /**
   * If 1, which is the default, the server sends a push message that shows the received items. Otherwise, the caller
   * shows them.
   */
  window_flag?: number;
  /** Whether the goods are bought as soon as the missing diamonds are topped up. True by default. */
  autobuy?: boolean;
  /** Only for goods of the battle rooms' shop: the id of the goods, which that shop requires in this field, too. */
  zen_ving_id?: number;
  /** How the purchase came about: 0 paid, 1 free, 2 after an advertisement, 3 after an invitation. */
  buy_type?: number;
  /** Additional data sent with a payment. */
  payparam?: object;
  /** Replaces the usual text about the goods. */
  words?: { desc: string; desc2: string };
  /** Whether the player has already agreed to the price. */
  isAgreed?: boolean;
  /** Asks whether to pay the price. Only needed if the question may have to close before the player answers. */
  question?: RevocableQuestion;
  /**
   * For goods that are earned by watching an advertisement. If `owner`, the window that offers them, has closed by the
   * end of the advertisement, the goods aren't granted.
   */
  advert?: { scene?: number; skipped?: string; owner?: { isValid: boolean } };
  /**
   * For goods that are earned by inviting friends: how the invitation is sent. On platforms where this isn't possible,
   * the goods have no button.
   */
  share?: ShareWay;
  /**
   * Grants goods that were earned with an advertisement or an invitation. By default, they are granted with a normal
   * purchase request. Returns whether that succeeded.
   */
  grant?: () => Promise<boolean>;
  /**
   * Called when the player has been sent to pay or to invite friends. The window should accept other taps again,
   * because this may take long, and the player giving up is often not reported.
   */
  onOrdered?: () => void;
  /**
   * Called after the player has topped up diamonds to buy several pieces of the goods. If it returns false, for example
   * because the window has closed, they aren't bought.
   */
  isWanted?: () => boolean;
}

/**
 * The result of a purchase. `unknown`: the server didn't respond to the purchase request. `unpaid`: no payment was
 * reported. `reply` is only set if the server has responded to a purchase request.
 */
export interface Purchase {
  is: 'bought' | 'refused' | 'unknown' | 'unpaid';
  reply?: PurchaseReply;
}

/**
 * Shown after a skipped advertisement, unless the window has its own text. The usual text would call the goods a
 * reward.
 */
const ADVERT_SKIPPED_TEXT = '您已跳过广告，无法获得';

const REFUSED: Purchase = { is: 'refused' };
const UNKNOWN: Purchase = { is: 'unknown' };
const UNPAID: Purchase = { is: 'unpaid' };

/**
 * A purchase that can't end until the player has paid or invited friends. Until then, the player can tap the goods
 * again.
 */
interface PendingPurchase {
  outcome: Promise<Purchase>;
}

/** Buys goods, each in the way that its currency requires. */
export class Buying {
  /** Ids of goods whose purchase is in progress; further taps on them are ignored. */
  private readonly running = new Set<number>();
  private readonly payment = new PendingTopUp('shop');

  /** Buys the goods, and asks for confirmation where that is needed. */
  async buy(goodsId: number, options: BuyOptions = {}): Promise<Purchase> {
    const goods = D.shopGoods[goodsId];
    if (!goods || this.running.has(goodsId)) return REFUSED;

    this.running.add(goodsId);
    try {
      const goodsOnSale = { ...goods, goods_price: options.price || goods.goods_price };
      const result = await this.start(goodsOnSale, options);
      const isPending = 'outcome' in result;
      if (!isPending) return result;

      options.onOrdered?.();
      // Not awaited here, so that the player can already tap the goods again while the outcome is pending.
      return result.outcome;
    } finally {
      this.running.delete(goodsId);
    }
  }

  forget(): void {
    this.payment.forget();
    this.running.clear();
  }

  /** Buys the goods in the way that their currency requires. */
  private async start(goods: GoodsRow, options: BuyOptions): Promise<Purchase | PendingPurchase> {
    reportStart(goods);

    switch (goods.currency) {
      case ShopCurrency.free:
        return purchase(goods, options);
      case ShopCurrency.ad:
        return earnWithAdvert(goods, options);
      case ShopCurrency.share:
        // A player who decides not to send the invitation may not return to the game for a long time. Until then, the
        // goods can be tapped again.
        return canShare(options.share ?? {}) ? { outcome: earnWithInvitation(goods, options) } : REFUSED;
      case ShopCurrency.diamond:
        return this.buyForDiamonds(goods, options);
      case ShopCurrency.money:
        return { outcome: this.buyForMoney(goods, options) };
      default: {
        const isConfirmed = costsItem(goods.currency) && (await confirmCost(goods, options));
        return isConfirmed ? purchase(goods, options) : REFUSED;
      }
    }
  }

  private async buyForMoney(goods: GoodsRow, options: BuyOptions): Promise<Purchase> {
    const param = paymentParams(options);
    const isPaid = await this.payment.order(goods, param, { type: MONEY_GOODS, ...param });
    return isPaid ? { is: 'bought' } : UNPAID;
  }

  private async buyForDiamonds(goods: GoodsRow, options: BuyOptions): Promise<Purchase | PendingPurchase> {
    const { goods_id, goods_price } = goods;
    const { count = 1, autobuy = true, words = purchaseTexts(goods, autobuy), isAgreed, question } = options;
    const choice = await payDiamonds({ costNum: goods_price * count, ...words, isAgreed, question });
    if (choice === 'diamonds') return purchase(goods, options);
    if (!choice) return REFUSED;

    // The player has too few diamonds and has chosen a top-up. The server buys a single piece itself as soon as the
    // diamonds arrive, even if this page has been closed.
    const shouldBuyAfterTopUp = autobuy && choice.isEnough;
    const isBoughtByServer = shouldBuyAfterTopUp && count === 1;
    const param = { ...paymentParams(options), new_target_id: isBoughtByServer ? goods_id : 0 };
    const payment = this.payment.order(choice.shopItem, choice.act_data, param);

    const finishPurchase = async (): Promise<Purchase> => {
      const isPaid = await payment;
      if (!isPaid) return UNPAID;
      if (isBoughtByServer) return { is: 'bought' };

      // The player agreed to this price only, so don't buy at another one.
      const currentPrice = options.price || D.shopGoods[goods_id]?.goods_price;
      const isSamePrice = currentPrice === goods_price;
      const isStillWanted = options.isWanted?.() !== false;
      const shouldBuyNow = shouldBuyAfterTopUp && isStillWanted && isSamePrice;
      return shouldBuyNow ? purchase(goods, options) : REFUSED;
    };

    return { outcome: finishPurchase() };
  }
}

/**
 * Reports to the analytics that a purchase starts. Not reported for players who are streaming live and get goods
 * without watching the advertisement.
 */
function reportStart({ goods_id, currency, goods_price }: GoodsRow): void {
  const needsNoAdvert = currency === ShopCurrency.ad && hub.liveHelper.isLiveing;
  if (needsNoAdvert) return;
  report('c_shop_buy', { paygoods_id: goods_id, cost_item_id: currency, cost_item_num: goods_price });
}

/** Returns the data that the server sends back in the push message about the payment. */
function paymentParams({ activity, window_flag = 1, zen_ving_id = 0, payparam }: BuyOptions) {
  const { act_id = 0, act_type = 0 } = activity ?? {};
  return { ...payparam, act_id, act_type, window_flag, zen_ving_id };
}

async function purchase(goods: GoodsRow, options: BuyOptions): Promise<Purchase> {
  const reply = await requestPurchase(goods, options);
  if (!reply) return UNKNOWN;

  return { is: successOrNull(reply) ? 'bought' : 'refused', reply };
}

/** Sends the purchase request. There is a separate one for several pieces of the same goods. */
function requestPurchase({ goods_id }: GoodsRow, options: BuyOptions): Promise<PurchaseReply | null> {
  const { count, activity, window_flag = 1, zen_ving_id, buy_type } = options;
  if (count) return hub.shopService.buyItems(goods_id, count, window_flag);

  // Without a `window_flag`, `buyItem` lets the server show the received items.
  const isRewardShownByServer = window_flag === 1;
  const buyRequest = { goods_id, zen_ving_id, buy_type, ...activity };
  return hub.shopService.buyItem(isRewardShownByServer ? buyRequest : { ...buyRequest, window_flag: 0 });
}

async function earnWithAdvert(goods: GoodsRow, options: BuyOptions): Promise<Purchase> {
  const advert = { skipped: ADVERT_SKIPPED_TEXT, ...options.advert };
  const isWatched = await watchWholeAdvert({ advert });
  return isWatched ? grantGoods(goods, options) : REFUSED;
}

async function earnWithInvitation(goods: GoodsRow, options: BuyOptions): Promise<Purchase> {
  const isShared = await shareWithFriends(options);
  return isShared ? grantGoods(goods, options) : REFUSED;
}

/** Gives the player goods that they have earned with an advertisement or an invitation. */
async function grantGoods(goods: GoodsRow, options: BuyOptions): Promise<Purchase> {
  if (!options.grant) return purchase(goods, options);
  const isGranted = await options.grant();
  return isGranted ? { is: 'bought' } : REFUSED;
}

/** Returns the name of the goods or, if they have none, what they contain. */
const nameOf = ({ goods_id, goods_name }: GoodsRow): string =>
  goods_name || (contentOf(goods_id) ?? []).map(namedAmountOf).join('、');

/** Returns whether the player has enough coins or other items for the goods, and agrees to spend them. */
async function confirmCost(goods: GoodsRow, options: BuyOptions): Promise<boolean> {
  const { currency: item, goods_price } = goods;
  const { count = 1, isAgreed, question = new RevocableQuestion(), words } = options;
  const { name, balanceField, shopPage } = currencyOfItem(item);
  const cost = goods_price * count;

  if (countOf(item) < cost) {
    const { userManager, userBagManager } = hub;
    await withWaitingOverlay<unknown>(balanceField ? userManager.getMyHallUserInfo(0) : userBagManager.getUserBag(0));
  }
  if (countOf(item) < cost) {
    const isSold = !!shopPage && env.os !== 'ios';
    hub.UiToast.showToast(isSold ? `${name}不足，请充值` : `${name}不足`);
    return false;
  }

  if (!mustConfirm(item, isAgreed)) return true;
  const price = highlightPrice(formatItemNum(item, cost) + name);
  const purpose = words?.desc ?? `兑换${highlightGoods(nameOf(goods))}`;
  return question.ask(`是否消耗${price}${purpose}？`, '确定', '取消');
}

/**
 * Plays an advertisement and returns whether it was watched to the end. Players who are streaming live don't have to
 * watch it.
 */
export async function watchWholeAdvert({ advert = {} }: Pick<BuyOptions, 'advert'>): Promise<boolean> {
  if (hub.liveHelper.isLiveing) {
    hub.UiToast.showToast('直播期间已为您跳过广告');
    return true;
  }

  const { scene = AdSceneType.ad_9, ...adOptions } = advert;
  return new Promise((resolve) => {
    const onWatched = () => resolve(true);
    const onMissed = () => resolve(false);
    watchAd(scene, onWatched, { ...adOptions, onMissed });
  });
}

function shareWithFriends({ share = {}, advert }: BuyOptions): Promise<boolean> {
  const owner = advert?.owner ?? { isValid: true };
  return new Promise((resolve) => {
    const onShared = () => resolve(true);
    const onFailed = () => resolve(false);
    shareFor(owner, share, onShared, onFailed);
  });
}
