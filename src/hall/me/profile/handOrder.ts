import type { SeatDetails, Tile } from '../records/details_user.ts';

/**
 * Values of `paiflg`: a wild tile, a skin tile (皮子, a special tile that is laid aside for a bonus), and a tile that is
 * face down.
 */
const WILD = 1;
const PIZI = 2;
const FACE_DOWN = 10;
/**
 * The tile values below which each suit ends: winds and dragons, bamboo, characters, dots. Higher values have no suit.
 */
const SUIT_ENDS = [8, 19, 30, 41];
/** In some games, the red dragon is always a skin tile. Melds and winning tiles then show it as one. */
const RED_DRAGON = 5;
const MELD_PLACES = 4;

/** Returns a number by which suits are sorted. Tiles without a suit follow, then wild tiles and skin tiles. */
const suitOf = ({ paiVal, paiflg }: Tile): number => {
  const afterAllSuits = SUIT_ENDS.length;
  if (paiflg === WILD) return afterAllSuits + 1;
  if (paiflg === PIZI) return afterAllSuits + 2;
  const suit = SUIT_ENDS.findIndex((end) => paiVal < end);
  return suit < 0 ? afterAllSuits : suit;
};

/**
 * Returns the hand sorted as its owner would arrange it, with the winning tile first. If the hand isn't complete, the
 * first place is empty.
 */
export function handRow({ showPaiArr, lpaiVal: winningValue }: SeatDetails): (Tile | null)[] {
  const sorted = [...showPaiArr].sort((a, b) => suitOf(a) - suitOf(b) || b.paiVal - a.paiVal);

  const winningIndex = sorted.findIndex(({ paiVal }) => winningValue > 0 && paiVal === winningValue);
  const winningTile = sorted[winningIndex];
  const otherTiles = sorted.filter((_tile, index) => index !== winningIndex);
  const tiles = winningTile ? [winningTile, ...otherTiles] : sorted;

  // A complete hand consists of groups of three tiles and one pair.
  const isComplete = tiles.length % 3 === 2;
  return isComplete ? tiles : [null, ...tiles];
}

function markDragon(tile: Tile, isDragonSkin: boolean): Tile {
  const isSkinTile = isDragonSkin && tile.paiVal === RED_DRAGON && tile.paiflg !== FACE_DOWN;
  return isSkinTile ? { ...tile, paiflg: PIZI } : tile;
}

/** Returns the tiles of all melds. Each meld takes up as many places as a kong; those left over are null. */
export function meldRow({ cpgArr: melds }: SeatDetails, isDragonSkin: boolean): (Tile | null)[] {
  const row: (Tile | null)[] = [];
  for (const { paiArr } of melds) {
    for (let place = 0; place < MELD_PLACES; place++) {
      const tile = paiArr[place];
      row.push(tile ? markDragon(tile, isDragonSkin) : null);
    }
  }

  return row;
}

/** Returns the tiles with which the player has won. */
export const wonRow = ({ huPaiArr }: SeatDetails, isDragonSkin: boolean): Tile[] =>
  huPaiArr.map((tile) => markDragon(tile, isDragonSkin));
