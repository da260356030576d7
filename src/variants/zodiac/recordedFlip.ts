import type { Seat } from '../../table/protocol/seats.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import type { animals } from './messages.ts';

/** Maximum number of tiles that a player draws and turns over together. */
const MAX_DRAWN_TILES = 3;

/** Tiles that a player has turned over together, each with the seats that win on it. */
type Flip = Pick<MessageOf<typeof animals.OPT_JSSK_HU>, 'pJsskSite' | 'paiJsskArr'>;

/**
 * The same tiles as a recorded hand stores them, with one list of tiles per move. `paiIndex` has a bit for each seat
 * that has won on the tile.
 */
interface RecordedFlip {
  pSite: Seat;
  paiArr: readonly { paiVal: number; paiflg: number; paiOwner: Seat; paiIndex: number }[];
}

const bitOf = (site: Seat): number => 1 << site;

export const recordFlip = ({ pJsskSite: pSite, paiJsskArr }: Flip): RecordedFlip => ({
  pSite,
  paiArr: paiJsskArr.map(({ paiVal, paiflg, paiOwner, siteArr: winners }) => {
    const winnerBits = winners.reduce((bits, site) => bits | bitOf(site), 0);
    return { paiVal, paiflg, paiOwner, paiIndex: winnerBits };
  }),
});

/** Reads turned-over tiles, either from the server's message or from a recorded hand. */
export function readFlip(message: Flip | RecordedFlip): Flip {
  const isRecorded = !('paiJsskArr' in message);
  if (isRecorded) return readRecordedFlip(message);

  // Players turn over at most three tiles. If there are more entries, the first one isn't a tile.
  const { pJsskSite, paiJsskArr: entries } = message;
  const isFirstTile = entries.length <= MAX_DRAWN_TILES;
  return { pJsskSite, paiJsskArr: isFirstTile ? [...entries] : entries.slice(1) };
}

/** Lists the winners of each tile in turn, starting with the player who turned over the tiles. */
function readRecordedFlip({ pSite: pJsskSite, paiArr }: RecordedFlip): Flip {
  const turnOrder = [0, 1, 2, 3].map((turn) => (pJsskSite + turn) % 4);
  const paiJsskArr = paiArr.map(({ paiIndex: winnerBits, ...tile }) => {
    const winners = turnOrder.filter((site) => (winnerBits & bitOf(site)) !== 0);
    return { ...tile, hunpainum: winners.length, siteArr: winners };
  });

  return { pJsskSite, paiJsskArr };
}
