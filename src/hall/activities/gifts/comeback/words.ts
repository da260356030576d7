import { D } from '../../../../core/config/D.ts';
import { globalData } from '../../../../core/state/GlobalData.ts';
import { format, numberFormat } from '../../../../core/tools/numbers.ts';
import { me } from '../../../../services/player/me.ts';
import { vipNumber } from '../../../../services/player/vipNumber.ts';

/** A sum of an offer: `currency` 0 is coins, 1 the second one, of which players see a multiple. */
export const sumText = (amount: number, currency: number): string =>
  format(Math.round(amount), 2, currency === 1 ? 2 : 1);
export const unitOf = (currency: number): string => (currency === 1 ? '穗贝' : '金币');

/** What the VIP level adds, or what the next one that adds something would; empty at the top. */
export function bonusText(vipAdd: number, power: number, unit: string): string {
  if (vipAdd) return `已加送${vipAdd}%${unit}`;
  const { vip_level, vip_exp } = me();
  const next = D.vipGrow[vip_level]?.ActivityAdd ?? 0;
  const row = D.vipGrow[next];
  if (next <= vip_level || !row) return '';
  return `再充${(row.vipValue - vip_exp) / 100}元加送${row.vipPower?.[power] ?? 0}%${unit}`;
}

interface VipData {
  /** The level that the purchase brings; none below 0. */
  vip_tolevel?: number;
  /** What it adds, in percent. */
  vip_times?: number;
}

/** The lowest level is 0, which may be left out. */
export const levelOf = ({ vip_tolevel, vip_times }: VipData) => vip_tolevel ?? (vip_times ? 0 : -1);

/** How many percent of the usual the player gets. */
export const percentOf = (data: VipData): number => 100 + (levelOf(data) >= 0 ? (data.vip_times ?? 0) : 0);

export function riseText(data: VipData): string {
  const level = levelOf(data);
  if (level < 0) return '';
  const rise = level > me().vip_level ? `，购买后将升至贵族${vipNumber(level)}` : '';
  return `贵族加成x${percentOf(data)}%${rise}`;
}

export interface ComeBack extends VipData {
  /** 2: there is no offer. */
  status?: number;
  currency: number;
  gold_num: number;
  double_num?: number;
  vip_add?: number;
  adv_times_allow?: number;
  /** Paid with diamonds, and with money. */
  goods_id?: number[];
  goods_time: number;
}

/** The sum to come back with, and what it is made of. */
export function comeBackText(data: ComeBack): { sum: string; lines: string[] } {
  const { currency, gold_num, double_num = 1, vip_add = 0 } = data;
  const text = (amount: number) => sumText(amount, currency);
  const lines = [`返还${text(gold_num)}${unitOf(currency)}`];
  if (double_num > 1) lines.push(`额外加赠${Math.round(100 * (double_num - 1))}%`);
  if (vip_add > 0) lines.push(`贵族再加${text(gold_num * vip_add)}`);
  return { sum: text(gold_num * double_num + gold_num * vip_add), lines };
}

interface WaitedTile {
  leavenum: number;
  paiBeiShu?: number;
}

/** What a ready hand may still bring. */
export function hopeText(tiles: readonly WaitedTile[], stake: number): string {
  const count = tiles.reduce((sum, { leavenum }) => sum + leavenum, 0);
  const earned = tiles.reduce((sum, { leavenum, paiBeiShu = 0 }) => sum + leavenum * paiBeiShu * stake, 0);
  if (count <= 0 || earned <= 0) return '';
  return `可胡<color=#FF9C5A>${count}</color>张，约赚<color=#FF9C5A>${format(earned)}</color>`;
}

/** With a bonus of so many percent. */
export const raisedText = (amount: number, itemId: number, percent: number): string => {
  const seen = itemId === globalData.secondGoldID ? amount * globalData.ratio : amount;
  return numberFormat(Math.round((seen * (100 + percent)) / 100));
};
