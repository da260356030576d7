import type { SeatDetails, Tile } from '../records/details_user.ts';

const WILD = 1;
const PIZI = 2;
const FACE_DOWN = 10;
/**
 * The tile values below which each suit ends: winds and dragons, bamboo, characters, dots. Higher values have no suit.
 */
const SUIT_ENDS = [8, 19, 30, 41];
const PIZI_DRAGON = 5;
const MELD_PLACES = 4;

const suitOf = ({ paiVal, paiflg }: Tile): number => {
  if (paiflg === WILD || paiflg === PIZI) return SUIT_ENDS.length + paiflg;
  const suit = SUIT_ENDS.findIndex((end) => paiVal < end);
  return suit < 0 ? SUIT_ENDS.length : suit;
};

/**
 * Returns the hand sorted as its owner would arrange it, with the winning tile first. Without a winning tile, the first
 * place is empty.
 */
export function handRow({ showPaiArr, lpaiVal }: SeatDetails): (Tile | null)[] {
  const tiles = [...showPaiArr].sort((a, b) => suitOf(a) - suitOf(b) || b.paiVal - a.paiVal);
  const winningIndex = lpaiVal > 0 ? tiles.findIndex(({ paiVal }) => paiVal === lpaiVal) : -1;
  if (winningIndex > 0) tiles.unshift(...tiles.splice(winningIndex, 1));
  return tiles.length % 3 === 2 ? tiles : [null, ...tiles];
}

const markSkinTile = (tile: Tile): Tile =>
  tile.paiVal === PIZI_DRAGON && tile.paiflg !== FACE_DOWN ? { ...tile, paiflg: PIZI } : tile;

/** Returns the tiles of all melds. Each meld takes up as many places as a kong. */
export const meldRow = ({ cpgArr }: SeatDetails): (Tile | null)[] =>
  cpgArr.flatMap(({ paiArr }) =>
    Array.from({ length: MELD_PLACES }, (_, at) => (paiArr[at] ? markSkinTile(paiArr[at]) : null)),
  );

export const wonRow = ({ huPaiArr }: SeatDetails): Tile[] => huPaiArr.map(markSkinTile);
