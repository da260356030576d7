import { FanConfig } from '../../src/battleroom/rules/FanConfig.ts';
import type { Pay, Reason } from '../../src/battleroom/table/payments.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import type { Payment } from '../mahjong/BloodHand.ts';

/** Numbers of the reasons for all payments except wins, by the name that the hand gives them. */
const REASONS: Record<string, number | undefined> = { 查花猪: 1, 查大叫: 2, 退税: 3, 下雨: 6, 刮风: 8, 呼叫转移: 9 };
/** Numbers of the reasons for wins, with a tile that the winner has drawn or that another player has discarded. */
const [DRAWN, DISCARDED] = [4, 5];
/** Names that aren't sent as patterns of a win: the reason already says 自摸, and a plain hand has no pattern. */
const NOT_PATTERNS = ['自摸', '平胡'];
/**
 * Reasons up to this number are penalties that are paid when the wall is empty, for example for a hand that isn't
 * ready.
 */
const LAST_CHECK = 3;
export const PASSED_ON = REASONS.呼叫转移;

export const isWin = ({ code }: Payment): boolean => code === Opt_Enum_MJ.OPT_HU;

/** Returns why a player is paid, in the format of the battle rooms. */
export function reasonOf(payment: Payment, ids: readonly number[]): Reason {
  const { names, times: multiple, to: receiver } = payment;
  const p_id = ids[receiver]!;
  if (!isWin(payment)) return { p_id, ioType: REASONS[names[0]!]!, multiple, cTypes: [] };

  const ioType = names.includes('自摸') ? DRAWN : DISCARDED;
  const patterns = FanConfig.fanInfo.filter((fan) => names.includes(fan.name) && !NOT_PATTERNS.includes(fan.name));
  return { p_id, ioType, multiple, cTypes: patterns.map(({ id }) => id) };
}

/** Returns the number of the penalty to announce for the players who pay it; 0 for all other payments. */
export const finalCheckOf = ({ names }: Payment): number => {
  const reason = REASONS[names[0]!] ?? 0;
  return reason <= LAST_CHECK ? reason : 0;
};

/** Adds up several payments, with one entry for each player. If several items were used, the last one is named. */
export function mergePayments(pays: readonly Partial<Pay>[]): Partial<Pay>[] {
  // The other fields that the server sets are ids.
  const isAmount = (field: string) => field.endsWith('_gold') || field === 'gold_num' || field === 'extra_gold_double';

  const totals = new Map<number, Record<string, number>>();
  for (const pay of pays) {
    const total = totals.get(pay.p_id!) ?? {};
    totals.set(pay.p_id!, total);

    for (const [field, value] of Object.entries(pay)) {
      total[field] = isAmount(field) ? (total[field] ?? 0) + value : value;
    }
  }

  return [...totals.values()];
}
