import type { Tile } from './Board.ts';

const SUITS: Record<string, number> = { 条: 10, 万: 21, 筒: 32 };
/**
 * All other tiles, one letter each, counted from the value of the first one: honours, flowers, treasures, animals,
 * gods.
 */
const LETTERS = { 1: '东南西北中发白', 46: '春夏秋冬梅兰竹菊元宝猴猪鼠兔马鸡牛蛇羊狗虎龙', 81: '福禄寿' };
const VALUES: Record<string, number | undefined> = Object.fromEntries(
  Object.entries(LETTERS).flatMap(([first, letters]) =>
    [...letters].map((letter, index) => [letter, Number(first) + index]),
  ),
);

/** Parses tiles as players write them: `tileValues('123万 55筒 中中 ??')`. "?" is a hidden tile. */
export function tileValues(text: string): number[] {
  return text.split(' ').flatMap((group) => {
    const first = SUITS[group.at(-1)!];
    if (first) return [...group.slice(0, -1)].map((digit) => first + Number(digit) - 1);
    return [...group].map((letter) => VALUES[letter] ?? 0);
  });
}

export const tiles = (text: string): Tile[] => tileValues(text).map((value) => ({ value, flag: 0 }));

/** The reverse of `tileValues` for a single tile, for voices, messages and failed tests. */
export function tileName(value: number): string {
  if (!value) return '?';
  const suit = Object.entries(SUITS).find(([, first]) => value >= first && value < first + 9);
  if (suit) return `${value - suit[1] + 1}${suit[0]}`;
  return Object.keys(VALUES).find((letter) => VALUES[letter] === value) ?? `花${value}`;
}
