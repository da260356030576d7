import { tileValues } from '../../../table/board/notation.ts';

/** Six of one kind: five make the kong, and the last one a run. */
export const KONG = 35;
export const KONG_TILES = 5;
/** Drawn after the kong; the hand wins with them. */
export const WON = 14;

/** Hands at the end, by seat; the player is the first. */
export const HANDS = ['23444条 555条 345筒', '111445条 4556689筒', '34567条 11234678筒'].map(tileValues);

/** What the player is dealt; of the others he sees nothing. */
const DEALT = [tileValues('3筒 444444筒 5筒 23444条 5条'), Array<number>(13).fill(0), Array<number>(13).fill(0)];

export const dealt = DEALT.flatMap((tiles, paiOwner) =>
  tiles.map((paiVal, paiIndex) => ({ paiVal, paiIndex, paiflg: 0, paiOwner })),
);
