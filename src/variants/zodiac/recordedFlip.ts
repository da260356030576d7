import type { Seat } from '../../table/protocol/seats.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import type { animals } from './messages.ts';

/** Maximum number of tiles that a player draws and turns over together. */
const MAX_DRAWN_TILES = 3;

/** Tiles that were turned over together, each with the seats that win on it. */
type Flip = Pick<MessageOf<typeof animals.OPT_JSSK_HU>, 'pJsskSite' | 'paiJsskArr'>;

/**
 * The form in a recorded hand, which has one list of tiles per move. `paiIndex` has a bit for each seat that won on a
 * tile.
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

/** Reads a flip from the message itself, or from a recorded hand. */
export function readFlip(message: Flip | RecordedFlip): Flip {
  if ('paiJsskArr' in message) {
    const { pJsskSite, paiJsskArr: entries } = message;
    // With more than three entries, the first one isn't a tile.
    const isFirstTile = entries.length <= MAX_DRAWN_TILES;
    return { pJsskSite, paiJsskArr: isFirstTile ? [...entries] : entries.slice(1) };
  }
  const { pSite: pJsskSite, paiArr } = message;
  // Starts with the player who turned over the tiles, so that the winner nearest to them in turn comes first.
  const turnOrder = [0, 1, 2, 3].map((turn) => (pJsskSite + turn) % 4);
  const paiJsskArr = paiArr.map(({ paiIndex: winnerBits, ...tile }) => {
    const winners = turnOrder.filter((site) => (winnerBits & bitOf(site)) !== 0);
    return { ...tile, hunpainum: winners.length, siteArr: winners };
  });
  return { pJsskSite, paiJsskArr };
}
