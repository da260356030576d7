import type { Seat } from '../protocol/seats.ts';

/** A tile keeps its record from the deal to the end of the hand, so that its picture can follow it everywhere. */
export interface Tile {
  /** 1 to 7 honours, 10 to 18 bamboo, 21 to 29 characters, 32 to 40 dots, 46 on flowers; 0 is hidden from us. */
  value: number;
  /** The server's mark: 1 wild, 2 turned up for it, 10 face down in a meld, others by game. */
  flag: number;
  /** Who put it into a meld. */
  owner?: Seat;
  /** Lies otherwise than its row: 'up' open in a hand, 'down' covered. */
  lies?: 'up' | 'down';
}

export interface Meld {
  /** The operation that made it. */
  code: number;
  tiles: Tile[];
}

export interface SeatTiles {
  hand: Tile[];
  /** Apart from the hand: what was drawn last or, where the player has to discard without a draw, one of the hand. */
  drawn: Tile[];
  discards: Tile[];
  melds: Meld[];
  /** The level at which the player has bound himself for the rest of the hand. */
  declared: number | null;
  /** The suit that the player has given up: 1 bamboo, 2 characters, 3 dots; 0 for none. */
  missing: number;
  /** Further rows, by name: `flowers` and what else was laid aside, `won`, and those of single games. */
  rows: Record<string, Tile[]>;
}

/** What may be claimed; it stays until the next draw, for a second winner. */
export interface Latest {
  seat: Seat;
  tiles: Tile[];
}

/**
 * What lies on the table, as the server last told it. Plain data: it copies, compares and prints. The picture is made
 * equal to it after every step, so nothing else remembers tiles.
 */
export interface Board {
  seats: SeatTiles[];
  /** Tiles left to draw; -1 before the deal. */
  wall: number;
  latest: Latest | null;
  /** Values that stand for any other, the one turned up for them first. */
  wild: number[];
}

export function emptySeat(): SeatTiles {
  return { hand: [], drawn: [], discards: [], melds: [], declared: null, missing: 0, rows: {} };
}

export function emptyBoard(seats = 4): Board {
  return { seats: Array.from({ length: seats }, emptySeat), wall: -1, latest: null, wild: [] };
}

/** Flag of a tile that lies face down. */
export const COVERED = 10;

/** Flag of a further winner's copy of the tile that others have won on, too. */
export const COPIED = 20;

/** Tiles with which a player has won and played on. */
export const wonBy = ({ rows }: SeatTiles): Tile[] => rows.won ?? [];

/** Whether the player has bound himself: he plays what he draws. */
export const hasDeclared = ({ declared }: SeatTiles): boolean => declared !== null;

/** All tiles that a player can still use. */
export const handOf = (seat: SeatTiles): Tile[] => [...seat.hand, ...seat.drawn];

/** Whether a hand lies open for the others while it is played on. */
export function liesOpen(seat: SeatTiles): boolean {
  const tiles = handOf(seat);
  return tiles.length > 0 && tiles.every(({ lies }) => lies === 'up');
}

/** 1 bamboo, 2 characters, 3 dots, 0 for all others. */
export const suitOf = (value: number): number => (value < 10 || value > 40 ? 0 : Math.floor((value - 10) / 11) + 1);

/** The three suits, from the one with the fewest tiles to the one with the most. */
export function suitsByLength(values: readonly number[]): number[] {
  const count = (suit: number) => values.filter((value) => suitOf(value) === suit).length;
  return [1, 2, 3].sort((a, b) => count(a) - count(b));
}

/** Whether a tile belongs to the suit that its player has given up. */
export const isGivenUp = ({ missing }: SeatTiles, { value }: Tile): boolean => missing > 0 && suitOf(value) === missing;

/** One tile for each of the values; those that aren't there are left out. */
export function tilesWith(tiles: readonly Tile[], values: readonly number[]): Tile[] {
  const left = [...tiles];
  return values.flatMap((value) => {
    const at = left.findIndex((tile) => tile.value === value);
    return at < 0 ? [] : left.splice(at, 1);
  });
}

/** Whether the seat holds a tile more than a waiting hand. */
export const mayDiscard = (seat: SeatTiles): boolean => handOf(seat).length % 3 === 2;

/** The same tiles in lists of their own: changes to them leave the original as it was. */
export function copySeat(seat: SeatTiles): SeatTiles {
  return {
    ...seat,
    hand: [...seat.hand],
    drawn: [...seat.drawn],
    discards: [...seat.discards],
    melds: seat.melds.map((meld) => ({ ...meld, tiles: [...meld.tiles] })),
    rows: Object.fromEntries(Object.entries(seat.rows).map(([name, tiles]) => [name, [...tiles]])),
  };
}
