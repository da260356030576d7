import { suitOf } from '../../table/board/Board.ts';
import { countsOf } from '../../table/rules/blocks.ts';

/** 2, 5 and 8. */
export const isPillar = (value: number): boolean => ((value - 10) % 11) % 3 === 1;

/** With what a dealt hand has won before anybody discards, and the tiles that show it. */
export function firstWins(values: readonly number[]): { names: string[]; shown: number[] } {
  const counts = countsOf(values);
  const alike = (count: number) => [...new Set(values)].filter((value) => counts[value]! >= count);
  const wins: [string, readonly number[]][] = [
    ['大四喜', alike(4)],
    ['六六顺', alike(3).length > 1 ? alike(3) : []],
    ['板板胡', values.some(isPillar) ? [] : values],
    ['缺一色', new Set(values.map(suitOf)).size < 3 ? values : []],
  ];
  const won = wins.filter(([, tiles]) => tiles.length);
  const shown = new Set(won.flatMap(([, tiles]) => tiles));
  return { names: won.map(([name]) => name), shown: values.filter((value) => shown.has(value)) };
}
