import { isPillar, suitOf } from '../../table/board/Board.ts';
import { countsOf } from '../../table/rules/blocks.ts';

/** Returns the wins that a hand already has when it is dealt, and the tiles that prove them. */
export function firstWins(values: readonly number[]): { names: string[]; shown: number[] } {
  const counts = countsOf(values);
  const repeatedValues = (count: number) => [...new Set(values)].filter((value) => counts[value]! >= count);

  const names: string[] = [];
  const provingValues = new Set<number>();
  const addWin = (name: string, proof: readonly number[]) => {
    names.push(name);
    for (const value of proof) provingValues.add(value);
  };

  // Four equal tiles.
  const quads = repeatedValues(4);
  if (quads.length) addWin('大四喜', quads);

  // Two triplets.
  const triplets = repeatedValues(3);
  if (triplets.length > 1) addWin('六六顺', triplets);

  // No 2, 5 or 8. Only the whole hand proves this.
  const hasPillar = values.some(isPillar);
  if (!hasPillar) addWin('板板胡', values);

  // At least one suit is missing.
  const suitCount = new Set(values.map(suitOf)).size;
  if (suitCount < 3) addWin('缺一色', values);

  return { names, shown: values.filter((value) => provingValues.has(value)) };
}
