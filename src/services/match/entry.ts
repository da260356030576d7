import { D } from '../../core/config/D.ts';
import { format } from '../../core/tools/numbers.ts';
import { type EntryCost, EntryCostType, type MatchRecord } from '../../core/wire/matchTypes.ts';
import { COINS, DIAMONDS, sourceOf } from '../player/items.ts';
import { countOf, me } from '../player/me.ts';
import { vipNumber } from '../player/vipNumber.ts';
import { getEnrollCost } from './enrolment.ts';
import { geFreeNum, getJoinDeductInfo, getSignUp, isFree } from './records.ts';

type Fee = EntryCost['cost'][number];

/** Values in `type` of `SignUp`: enrolling requires a VIP level, or an account level. */
const VIP_CONDITION = '1';
const ACCOUNT_CONDITION = '2';

/** Returns the text for a free entry to the tournament, or an empty string if there is a fee. */
export function freeText(record: MatchRecord): string {
  if (isFree(record) || record.is_free === 1) return '免费';
  const remaining = geFreeNum(record) ?? 0;
  return remaining > 0 ? `免费x${remaining}` : '';
}

/** Returns the item to show as the fee of the tournament, or null if there is no fee or its item is unknown. */
export function feeOf(record: MatchRecord): Fee | null {
  const cost = getJoinDeductInfo(record);
  if (!cost || freeText(record)) return null;

  // If the player can't afford any of the items, show the first one.
  const fee = getEnrollCost(cost)[0] ?? cost.cost[0];
  return fee && D.itemList[fee.prop_id] ? fee : null;
}

/**
 * Returns the conditions for enrolling that the player doesn't meet, one in each line, or only the first one if the
 * tournament says so. Returns an empty string if they meet all of them.
 */
export function signUpFault(record: MatchRecord): string {
  const { type = '0', vip, exp, sign_varied } = getSignUp(record) ?? {};
  const conditions = type.split(',');
  const { vip_level, account_level } = me();

  const faults: string[] = [];
  if (conditions.includes(VIP_CONDITION)) {
    const shownRange = vip && ([vipNumber(vip[0]), vipNumber(vip[1])] as const);
    faults.push(...levelFault('vip', vipNumber(vip_level), shownRange));
  }
  if (conditions.includes(ACCOUNT_CONDITION)) faults.push(...levelFault('账户', account_level, exp));

  const showsOnlyFirst = sign_varied === '1';
  return showsOnlyFirst ? (faults[0] ?? '') : faults.join('\n');
}

/** Returns the text about a level outside the required range, or an empty list if the level fits. */
function levelFault(
  name: string,
  level: number,
  range: readonly [lowest: number, highest: number] | undefined,
): string[] {
  if (!range) return [];

  const [lowest, highest] = range;
  const isOutside = level < lowest || level > highest;
  return isOutside ? [`报名条件:${name}等级${lowest}-${highest}`] : [];
}

interface Shortage {
  text: string;
  /** Whether the shop may sell what is missing. */
  isSold: boolean;
  /** The first missing item. */
  item?: number;
}

/** Describes what the player lacks to pay the fee of the tournament. Returns null if the player can pay. */
export function feeShortage(record: MatchRecord): Shortage | null {
  if (freeText(record)) return null;

  const { type, cost: items = [] } = getJoinDeductInfo(record) ?? {};
  const missingItems = items.filter(({ prop_id, num }) => num > countOf(prop_id));
  const [firstMissing] = missingItems;
  const item = firstMissing?.prop_id;

  if (type === EntryCostType.ALL_ITEMS) {
    return firstMissing ? { text: missingItemText(firstMissing), isSold: true, item } : null;
  }

  if (type === EntryCostType.ANY_ITEM) {
    const canPay = missingItems.length < items.length;
    return canPay ? null : { text: missingItems.map(missingItemText).join('\n'), isSold: true, item };
  }

  return { text: '', isSold: false };
}

/** Returns the text that names an item that the player lacks for the fee, and says how to get it. */
function missingItemText({ prop_id, num }: Fee): string {
  const item = D.itemList[prop_id];
  if (!item) return `<color=#3e5692>报名费用:${prop_id}</c>`;

  const isCurrency = prop_id === DIAMONDS || prop_id === COINS;
  const amount = isCurrency ? format(num) : '';
  const fee = `<color=#3e5692>报名费用:</c><color=#FF0000>${amount}${item.itemName}</c>`;

  const source = sourceOf(prop_id);
  return source ? `${fee}\n<color=#3e5692>获取途径:${source}</c>` : fee;
}
