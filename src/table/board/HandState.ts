import type { Tile } from './Board.ts';

/** Sent instead of a tile value to hide the list of tiles that the hand would wait for. */
export const NO_TILE = 99;

/**
 * How the player is touching their own hand, and the hints shown on its tiles. Everything that displays the hand reads
 * this.
 */
export interface HandState {
  /** The tile of the player's hand that is raised above the others. */
  raised: Tile | null;
  /** The tile that follows the finger. */
  dragged: Tile | null;
  /** Tiles of this value are highlighted wherever they lie open: the player has touched or drawn one of them. */
  highlightedValue: number;
  /** The player's own tiles of this value can claim the discard for a pung. */
  claimableValue: number;
  /** Values of the discards that leave a ready hand. */
  ready: number[];
  /** Values of the discards after which the most tiles would win. */
  most: number[];
  /** Values of the discards after which the hand could win with the highest multiple. */
  biggest: number[];
  /** The tiles that are marked as the best discard. */
  recommended: readonly Tile[];
  /** Whether a win is offered. Advice about discards isn't needed then. */
  canWin: boolean;
  /** Tiles that the player is choosing together, or null while they play single tiles. */
  picks: Tile[] | null;
  /** Only tiles of these values can be chosen; the others are gray. Null allows all. */
  allowed: number[] | null;
  /** The operation for which the player is choosing tiles. Null if a touch plays the tile. */
  selecting: Selection | null;
}

/** A choice of tiles for an operation, before the player confirms it. */
export interface Selection {
  code: number;
  /** Text shown while the player chooses the tiles. */
  tip: string;
  /** Values of the tiles that can be chosen. */
  allowed: number[];
  /**
   * Returns the choice that follows this one. If set, the player can pick several tiles and then confirms them to
   * continue.
   */
  next?(): Selection;
}

export const emptyHandState = (): HandState => ({
  raised: null,
  dragged: null,
  highlightedValue: 0,
  claimableValue: 0,
  ready: [],
  most: [],
  biggest: [],
  recommended: [],
  canWin: false,
  picks: null,
  allowed: null,
  selecting: null,
});
