import type { RuleEntry, TileRow } from './ruleFile.ts';

/** A tile of an example hand, or null for an empty slot. */
export type Slot = { value: number; flag: number } | null;

interface ExampleHand {
  melds: Slot[];
  /** The concealed tiles, right-aligned in 13 slots, followed by the winning tile. */
  hand: Slot[];
  /** Horizontal position at which the hand starts. */
  x: number;
}

const CONCEALED_COUNT = 13;
/** Number of tiles in a complete hand, where every meld counts as three. */
const COMPLETE_COUNT = 14;
/** Distance between the centers of two tiles of the hand. */
export const TILE_PITCH = 48;
const START_X = -374;

/** Returns a tile as the rules describe it, or null if there is none. */
export function createSlot(value: unknown, flag: unknown): Slot {
  const tileValue = Number(value);
  return tileValue > 0 ? { value: tileValue, flag: Number(flag) || 0 } : null;
}

/** Returns the tiles of an example hand, arranged in the slots of its two rows: its melds, and all other tiles. */
export function exampleHand(entry: RuleEntry): ExampleHand {
  const { cpqArr: melds = [], handarr, handFlag, lpaiVal: winningValue, lpaiFlag: winningFlag } = entry;
  const values = splitList(handarr);
  const flags = splitList(handFlag);
  const concealedTiles = values.slice(0, CONCEALED_COUNT).map((value, index) => createSlot(value, flags[index]));
  const winningTile = createSlot(winningValue, winningFlag);

  // The empty slots come first, so that the other tiles are next to the winning one.
  const emptySlots = Array<Slot>(CONCEALED_COUNT - concealedTiles.length).fill(null);

  return {
    melds: melds.flatMap(({ cpg_paiArr: meldTiles = [] }) => meldSlots(meldTiles)),
    hand: [...emptySlots, ...concealedTiles, winningTile],
    x: rowStart(concealedTiles.length + 1, melds.length),
  };
}

/** Returns the tiles of a meld. Every meld takes up as much space as a kong. */
function meldSlots(meldTiles: TileRow): Slot[] {
  const slots = meldTiles.map(({ paiVal, paiFlag }) => createSlot(paiVal, paiFlag));
  return slots.length === 3 ? [...slots, null] : slots;
}

/** Returns where the row of the hand starts. An incomplete hand moves closer to its melds. */
export function rowStart(tileCount: number, meldCount: number): number {
  const meldedCount = 3 * meldCount;
  if (tileCount + meldedCount >= COMPLETE_COUNT) return START_X;
  const emptyWidth = (COMPLETE_COUNT - tileCount) * TILE_PITCH;
  const meldsWidth = meldedCount * (TILE_PITCH + 3);
  return START_X - emptyWidth + meldsWidth;
}

const splitList = (text: unknown) => (text ? `${text}`.split(',') : []);
