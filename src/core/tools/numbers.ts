import { session } from './session.ts';

const UNIT_STEP = 10_000;
const UNITS = ['', '万', '亿', '万亿', '万兆'];
const PLAIN_UNITS = ['', '万', '亿', '万亿', '兆'];
/** Names of the units. Some units have two names; the second is used for 10,000 or more of them: 9999万亿, but 50000兆. */
const PAIRED_UNITS = [[''], ['万'], ['亿'], ['万亿', '兆'], ['万兆', '京']];

export const numStr = '零一二三四五六七八九十';

/**
 * Formats amounts for the labels of coins, diamonds and scores. If `kind` is 2, the amount is in the second currency.
 */
export function format(value: number | string | null | undefined, decimals = 2, kind = 1, unitStyle = 1): string {
  const amount = displayedAmount(value, kind);
  if (amount >= 1e6 && amount < 1e7) return formatInUnits(amount, 1, unitStyle);
  return formatInUnits(amount, amount >= 1e7 && amount < 1e8 ? 0 : decimals, unitStyle);
}

export function format_new(value: number | string | null | undefined, decimals = 2, kind = 1, unitStyle = 1): string {
  return formatInUnits(displayedAmount(value, kind), decimals, unitStyle);
}

export function formatItemNum(itemId: number, count: number | string, decimals = 2, unitStyle = 1): string {
  return format(count, decimals, Number(itemId) === session.secondCurrencyItem() ? 2 : 1, unitStyle);
}

export function numberFormat(value: number, decimals = 2): string {
  if (value < UNIT_STEP) return String(value);
  const unitIndex = unitIndexOf(value);
  return truncate(value / UNIT_STEP ** unitIndex, decimals) + UNITS[unitIndex]!;
}

/**
 * Splits an amount into a number and its unit: 234567 becomes 23.46 and 万. The number is rounded to `decimals`, or cut
 * to four digits if these are -1.
 */
export function numberFormat2(value: number, decimals = 2): { num: number | string; unit: string } {
  const limitToFour = decimals === -1;
  if (value < UNIT_STEP) return { num: limitToFour ? cutZero(String(value), true) : value, unit: '' };
  const unitIndex = unitIndexOf(value);
  const text = (value / UNIT_STEP ** unitIndex).toFixed(limitToFour ? 4 : decimals);
  return { num: cutZero(text, limitToFour), unit: PLAIN_UNITS[unitIndex]! };
}

export function numberFormat3(value: number, decimals = 2): string {
  const shortened = shorten(value, decimals);
  return shortened.value + shortened.unit;
}

export function numberFormat4(value: number, decimals?: number, asRecord?: 0): string;
export function numberFormat4(value: number, decimals: number, asRecord: number): { value: number; unit: string };
export function numberFormat4(value: number, decimals = 2, asRecord = 0) {
  return asRecord ? shorten(value, decimals) : numberFormat3(value, decimals);
}

/** Removes zeros at the end of a decimal text and, with `limitToFour`, digits after the fourth. */
export function cutZero<T>(text: T, limitToFour = false): T {
  if (typeof text !== 'string') return text;
  const point = text.indexOf('.');
  if (limitToFour && (point < 0 ? text.length : point) >= 4) return text.slice(0, 4) as T;
  if (point < 0) return text;
  const shortened = withoutZeros(text);
  return (limitToFour && shortened.length > 5 ? withoutZeros(shortened.slice(0, 5)) : shortened) as T;
}

export function toDecimal(x: number, decimals = 2): number {
  return Number(x.toFixed(decimals + 1).slice(0, -1));
}

/** Converts a ratio to a percentage of at most four characters, without the percent sign. */
export function setPrent(ratio: number): string {
  // 100 × 0.29 is slightly below 29 and would be cut to 28.9.
  const percent = Math.abs(Number((100 * Number(ratio.toFixed(5))).toFixed(3)));
  return String(percent).slice(0, 4).replace(/\.$/, '');
}

export function numToStr(n: number | string): string {
  return numStr[Number(n)] ?? '';
}

export function getBigRewardText(kind: number): string {
  return ['鸿福小奖', '鸿福中奖', '鸿福大奖', '鸿福巨奖'][kind - 1] ?? '';
}

function displayedAmount(value: number | string | null | undefined, kind: number): number {
  return (Number(value) || 0) * (kind === 2 ? session.secondCurrencyRatio() : 1);
}

function formatInUnits(amount: number, decimals: number, unitStyle: number): string {
  return unitStyle === 1 ? numberFormat3(amount, decimals) : numberFormat(amount, decimals);
}

/** Amounts of less than ten units are written in the next smaller unit: 23457万, not 2.34亿. */
function shorten(value: number, decimals: number): { value: number; unit: string } {
  if (value < 10 * UNIT_STEP) return { value, unit: '' };
  const unitIndex = unitIndexOf(value);
  const scaled = value / UNIT_STEP ** unitIndex;
  if (scaled < 10) return { value: Math.round(scaled * UNIT_STEP), unit: PAIRED_UNITS[unitIndex - 1]!.at(-1)! };
  const units = PAIRED_UNITS[unitIndex]!;
  return { value: truncate(scaled, decimals), unit: scaled < UNIT_STEP ? units[0]! : units.at(-1)! };
}

/** Rounding errors aren't corrected here, because players are used to the result: 10^12 still counts as 亿. */
function unitIndexOf(value: number): number {
  return Math.min(Math.floor(Math.log(value) / Math.log(UNIT_STEP)), 4);
}

function truncate(value: number, decimals: number): number {
  const factor = 10 ** (decimals === -1 ? 4 : decimals);
  // Rounds first, because 100 × 10.12 is slightly below 1012.
  return Math.floor(Number((value * factor).toFixed(6))) / factor;
}

function withoutZeros(text: string): string {
  return text.replace(/\.?0*$/, '');
}
