import { D } from '../../../../core/config/D.ts';
import { globalData } from '../../../../core/state/GlobalData.ts';
import { format, numberFormat } from '../../../../core/tools/numbers.ts';
import { me } from '../../../../services/player/me.ts';
import { vipNumber } from '../../../../services/player/vipNumber.ts';
import { Currency, currencyName } from '../../base/currency.ts';

/**
 * Formats the amount of an offer. `currency` is a value of `Currency`; players see a multiple of the stored amount of
 * crystals.
 */
export const amountText = (amount: number, currency: number): string =>
  format(Math.round(amount), 2, currency === Currency.CRYSTALS ? 2 : 1);

/**
 * Returns the bonus of the player's VIP level, or else that of the next level that has one; empty at the highest level.
 */
export function bonusText(vipAdd: number, power: number, unit: string): string {
  if (vipAdd) return `已加送${vipAdd}%${unit}`;
  const { vip_level, vip_exp } = me();
  const nextLevel = D.vipGrow[vip_level]?.ActivityAdd ?? 0;
  const nextRow = D.vipGrow[nextLevel];
  if (nextLevel <= vip_level || !nextRow) return '';
  const missingYuan = (nextRow.vipValue - vip_exp) / 100;
  const nextBonus = nextRow.vipPower?.[power] ?? 0;
  return `再充${missingYuan}元加送${nextBonus}%${unit}`;
}

interface VipData {
  /** The VIP level that the purchase leads to; below 0 there is none. */
  vip_tolevel?: number;
  /** The bonus of that level, in percent. */
  vip_times?: number;
}

/** Returns the VIP level that the purchase leads to, or -1 if there is none. */
export function targetVipLevel({ vip_tolevel, vip_times }: VipData): number {
  // The server may leave out the lowest level, 0.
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

/** `NONE` means that nothing is offered now. All other values stand for an offer. */
export const OfferStatus = { NONE: 2 } as const;

export interface ComeBack extends VipData {
  /** A value of `OfferStatus`. */
  status?: number;
  currency: number;
  gold_num: number;
  double_num?: number;
  vip_add?: number;
  adv_times_allow?: number;
  /** The goods that cost diamonds, then those that cost money. */
  goods_id?: number[];
  goods_time: number;
}

/** Returns the total amount of the offer, and lines that explain how it is made up. */
export function comeBackText(data: ComeBack): { sum: string; lines: string[] } {
  const { currency, gold_num, double_num = 1, vip_add = 0 } = data;
  const text = (amount: number) => amountText(amount, currency);
  const lines = [`返还${text(gold_num)}${currencyName(currency)}`];
  if (double_num > 1) lines.push(`额外加赠${Math.round(100 * (double_num - 1))}%`);
  if (vip_add > 0) lines.push(`贵族再加${text(gold_num * vip_add)}`);
  return { sum: text(gold_num * double_num + gold_num * vip_add), lines };
}

export interface WinningTile {
  /** How many of these tiles may still be drawn. */
  leavenum: number;
  /** The factor by which the stake is multiplied when the player wins with this tile. */
  paiBeiShu?: number;
}

/** Describes what a ready hand can still win. */
export function winEstimateText(tiles: readonly WinningTile[], stake: number): string {
  let count = 0;
  let winnings = 0;
  for (const { leavenum, paiBeiShu = 0 } of tiles) {
    count += leavenum;
    winnings += leavenum * paiBeiShu * stake;
  }
  if (count <= 0 || winnings <= 0) return '';
  return `可胡<color=#FF9C5A>${count}</color>张，约赚<color=#FF9C5A>${format(winnings)}</color>`;
}

/** Returns an amount as text, with a bonus of this many percent. */
export const amountWithBonus = (amount: number, itemId: number, percent: number): string => {
  const displayed = itemId === globalData.secondGoldID ? amount * globalData.ratio : amount;
  return numberFormat(Math.round((displayed * (100 + percent)) / 100));
};
