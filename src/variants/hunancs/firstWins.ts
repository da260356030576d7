import { suitOf } from '../../table/board/Board.ts';
import { countsOf } from '../../table/rules/blocks.ts';

/** Whether a tile is a 2, 5 or 8. */
export const isPillar = (value: number): boolean => ((value - 10) % 11) % 3 === 1;

/** Returns the wins that a hand already has when it is dealt, and the tiles that prove them. */
export function firstWins(values: readonly number[]): { names: string[]; shown: number[] } {
  const counts = countsOf(values);
  const valuesRepeated = (count: number) => [...new Set(values)].filter((value) => counts[value]! >= count);
  const wins: [string, readonly number[]][] = [
    ['大四喜', valuesRepeated(4)],
    ['六六顺', valuesRepeated(3).length > 1 ? valuesRepeated(3) : []],
    ['板板胡', values.some(isPillar) ? [] : values],
    ['缺一色', new Set(values.map(suitOf)).size < 3 ? values : []],
  ];
  const applicableWins = wins.filter(([, tiles]) => tiles.length);
  const shown = new Set(applicableWins.flatMap(([, tiles]) => tiles));
  return { names: applicableWins.map(([name]) => name), shown: values.filter((value) => shown.has(value)) };
}
