import { tileValues } from '../../../table/board/notation.ts';

/** The game that the lesson teaches. Afterwards, the player can enter one of its rooms. */
export const TAUGHT_GAME = 4131;

/**
 * This game has six copies of each tile, and a kong can have five tiles. The player is dealt all six copies of this
 * tile: five for the kong, and one for a run.
 */
export const KONG_TILE = 35;
export const KONG_SIZE = 5;
/** Value of the two tiles that the player draws after making the kong. They complete the hand. */
export const WINNING_TILE = 14;

/** The hands at the end, by seat. The first one is the player's. */
export const HANDS = ['23444条 555条 345筒', '111445条 4556689筒', '34567条 11234678筒'].map(tileValues);

const HIDDEN_HAND = Array<number>(13).fill(0);
/** The tiles dealt to each seat. The first one is the player's. */
const DEALT_HANDS = [tileValues('3筒 444444筒 5筒 23444条 5条'), HIDDEN_HAND, HIDDEN_HAND];

export const dealtTiles = DEALT_HANDS.flatMap((tiles, paiOwner) =>
  tiles.map((paiVal, paiIndex) => ({ paiVal, paiIndex, paiflg: 0, paiOwner })),
);
