import type { SeatDetails, Tile } from '../records/details_user.ts';

const WILD = 1;
const PIZI = 2;
const FACE_DOWN = 10;
/** Winds and dragons, bamboo, characters, dots; what lies above has no suit. */
const SUITS = [8, 19, 30, 41];
const PIZI_DRAGON = 5;
const MELD = 4;

const suitOf = ({ paiVal, paiflg }: Tile): number => {
  if (paiflg === WILD || paiflg === PIZI) return SUITS.length + paiflg;
  const suit = SUITS.findIndex((end) => paiVal < end);
  return suit < 0 ? SUITS.length : suit;
};

/** The hand as its owner would lay it out, the winning tile first; without one its place stays free. */
export function handRow({ showPaiArr, lpaiVal }: SeatDetails): (Tile | null)[] {
  const tiles = [...showPaiArr].sort((a, b) => suitOf(a) - suitOf(b) || b.paiVal - a.paiVal);
  const last = lpaiVal > 0 ? tiles.findIndex(({ paiVal }) => paiVal === lpaiVal) : -1;
  if (last > 0) tiles.unshift(...tiles.splice(last, 1));
  return tiles.length % 3 === 2 ? tiles : [null, ...tiles];
}

const shown = (tile: Tile): Tile =>
  tile.paiVal === PIZI_DRAGON && tile.paiflg !== FACE_DOWN ? { ...tile, paiflg: PIZI } : tile;

/** Each meld takes as much room as a kong. */
export const meldRow = ({ cpgArr }: SeatDetails): (Tile | null)[] =>
  cpgArr.flatMap(({ paiArr }) => Array.from({ length: MELD }, (_, at) => (paiArr[at] ? shown(paiArr[at]) : null)));

export const wonRow = ({ huPaiArr }: SeatDetails): Tile[] => huPaiArr.map(shown);
