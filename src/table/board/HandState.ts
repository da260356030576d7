import type { Tile } from './Board.ts';

/** Shown in place of a tile it hides what a discard would wait for. */
export const NO_TILE = 99;

/** What the player's finger does with the own hand, and what its tiles tell him. Every picture of it comes from here. */
export interface HandState {
  /** Stands up from the row. */
  raised: Tile | null;
  /** Follows the finger. */
  dragged: Tile | null;
  /** Lit wherever it lies open: like the tile that the player touches, or has drawn. */
  lit: number;
  /** Own tiles of this value can take the discard for a pung. */
  claiming: number;
  /** Discards that leave the hand ready; those with the most tiles to wait for, and with the highest multiple. */
  ready: number[];
  most: number[];
  biggest: number[];
  /** What an assistant would discard. */
  recommended: number;
  /** A win is offered: nobody needs advice about discards. */
  canWin: boolean;
  /** Tiles that are being chosen together; null while one alone is played. */
  picks: Tile[] | null;
  /** Only these values can be chosen, the others are grey; null for all. */
  allowed: number[] | null;
  /** For what the player chooses tiles at the moment; null while a touched tile is only played. */
  selecting: Selection | null;
}

/** Tiles that are chosen for an operation before it is answered. */
export interface Selection {
  code: number;
  /** What the player reads meanwhile. */
  tip: string;
  /** The values that he can touch. */
  allowed: number[];
  /** With it a touch only picks tiles, until the player goes on to this. */
  next?(): Selection;
}

export const noMarks = (): HandState => ({
  raised: null,
  dragged: null,
  lit: 0,
  claiming: 0,
  ready: [],
  most: [],
  biggest: [],
  recommended: 0,
  canWin: false,
  picks: null,
  allowed: null,
  selecting: null,
});
