import type { RuleEntry } from './ruleFile.ts';

/** A tile, or null for an empty slot. */
type Slot = { value: number; flag: number } | null;

interface ExampleHand {
  melds: Slot[];
  /** The concealed tiles, right-aligned in 13 slots, followed by the winning tile. */
  hand: Slot[];
  /** Horizontal position at which the row of the hand starts. */
  x: number;
}

const CONCEALED_COUNT = 13;
export const TILE_PITCH = 48;
const START_X = -374;

const slot = (value: unknown, flag: unknown): Slot =>
  Number(value) > 0 ? { value: Number(value), flag: Number(flag) || 0 } : null;

/** Returns the tiles of an example by position. */
export function exampleHand({ cpqArr = [], handarr, handFlag, lpaiVal, lpaiFlag }: RuleEntry): ExampleHand {
  const values = splitList(handarr);
  const flags = splitList(handFlag);
  const freeCount = Math.max(0, CONCEALED_COUNT - values.length);
  const concealed = values.slice(0, CONCEALED_COUNT).map((value, i) => slot(value, flags[i]));
  return {
    melds: cpqArr.flatMap(({ cpg_paiArr = [] }) => {
      const tiles = cpg_paiArr.map(({ paiVal, paiFlag }) => slot(paiVal, paiFlag));
      // Every meld takes up as much space as a kong.
      return tiles.length === 3 ? [...tiles, null] : tiles;
    }),
    hand: [...Array<Slot>(freeCount).fill(null), ...concealed, slot(lpaiVal, lpaiFlag)],
    x: rowStart(concealed.length + 1, cpqArr.length),
  };
}

/** Returns where the row of the hand starts. A short hand moves closer to its melds. */
export function rowStart(tiles: number, melds: number): number {
  if (tiles + 3 * melds >= 14) return START_X;
  return START_X - (14 - tiles) * TILE_PITCH + 3 * melds * (TILE_PITCH + 3);
}

const splitList = (text: unknown) => (text ? `${text}`.split(',') : []);
