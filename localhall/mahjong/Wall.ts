import { shuffleArray } from '../../src/core/tools/random.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import type { Choice, Hand } from './Hand.ts';

/** The tiles to draw. The other fields arrange the hand, for example for a new player or a test. */
export interface Wall {
  tiles: number[];
  /** The tiles that each seat draws next. Those for `TABLE` are turned up for everybody. */
  draws?: Record<number, number[] | undefined>;
  banker?: Seat;
  /** How bots play in this hand, if not as well as they can. */
  chooseBotMove?(hand: Hand, seat: Seat): Choice;
}

export const TABLE: Seat = -1;

/**
 * Takes the next tile for a seat: the one in `draws` if there is any, otherwise the last tile that isn't reserved for
 * another seat.
 */
export function takeTile({ tiles, draws }: Wall, seat: Seat): number {
  const presetTile = draws?.[seat]?.shift();
  const index = presetTile ? tiles.indexOf(presetTile) : lastFreeIndex(tiles, draws);
  const [tile] = tiles.splice(index, 1);
  return tile!;
}

/** A tile is free if the wall contains more tiles of its value than are reserved in `draws`. */
function lastFreeIndex(tiles: readonly number[], draws: Wall['draws']): number {
  const reservedTiles = Object.values(draws ?? {}).flatMap((values) => values ?? []);
  if (!reservedTiles.length) return tiles.length - 1;
  return tiles.findLastIndex((value) => countIn(reservedTiles, value) < countIn(tiles, value));
}

const countIn = (values: readonly number[], value: number) => values.filter((other) => other === value).length;

/** Four of each value, or `copies`, in random order. `below(end)` returns a random number from 0 to `end - 1`. */
export const shuffled = (values: readonly number[], below?: (end: number) => number, copies = 4): number[] =>
  shuffleArray(
    values.flatMap((value) => Array<number>(copies).fill(value)),
    below,
  );
