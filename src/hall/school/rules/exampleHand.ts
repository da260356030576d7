import type { RuleEntry } from './ruleFile.ts';

/** An empty slot is null. */
export type Slot = { value: number; flag: number } | null;

export interface ExampleHand {
  melds: Slot[];
  /** The concealed tiles right-aligned in 13 slots, then the winning tile. */
  hand: Slot[];
  /** Where the row of the hand begins. */
  x: number;
}

const CONCEALED = 13;
export const PITCH = 48;
const START = -374;

const slot = (value: unknown, flag: unknown): Slot =>
  Number(value) > 0 ? { value: Number(value), flag: Number(flag) || 0 } : null;

/** Where the tiles of an example stand. */
export function exampleHand({ cpqArr = [], handarr, handFlag, lpaiVal, lpaiFlag }: RuleEntry): ExampleHand {
  const values = listOf(handarr);
  const flags = listOf(handFlag);
  const free = Math.max(0, CONCEALED - values.length);
  const concealed = values.slice(0, CONCEALED).map((value, i) => slot(value, flags[i]));
  return {
    melds: cpqArr.flatMap(({ cpg_paiArr = [] }) => {
      const tiles = cpg_paiArr.map(({ paiVal, paiFlag }) => slot(paiVal, paiFlag));
      // Every meld is as wide as a kong.
      return tiles.length === 3 ? [...tiles, null] : tiles;
    }),
    hand: [...Array<Slot>(free).fill(null), ...concealed, slot(lpaiVal, lpaiFlag)],
    x: rowStart(concealed.length + 1, cpqArr.length),
  };
}

/** A short hand moves up to its melds. */
export function rowStart(tiles: number, melds: number): number {
  if (tiles + 3 * melds >= 14) return START;
  return START - (14 - tiles) * PITCH + 3 * melds * (PITCH + 3);
}

const listOf = (text: unknown) => (text ? `${text}`.split(',') : []);
