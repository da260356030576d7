import type { Tile } from './Board.ts';

const SUITS: Record<string, number> = { 条: 10, 万: 21, 筒: 32 };
const HONOURS = '东南西北中发白';

/** Tiles as players write them: `tileValues('123万 55筒 中中 ??')`; "?" is a hidden one. */
export function tileValues(text: string): number[] {
  return text.split(' ').flatMap((group) => {
    const first = SUITS[group.at(-1)!];
    if (first) return [...group.slice(0, -1)].map((digit) => first + Number(digit) - 1);
    return [...group].map((letter) => HONOURS.indexOf(letter) + 1);
  });
}

export const tiles = (text: string): Tile[] => tileValues(text).map((value) => ({ value, flag: 0 }));

/** The other way round, for messages and failed tests. */
export function tileName(value: number): string {
  if (!value) return '?';
  const suit = Object.entries(SUITS).find(([, first]) => value >= first && value < first + 9);
  return suit ? `${value - suit[1] + 1}${suit[0]}` : (HONOURS[value - 1] ?? `花${value}`);
}
