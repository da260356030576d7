import type { Tile } from '../board/Board.ts';
import { COMMON, SICHUAN } from '../chat/phrases.ts';
import { mjDataBase, perHand, type SeatMarks } from '../client/mjDataBase.ts';
import type { Seat } from '../protocol/seats.ts';

/** Names of the suits, and of the places among the winners, as their drawings have them. */
export const SUITS = ['tiao', 'wan', 'tong'];
const ORDER = ['first', 'second', 'third'];

/** As which one somebody has won and left the hand. */
export const placeOf = ({ huSites }: mjDataBase, site: Seat): string | undefined => ORDER[huSites.indexOf(site)];

/** So many tiles are exchanged. */
const PICKS = 3;

/** A hand in which tiles are exchanged and suits given up. */
export class bloodData extends perHand(
  {
    /** The player has chosen the tiles that he gives away, or never has to. */
    hasGiven: false,
    /** Others who have chosen theirs, until the exchange. */
    readySites: [] as Seat[],
  },
  mjDataBase,
) {
  override chatDc = [COMMON, SICHUAN] as const;
  override hava_dachulztip = false;
  override gameConfig = { JianziHu: '见字胡', Tingcount: 30 };

  /** The oldest makes room. */
  override pick(tile: Tile, picks: readonly Tile[]): Tile[] {
    return super.pick(tile, picks).slice(-PICKS);
  }

  override seatMarks(site: Seat): SeatMarks {
    const suit = SUITS[(this.board.seats[site]?.missing ?? 0) - 1];
    return { sign: this.readySites.includes(site) ? 'ready' : suit };
  }
}
