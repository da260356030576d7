import { D } from '../../../../core/config/D.ts';
import { globalData } from '../../../../core/state/GlobalData.ts';
import { format, numberFormat } from '../../../../core/tools/numbers.ts';
import { me } from '../../../../services/player/me.ts';
import { vipNumber } from '../../../../services/player/vipNumber.ts';

/**
 * Formats the amount of an offer. `currency` 0 is coins, 1 is the second currency, which players see as a multiple of
 * the stored amount.
 */
export const amountText = (amount: number, currency: number): string =>
  format(Math.round(amount), 2, currency === 1 ? 2 : 1);
export const currencyName = (currency: number): string => (currency === 1 ? '穗贝' : '金币');

/**
 * Returns the bonus of the player's VIP level, or else that of the next level that has one; empty at the highest level.
 */
export function bonusText(vipAdd: number, power: number, unit: string): string {
  if (vipAdd) return `已加送${vipAdd}%${unit}`;
  const { vip_level, vip_exp } = me();
  const nextLevel = D.vipGrow[vip_level]?.ActivityAdd ?? 0;
  const nextRow = D.vipGrow[nextLevel];
  if (nextLevel <= vip_level || !nextRow) return '';
  return `再充${(nextRow.vipValue - vip_exp) / 100}元加送${nextRow.vipPower?.[power] ?? 0}%${unit}`;
}

interface VipData {
  /** The VIP level that the purchase leads to; below 0 there is none. */
  vip_tolevel?: number;
  /** The bonus of that level, in percent. */
  vip_times?: number;
}

/** Returns the VIP level, or -1 if there is none. The server may leave out the lowest level, 0. */
export const targetVipLevel = ({ vip_tolevel, vip_times }: VipData) => vip_tolevel ?? (vip_times ? 0 : -1);

/** Returns how much the player gets, in percent of the usual amount. */
export const payoutPercent = (data: VipData): number => 100 + (targetVipLevel(data) >= 0 ? (data.vip_times ?? 0) : 0);

export function vipUpgradeText(data: VipData): string {
  const level = targetVipLevel(data);
  if (level < 0) return '';
  const upgradeText = level > me().vip_level ? `，购买后将升至贵族${vipNumber(level)}` : '';
  return `贵族加成x${payoutPercent(data)}%${upgradeText}`;
}

export interface ComeBack extends VipData {
  /** 2 means that there is no offer. */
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

interface WinningTile {
  leavenum: number;
  paiBeiShu?: number;
}

/** Describes what a ready hand can still win. */
export function winEstimateText(tiles: readonly WinningTile[], stake: number): string {
  const count = tiles.reduce((sum, { leavenum }) => sum + leavenum, 0);
  const winnings = tiles.reduce((sum, { leavenum, paiBeiShu = 0 }) => sum + leavenum * paiBeiShu * stake, 0);
  if (count <= 0 || winnings <= 0) return '';
  return `可胡<color=#FF9C5A>${count}</color>张，约赚<color=#FF9C5A>${format(winnings)}</color>`;
}

/** Returns an amount as text, with a bonus of this many percent. */
export const amountWithBonus = (amount: number, itemId: number, percent: number): string => {
  const displayed = itemId === globalData.secondGoldID ? amount * globalData.ratio : amount;
  return numberFormat(Math.round((displayed * (100 + percent)) / 100));
};
