import { currencyOfItem, currencyOfType, displayedAmount } from '../../../../core/config/currencies.ts';
import { D } from '../../../../core/config/D.ts';
import { format, numberFormat, numberFormat2 } from '../../../../core/tools/numbers.ts';
import { me } from '../../../../services/player/me.ts';
import { vipNumber } from '../../../../services/player/vipNumber.ts';
import type { GoodsRow } from '../../../../ui/shop/goods.ts';
import type { BackGold } from './uiActBackGold.ts';

/** Goods that contain an amount of coins or crystals. */
type AmountGoods = Pick<GoodsRow, 'goods_nums' | 'goods_reward'>;

/** Formats the amount of an offer. `currency` is the currency's `ruletype`. */
export const amountText = (amount: number, currency: number): string =>
  format(Math.round(displayedAmount(amount, currencyOfType(currency))));

/**
 * Returns how many coins or crystals players get for the goods, as they see it. `percent` says how much that is of the
 * usual amount: 100 without a bonus.
 */
export function amountInGoods({ goods_nums, goods_reward }: AmountGoods, percent: number): number {
  const usualAmount = displayedAmount(goods_nums, currencyOfItem(goods_reward));
  return Math.round((usualAmount * percent) / 100);
}

/** Returns how many coins or crystals players get for the goods, with the bonus of their VIP level after the purchase. */
export function goodsAmountText(goods: AmountGoods, vipData: VipData): string {
  const { num, unit } = numberFormat2(amountInGoods(goods, payoutPercent(vipData)));
  return `${num}${unit}`;
}

/** Returns the part of the player's loss that is given back, as text. Amounts below a million aren't abbreviated. */
export function refundText({ currency, gold_num: lostAmount, multiple: thousandths }: BackGold): string {
  const refund = Math.floor(displayedAmount(lostAmount * thousandths, currencyOfType(currency)) / 1000);
  return refund < 1_000_000 ? String(refund) : numberFormat(refund);
}

/**
 * Returns a text with the bonus of the player's VIP level. If there is none, the text says how much the player has to
 * pay to reach the next level with a bonus. It is empty if there is no such level. `power` is the kind of bonus, a value
 * of `VipPower`.
 */
export function bonusText(vipAdd: number, power: number, unit: string): string {
  if (vipAdd) return `已加送${vipAdd}%${unit}`;

  const { vip_level, vip_exp } = me();
  const nextLevelWithBonus = D.vipGrow[vip_level]?.ActivityAdd ?? 0;
  const nextLevel = D.vipGrow[nextLevelWithBonus];
  if (nextLevelWithBonus <= vip_level || !nextLevel) return '';

  // VIP experience is the money that the player has paid, in cents.
  const missingYuan = (nextLevel.vipValue - vip_exp) / 100;
  const nextBonus = nextLevel.vipPower?.[power] ?? 0;
  return `再充${missingYuan}元加送${nextBonus}%${unit}`;
}

interface VipData {
  /** The player's VIP level after the purchase. A negative number means that the offer has no VIP bonus. */
  vip_tolevel?: number;
  /** The bonus that the VIP level after the purchase adds to the offer, in percent. */
  vip_times?: number;
}

/** Returns the player's VIP level after the purchase. A negative number means that the offer has no VIP bonus. */
export function targetVipLevel({ vip_tolevel, vip_times }: VipData): number {
  // If there is a bonus, a missing level means 0, the lowest one, because the server may leave out zeros.
  const defaultLevel = vip_times ? 0 : -1;
  return vip_tolevel ?? defaultLevel;
}

/** Returns how much the player gets, in percent of the usual amount. */
export function payoutPercent(data: VipData): number {
  const hasBonus = targetVipLevel(data) >= 0;
  return hasBonus ? 100 + (data.vip_times ?? 0) : 100;
}

export function vipUpgradeText(data: VipData): string {
  const level = targetVipLevel(data);
  if (level < 0) return '';
  const upgradeText = level > me().vip_level ? `，购买后将升至贵族${vipNumber(level)}` : '';
  return `贵族加成x${payoutPercent(data)}%${upgradeText}`;
}

/** The `status` of an offer after a loss. All values except `NONE` mean that something is offered now. */
export const OfferStatus = { NONE: 2 } as const;

export interface ComeBack extends VipData {
  /** Whether something is offered now: a value of `OfferStatus`. */
  status?: number;
  currency: number;
  /** The amount of the offer, without the factor and the bonus. */
  gold_num: number;
  /** The factor by which the amount is multiplied. */
  double_num?: number;
  /** The VIP bonus as a part of the amount, such as 0.1. */
  vip_add?: number;
  /** 1 if the player can get the offered coins by watching an advertisement. */
  adv_times_allow?: number;
  /**
   * The ids of the goods that contain the offered coins: first those that cost diamonds, then those that cost money.
   */
  goods_id?: number[];
  goods_time: number;
}

/** Returns the total amount of the offer, and lines that explain how it is made up. */
export function comeBackText(data: ComeBack): { sum: string; lines: string[] } {
  const { currency, gold_num: baseAmount, double_num: factor = 1, vip_add: vipBonus = 0 } = data;
  const vipAmount = baseAmount * vipBonus;
  const totalAmount = baseAmount * factor + vipAmount;

  const lines = [`返还${amountText(baseAmount, currency)}${currencyOfType(currency).name}`];
  if (factor > 1) lines.push(`额外加赠${Math.round(100 * (factor - 1))}%`);
  if (vipBonus > 0) lines.push(`贵族再加${amountText(vipAmount, currency)}`);
  return { sum: amountText(totalAmount, currency), lines };
}

export interface WinningTile {
  /** How many tiles of this kind may still be drawn. */
  leavenum: number;
  /** The factor by which the stake is multiplied when the player wins with this tile. */
  paiBeiShu?: number;
}

/** Returns a text with the number of tiles that complete a ready hand, and the coins that they may win in total. */
export function winEstimateText(tiles: readonly WinningTile[], stake: number): string {
  let count = 0;
  let winnings = 0;
  for (const { leavenum: tilesLeft, paiBeiShu: multiplier = 0 } of tiles) {
    count += tilesLeft;
    winnings += tilesLeft * multiplier * stake;
  }
  if (count <= 0 || winnings <= 0) return '';

  return `可胡<color=#FF9C5A>${count}</color>张，约赚<color=#FF9C5A>${format(winnings)}</color>`;
}
