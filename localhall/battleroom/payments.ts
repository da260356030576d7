import { FanConfig, HU_TYPE_X8G as WAY } from '../../src/battleroom/rules/FanConfig.ts';
import type { Pay, Reason } from '../../src/battleroom/table/payments.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import type { Payment } from '../mahjong/BloodHand.ts';

/** Numbers of the reasons for payments, by the name that the hand gives them. All other names are wins. */
const REASONS: Record<string, number | undefined> = { 查花猪: 1, 查大叫: 2, 退税: 3, 下雨: 6, 刮风: 8, 呼叫转移: 9 };
const [DRAWN, DISCARDED] = [4, 5];
/**
 * Reasons up to this number are penalties that are paid when the wall is empty, for example for a hand that isn't
 * ready.
 */
const LAST_CHECK = 3;
export const PASSED_ON = REASONS.呼叫转移;

export const isWin = ({ code }: Payment): boolean => code === Opt_Enum_MJ.OPT_HU;

/**
 * Returns why a player is paid, in the format of the battle rooms. For a win, `payment.name` lists the hand's winning
 * patterns, separated by spaces.
 */
export function reasonOf(payment: Payment, ids: readonly number[]): Reason {
  const { name, times: multiple, to: receiver } = payment;
  const names = name.split(' ');
  const wayOfWinning = names.includes('自摸') ? DRAWN : DISCARDED;
  const ioType = REASONS[name] ?? wayOfWinning;
  if (!isWin(payment)) return { p_id: ids[receiver]!, ioType, multiple, cTypes: [] };

  // `ioType` already says whether the tile was drawn or discarded, and a plain hand has no pattern to name.
  const patterns = FanConfig.fanInfo.filter(
    (fan) => names.includes(fan.name) && fan.id !== WAY.Zi_mo && fan.name !== '平胡',
  );
  return { p_id: ids[receiver]!, ioType, multiple, cTypes: patterns.map(({ id }) => id) };
}

/** Returns the number of the penalty to announce for the players who pay it; 0 for all other payments. */
export const finalCheckOf = ({ name }: Payment): number => {
  const reason = REASONS[name] ?? 0;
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
