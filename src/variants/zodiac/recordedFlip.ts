import type { Seat } from '../../table/protocol/seats.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import type { animals } from './messages.ts';

const DRAWN_TOGETHER = 3;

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

export const recordFlip = ({ pJsskSite: pSite, paiJsskArr }: Flip): RecordedFlip => ({
  pSite,
  paiArr: paiJsskArr.map(({ paiVal, paiflg, paiOwner, siteArr }) => {
    return { paiVal, paiflg, paiOwner, paiIndex: siteArr.reduce((bits, site) => bits | (1 << site), 0) };
  }),
});

/** Reads a flip from the message itself, or from a recorded hand. */
export function readFlip(message: Flip | RecordedFlip): Flip {
  if ('paiJsskArr' in message) {
    const { pJsskSite, paiJsskArr: sentTiles } = message;
    // With more than three entries, the first one isn't a tile.
    return { pJsskSite, paiJsskArr: sentTiles.slice(sentTiles.length > DRAWN_TOGETHER ? 1 : 0) };
  }
  const { pSite: pJsskSite, paiArr } = message;
  // Starts with the player who turned over the tiles, so that the winner nearest to them in turn comes first.
  const turnOrder = [0, 1, 2, 3].map((k) => (pJsskSite + k) % 4);
  const paiJsskArr = paiArr.map(({ paiIndex, ...tile }) => {
    const siteArr = turnOrder.filter((site) => paiIndex & (1 << site));
    return { ...tile, hunpainum: siteArr.length, siteArr };
  });
  return { pJsskSite, paiJsskArr };
}
