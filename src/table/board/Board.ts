import type { Seat } from '../protocol/seats.ts';

/**
 * A tile on the table. Its object stays the same from the deal to the end of the hand, so that its picture can follow
 * it everywhere.
 */
export interface Tile {
  /**
   * 1 to 7 honors, 10 to 18 bamboo, 21 to 29 characters, 32 to 40 dots, from 46 on flowers and other special tiles; 0
   * if the tile is hidden from the client.
   */
  value: number;
  /**
   * The server's flag: 1 wild, 2 turned up to determine the wild tile, 10 face down. Other values depend on the game.
   */
  flag: number;
  /** In a meld: the seat that the tile came from, which may be another player's. */
  owner?: Seat;
  /** Set if the tile lies differently from its row: 'up' is face up in a hand, 'down' is face down. */
  facing?: 'up' | 'down';
}

export interface Meld {
  /** Code of the operation that made the meld. */
  code: number;
  tiles: Tile[];
}

export interface SeatTiles {
  hand: Tile[];
  /**
   * Set apart from the hand: the tile that was drawn last or, if the player has to discard without a draw, one tile of
   * the hand.
   */
  drawn: Tile[];
  discards: Tile[];
  melds: Meld[];
  /**
   * Null until the player declares, for example, a ready hand, which binds them for the rest of the hand. Then it is
   * the level of the declaration, or 0 in games without levels.
   */
  declared: number | null;
  /** The suit that the player has given up: 1 bamboo, 2 characters, 3 dots; 0 for none. */
  givenUpSuit: number;
  /**
   * Additional rows of tiles, by name: `flowers` contains flowers and other tiles laid aside, `won` the tiles on which
   * the player has won while playing on. Some games add rows of their own.
   */
  rows: Record<string, Tile[]>;
}

/** Tiles that may be claimed. They stay until the next draw or meld, because a second player may win on them. */
export interface ClaimableTiles {
  seat: Seat;
  tiles: Tile[];
}

/**
 * The tiles on the table, as last reported by the server. Plain data that can be copied, compared and printed. What is
 * displayed is matched to it after every step.
 */
export interface Board {
  seats: SeatTiles[];
  /** Tiles left to draw; -1 before the deal. */
  wall: number;
  latest: ClaimableTiles | null;
  /** Values of the wild tiles. If they include the tile that was turned up to determine them, it comes first. */
  wild: number[];
}

export function emptySeat(): SeatTiles {
  return { hand: [], drawn: [], discards: [], melds: [], declared: null, givenUpSuit: 0, rows: {} };
}

export function emptyBoard(seats = 4): Board {
  return { seats: Array.from({ length: seats }, emptySeat), wall: -1, latest: null, wild: [] };
}

export const WILD_FLAG = 1;

/** Flag of the tile that was turned up to determine the wild tile. */
export const TURNED_UP_FLAG = 2;

/** Flag of a tile that lies face down. */
export const COVERED_FLAG = 10;

/** Flag of the copied tile that each further winner gets if several players win on the same tile. */
export const COPIED_FLAG = 20;

/**
 * Bit of a flag for tiles with a bounty (which doubles a win). Servers may also set it for tiles that they have dealt
 * without it.
 */
export const BOUNTY_BIT = 32;

/** Returns the tiles on which the player has won while playing on. */
export const wonTilesOf = ({ rows }: SeatTiles): Tile[] => rows.won ?? [];

/** Whether the player has made a declaration, for example of a ready hand, and therefore discards what they draw. */
export const hasDeclared = ({ declared }: SeatTiles): boolean => declared !== null;

/** Returns all tiles that a player can still use. */
export const handOf = (seat: SeatTiles): Tile[] => [...seat.hand, ...seat.drawn];

/** Whether a hand lies face up for the other players while it is still being played. */
export function isHandOpen(seat: SeatTiles): boolean {
  const tiles = handOf(seat);
  return tiles.length > 0 && tiles.every(({ facing }) => facing === 'up');
}

const FIRST_SUIT_TILE = 10;
const LAST_SUIT_TILE = 40;
/** How far the values of equal tiles in two neighboring suits are apart. */
const SUIT_DISTANCE = 11;

/** Returns the suit of a tile value: 1 bamboo, 2 characters, 3 dots, 0 for all others. */
export function suitOf(value: number): number {
  if (value < FIRST_SUIT_TILE || value > LAST_SUIT_TILE) return 0;
  return Math.floor((value - FIRST_SUIT_TILE) / SUIT_DISTANCE) + 1;
}

/** Returns the number on a tile of a suit, from 1 to 9. For winds and dragons, the result is less than 1. */
export const numberOf = (value: number): number => ((value - FIRST_SUIT_TILE) % SUIT_DISTANCE) + 1;

/** Returns the tile of a suit, from 1 to 3, with this number. */
export const tileOf = (suit: number, number: number): number =>
  FIRST_SUIT_TILE + SUIT_DISTANCE * (suit - 1) + number - 1;

/** Whether a tile is a 2, 5 or 8. */
export const isPillar = (value: number): boolean => suitOf(value) > 0 && [2, 5, 8].includes(numberOf(value));

/** Returns the three suits, from the one with the fewest tiles to the one with the most. */
export function suitsByLength(values: readonly number[]): number[] {
  const tileCount = (suit: number) => values.filter((value) => suitOf(value) === suit).length;
  return [1, 2, 3].sort((suitA, suitB) => tileCount(suitA) - tileCount(suitB));
}

/** Whether a tile belongs to the suit that its player has given up. */
export const isGivenUp = ({ givenUpSuit }: SeatTiles, { value }: Tile): boolean =>
  givenUpSuit > 0 && suitOf(value) === givenUpSuit;

/** Returns one tile for each of the values. Values without a tile are left out. */
export function tilesWith(tiles: readonly Tile[], values: readonly number[]): Tile[] {
  const foundTiles: Tile[] = [];
  for (const value of values) {
    const tile = tiles.find((candidate) => candidate.value === value && !foundTiles.includes(candidate));
    if (tile) foundTiles.push(tile);
  }

  return foundTiles;
}

/** Whether the player holds one tile more than between turns, so that they may discard. */
export const mayDiscard = (seat: SeatTiles): boolean => handOf(seat).length % 3 === 2;

/** Copies the lists of a seat, so that changes to them don't affect the original. The tiles stay the same objects. */
export function copySeat(seat: SeatTiles): SeatTiles {
  const rows: SeatTiles['rows'] = {};
  for (const [name, tiles] of Object.entries(seat.rows)) rows[name] = [...tiles];

  return {
    ...seat,
    hand: [...seat.hand],
    drawn: [...seat.drawn],
    discards: [...seat.discards],
    melds: seat.melds.map((meld) => ({ ...meld, tiles: [...meld.tiles] })),
    rows,
  };
}
