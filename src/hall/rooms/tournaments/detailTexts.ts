import { D } from '../../../core/config/D.ts';
import { serverTime } from '../../../core/tools/serverTime.ts';
import { formatDateNew, fortmatSecond } from '../../../core/tools/times.ts';
import type { MatchRecord } from '../../../core/wire/matchTypes.ts';
import { feeOf, feeShortage, freeText, signUpFault } from '../../../services/match/entry.ts';
import { getMinPeople, isMatchRegularTime } from '../../../services/match/records.ts';
import { GetMatchStartTime, getTodayStartTimeStamp } from '../../../services/match/schedule.ts';
import { rewardOf } from '../../../services/player/items.ts';
import { amountOf } from '../../../services/player/rewards/rewards.ts';

const DAY_MS = 86_400_000;
const HOUR_MS = 3_600_000;

/**
 * Describes when the tournament begins. `start` is the time for which the player has enrolled, in milliseconds, or 0.
 * In the last hour before it, this is the time left.
 */
export function startText(record: MatchRecord, start: number): string {
  if (!isMatchRegularTime(record)) return `满${getMinPeople(record)}人开赛`;
  if (!start) return GetMatchStartTime(record);

  const remaining = start - serverTime.now();
  if (remaining <= 0) return '00:00';
  if (remaining <= HOUR_MS) return fortmatSecond(remaining / 1000);

  const isAfterToday = start > getTodayStartTimeStamp() + DAY_MS;
  return formatDateNew(isAfterToday ? 'MM.DD HH:mm' : 'HH:mm', start);
}

/** Heading that tells whether the tournament's `startText` is the time left or a time of day, as both look the same. */
export function startHeading(record: MatchRecord, start: number): string {
  if (!isMatchRegularTime(record) || !startText(record, start)) return '';
  return start && start - serverTime.now() <= HOUR_MS ? '离开赛还有' : '开赛时间';
}

const whiteText = (content: string) => `<color=#ffffff>${content}</color>`;
const highlighted = (value: number) => `<color=#5effd7> ${value} </color>`;

export function countText(record: MatchRecord, count: number): string {
  const enrolledText = `${whiteText('已报名')}${highlighted(count)}${whiteText('人')}`;
  if (isMatchRegularTime(record)) return enrolledText;
  const remaining = Math.max(0, getMinPeople(record) - count);
  return `${enrolledText}${whiteText('  还需')}${highlighted(remaining)}${whiteText('人即可开始')}`;
}

/** Describes what the player pays for enrolling; empty if they can't enrol. */
export function priceText(record: MatchRecord): string {
  const freeEntryText = freeText(record);
  if (freeEntryText) return freeEntryText;
  if (signUpFault(record) || feeShortage(record)) return '';
  const fee = feeOf(record);
  return fee ? `${D.itemList[fee.prop_id]!.itemName}x${fee.num}` : '免费';
}

/** Describes the first item of a tournament's reward. */
export function firstPrize(rewardId?: number): string {
  const [first] = rewardOf(rewardId);
  const item = first && D.itemList[first.prop_id];
  return item ? amountOf(first) + item.itemName : '';
}
