import { currencyOfItem, displayedAmount, SECOND_CURRENCY } from '../config/currencies.ts';

/** Each unit is this many times as large as the previous one. */
const UNIT_STEP = 10_000;
const UNITS = ['', '万', '亿', '万亿', '万兆'];
const PLAIN_UNITS = ['', '万', '亿', '万亿', '兆'];
/** Names of the units. Some units have two names; the second is used for 10,000 or more of them: 9999万亿, but 50000兆. */
const PAIRED_UNITS = [[''], ['万'], ['亿'], ['万亿', '兆'], ['万兆', '京']];
const LARGEST_UNIT = UNITS.length - 1;

/** Value of `unitStyle` for amounts that are always in the largest unit: 2.34亿 instead of 23457万. */
export const LARGEST_UNIT_STYLE = 2;

export const numStr = '零一二三四五六七八九十';

/**
 * Formats amounts for the labels of coins, diamonds and scores. If `kind` is 2, the amount is in the second currency.
 * `unitStyle` chooses `numberFormat3` (1) or `numberFormat` (any other value).
 */
export function format(value: number | string | null | undefined, decimals = 2, kind = 1, unitStyle = 1): string {
  return formatAmount(amountOfKind(value, kind), decimals, unitStyle);
}

function formatAmount(amount: number, decimals: number, unitStyle: number): string {
  // Amounts with more digits before the point get fewer decimals: 23.45万, 234.5万, 2345万.
  if (amount >= 1e6 && amount < 1e7) return formatInUnits(amount, 1, unitStyle);
  if (amount >= 1e7 && amount < 1e8) return formatInUnits(amount, 0, unitStyle);
  return formatInUnits(amount, decimals, unitStyle);
}

/** Like `format`, but all amounts have the same number of decimals. */
export function format_new(value: number | string | null | undefined, decimals = 2, kind = 1, unitStyle = 1): string {
  return formatInUnits(amountOfKind(value, kind), decimals, unitStyle);
}

/** Formats the number of items that a player has or gets. Currencies are items, too. */
export function formatItemNum(itemId: number, count: number | string, decimals = 2, unitStyle = 1): string {
  const amount = displayedAmount(Number(count) || 0, currencyOfItem(Number(itemId)));
  return formatAmount(amount, decimals, unitStyle);
}

/** Formats a number in its largest unit, truncated to `decimals`: 234567 becomes 23.45万. */
export function numberFormat(value: number, decimals = 2): string {
  if (value < UNIT_STEP) return String(value);

  const unitIndex = unitIndexOf(value);
  const countOfUnits = value / UNIT_STEP ** unitIndex;
  return truncate(countOfUnits, decimals) + UNITS[unitIndex]!;
}

/**
 * Splits an amount into a number and its unit: 234567 becomes 23.46 and 万. The number is rounded to `decimals`, or cut
 * to four digits if these are -1.
 */
export function numberFormat2(value: number, decimals = 2): { num: number | string; unit: string } {
  const limitToFour = decimals === -1;
  if (value < UNIT_STEP) {
    const number = limitToFour ? cutZero(String(value), true) : value;
    return { num: number, unit: '' };
  }

  const unitIndex = unitIndexOf(value);
  const countOfUnits = value / UNIT_STEP ** unitIndex;
  const text = countOfUnits.toFixed(limitToFour ? 4 : decimals);
  return { num: cutZero(text, limitToFour), unit: PLAIN_UNITS[unitIndex]! };
}

/** Like `numberFormat`, but with a smaller unit for fewer than ten units: 23457万, not 2.34亿. */
export function numberFormat3(value: number, decimals = 2): string {
  const shortened = shorten(value, decimals);
  return shortened.value + shortened.unit;
}

/** Like `numberFormat3`. If `asRecord` isn't 0, returns the number and its unit separately. */
export function numberFormat4(value: number, decimals?: number, asRecord?: 0): string;
export function numberFormat4(value: number, decimals: number, asRecord: number): { value: number; unit: string };
export function numberFormat4(value: number, decimals = 2, asRecord = 0) {
  return asRecord ? shorten(value, decimals) : numberFormat3(value, decimals);
}

/** Removes zeros at the end of a decimal text and, with `limitToFour`, digits after the fourth. */
export function cutZero<T>(text: T, limitToFour = false): T {
  if (typeof text !== 'string') return text;

  const point = text.indexOf('.');
  const hasPoint = point >= 0;
  const wholeDigits = hasPoint ? point : text.length;
  if (limitToFour && wholeDigits >= 4) return text.slice(0, 4) as T;
  if (!hasPoint) return text;

  const shortened = withoutZeros(text);
  // Four digits and the point.
  const maxLength = 5;
  if (limitToFour && shortened.length > maxLength) return withoutZeros(shortened.slice(0, maxLength)) as T;
  return shortened as T;
}

/** Rounds a number to one digit more than `decimals`, and then cuts this digit off: 57.499 becomes 57.49. */
export function toDecimal(x: number, decimals = 2): number {
  const text = x.toFixed(decimals + 1);
  return Number(text.slice(0, -1));
}

/** Converts a ratio to a percentage of at most four characters, without the percent sign. */
export function setPrent(ratio: number): string {
  const roundedRatio = Number(ratio.toFixed(5));
  // Round again, because 100 × 0.29 is slightly below 29 and would be cut to 28.9.
  const percent = Number((100 * roundedRatio).toFixed(3));

  const firstCharacters = String(Math.abs(percent)).slice(0, 4);
  return firstCharacters.replace(/\.$/, '');
}

/** Returns the Chinese character for a number from 0 to 10; empty for any other number. */
export function numToStr(n: number | string): string {
  return numStr[Number(n)] ?? '';
}

/** Returns the name of a prize, from the smallest (1) to the largest (4). */
export function getBigRewardText(kind: number): string {
  return ['鸿福小奖', '鸿福中奖', '鸿福大奖', '鸿福巨奖'][kind - 1] ?? '';
}

/** Returns an amount as players see it. Missing and invalid values count as 0. */
function amountOfKind(value: number | string | null | undefined, kind: number): number {
  const amount = Number(value) || 0;
  return kind === 2 ? displayedAmount(amount, SECOND_CURRENCY) : amount;
}

function formatInUnits(amount: number, decimals: number, unitStyle: number): string {
  return unitStyle === 1 ? numberFormat3(amount, decimals) : numberFormat(amount, decimals);
}

/** Splits an amount into a number and the name of its unit. */
function shorten(value: number, decimals: number): { value: number; unit: string } {
  if (value < 10 * UNIT_STEP) return { value, unit: '' };

  const unitIndex = unitIndexOf(value);
  const countOfUnits = value / UNIT_STEP ** unitIndex;
  if (countOfUnits < 10) {
    // So few units are written in the next smaller one: 23457万, not 2.34亿.
    const smallerUnitNames = PAIRED_UNITS[unitIndex - 1]!;
    return { value: Math.round(countOfUnits * UNIT_STEP), unit: smallerUnitNames.at(-1)! };
  }

  const unitNames = PAIRED_UNITS[unitIndex]!;
  const unit = countOfUnits < UNIT_STEP ? unitNames[0]! : unitNames.at(-1)!;
  return { value: truncate(countOfUnits, decimals), unit };
}

/**
 * Returns the position of the largest unit that isn't larger than the value. Rounding errors aren't corrected here,
 * because players are used to the result: 10^12 still counts as 亿.
 */
function unitIndexOf(value: number): number {
  const unitIndex = Math.floor(Math.log(value) / Math.log(UNIT_STEP));
  return Math.min(unitIndex, LARGEST_UNIT);
}

/** Cuts off the digits after the given number of decimals; -1 stands for four decimals. */
function truncate(value: number, decimals: number): number {
  const factor = 10 ** (decimals === -1 ? 4 : decimals);
  // Rounds first, because 100 × 10.12 is slightly below 1012.
  return Math.floor(Number((value * factor).toFixed(6))) / factor;
}

/** Removes the zeros at the end of a number with a point, and the point if no digit follows it. */
function withoutZeros(text: string): string {
  return text.replace(/\.?0*$/, '');
}
