import { shuffleArray } from '../../src/core/tools/random.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import type { Choice, Hand } from './Hand.ts';

/** Tiles to draw; a first hand or a test may say what a seat draws next. */
export interface Wall {
  tiles: number[];
  /** By seat; what `TABLE` draws is turned up for all. */
  draws?: Record<number, number[] | undefined>;
  banker?: Seat;
  /** How computers move in it, where not with all their sense. */
  move?(hand: Hand, seat: Seat): Choice;
}

export const TABLE: Seat = -1;

/** The next tile for a seat: what it is to draw, else the last one that nobody else is promised. */
export function takeTile({ tiles, draws }: Wall, seat: Seat): number {
  const wanted = draws?.[seat]?.shift();
  const promised = Object.values(draws ?? {}).flatMap((values) => values ?? []);
  const isFree = (value: number) => !promised.length || timesIn(promised, value) < timesIn(tiles, value);
  return tiles.splice(wanted ? tiles.indexOf(wanted) : tiles.findLastIndex(isFree), 1)[0]!;
}

const timesIn = (values: readonly number[], value: number) => values.filter((other) => other === value).length;

/** Four of each value, or more, in an order by chance; `below` gives numbers from 0 on. */
export const shuffled = (values: readonly number[], below?: (end: number) => number, copies = 4): number[] =>
  shuffleArray(
    values.flatMap((value) => Array<number>(copies).fill(value)),
    below,
  );
