import { currencyOfType, displayedAmount, SECOND_CURRENCY } from '../../../../core/config/currencies.ts';
import { D } from '../../../../core/config/D.ts';
import { ShopCurrency } from '../../../../core/constants/shopGoods.ts';
import { numberFormat } from '../../../../core/tools/numbers.ts';
import type { GoodsRow } from '../../../../ui/shop/goods.ts';
import { payoutPercent } from '../comeback/words.ts';

/** How many times an offer was used today, and the daily limit; a limit of 0 means there is none. */
type UsageCount = readonly [used: number, limit: number];

export interface PayBack {
  /** How the last hand ended for the player: 1 if they won, 2 if they lost, 0 if neither. */
  result?: number;
  goods_id: number;
  /** The `ruletype` of the offered currency. */
  currency: number;
  /** The amount of the offer, without the factor and the bonus. */
  gold_num?: number;
  /** The factor by which the amount is multiplied. */
  multiple?: number;
  /** The bonus that the player's VIP level adds to the offered amount, in percent. */
  vip_add?: number;
  adv_times?: UsageCount;
  adv_times_allow?: number;
  share_times?: UsageCount;
  share_times_allow?: number;
  /** Whether something is offered now: a value of `OfferStatus`. */
  status?: number;
  vip_tolevel?: number;
  vip_times?: number;
  goods_time?: number;
}

/**
 * The prices on which the displayed discount is based: how many coins or crystals one diamond buys. In the local hall's
 * shop, one diamond buys only one crystal.
 */
const COINS_PER_DIAMOND = 1000;
const CRYSTALS_PER_DIAMOND = 10_000_000;

/** Returns the amount that is paid back: the base amount with the VIP bonus, multiplied by the factor of the offer. */
export function paybackAmountText({ gold_num = 0, multiple = 1, vip_add = 0, currency }: PayBack): string {
  const percent = 100 + Math.max(0, vip_add);
  const amount = (gold_num * percent * multiple) / 100;
  return numberFormat(Math.round(displayedAmount(amount, currencyOfType(currency))));
}

/**
 * Returns the amount that the player gets for buying the goods, with the bonus of the VIP level that they reach with
 * the purchase.
 */
export function goodsAmountText(data: PayBack): string {
  const { goods_nums = 0 } = D.shopGoods[data.goods_id] ?? {};
  const amountWithBonus = (goods_nums * payoutPercent(data)) / 100;
  return numberFormat(Math.round(displayedAmount(amountWithBonus, currencyOfType(data.currency))));
}

/**
 * Returns the discount in the Chinese way, in tenths of the usual price: 8 means 20 % off. Returns null if the offer
 * costs more.
 */
export function discountOf(data: PayBack, { goods_price }: Pick<GoodsRow, 'goods_price'>): number | null {
  const tenthsOfUsualPrice = (10 * goods_price) / usualPriceOf(data);
  const discount = floorToOneDecimal(tenthsOfUsualPrice);

  const isMoreExpensive = discount > 10;
  return isMoreExpensive ? null : Math.max(0.1, discount);
}

/** Returns the usual price, in diamonds, of the offered amount and the base amount together. */
function usualPriceOf({ gold_num: baseAmount = 0, multiple = 1, vip_add = 0, currency }: PayBack): number {
  const vipBonus = Math.max(0, vip_add) / 100;
  const offeredAmount = baseAmount * (multiple + vipBonus);
  const totalAmount = Math.round(displayedAmount(offeredAmount + baseAmount, currencyOfType(currency)));

  const amountPerDiamond = currency === SECOND_CURRENCY.ruletype ? CRYSTALS_PER_DIAMOND : COINS_PER_DIAMOND;
  return totalAmount / amountPerDiamond;
}

const floorToOneDecimal = (value: number): number => Math.floor(10 * value) / 10;

const hasUsesLeft = ([used, limit]: UsageCount) => limit === 0 || used < limit;

/** Returns the one way in which the player can get the offer, or null if there is none. */
export function claimMethod(
  data: PayBack,
  currency: number | undefined,
  canShare: boolean,
): 'buy' | 'share' | 'advert' | null {
  if (currency === undefined) return null;
  if (currency === ShopCurrency.diamond || currency === ShopCurrency.money) return 'buy';

  const { adv_times: advertUses = [0, 0], share_times: shareUses = [0, 0] } = data;
  const isSharingOffered = data.share_times_allow === 1 && hasUsesLeft(shareUses);
  if (canShare && isSharingOffered) return 'share';

  const isAdvertOffered = data.adv_times_allow === 1 && hasUsesLeft(advertUses);
  return isAdvertOffered ? 'advert' : null;
}

export const usesLeftText = ([used, limit]: UsageCount = [0, 0]): string =>
  limit === 0 ? '不限次数' : `今日还剩<color=#5beeb2>${limit - used}</c>次`;
