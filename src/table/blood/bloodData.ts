import { globalData } from '../../core/state/GlobalData.ts';
import type { HallReply } from '../../core/wire/hallMessages.ts';
import { hub } from '../../hub.ts';
import { handOf, isGivenUp, suitOf, type Tile, tilesWith } from '../board/Board.ts';
import { COMMON, SICHUAN } from '../chat/phrases.ts';
import { type Badge, mjDataBase, perHand, type SeatMarks } from '../client/mjDataBase.ts';
import type { Option } from '../client/offer.ts';
import { type FlowLine, linesOf } from '../flow/flow.ts';
import type { Seat } from '../protocol/seats.ts';
import type { MarkName } from '../tiles/looks.ts';
import { HIDDEN } from './exchange.ts';

/** Names of the suits, from 1 on, and of the places among the winners, as their drawings have them. */
export const SUITS = ['tiao', 'wan', 'tong'];
const ORDER = ['first', 'second', 'third'];

/** As which one somebody has won and left the hand. */
export const placeOf = ({ huSites }: mjDataBase, site: Seat): string | undefined =>
  ORDER[[...new Set(huSites)].indexOf(site)];

/** Payments with a higher type are no part of the game. */
const LAST_TYPE = 10_000;
/** So many tiles are exchanged. */
const PICKS = 3;
const KEPT: Badge = { words: '不换', color: 'jade' };

/** A hand in which tiles are exchanged and suits given up. */
export class bloodData extends perHand(
  {
    /** The player has chosen the tiles that he gives away, or never has to. */
    hasGiven: false,
    /** Everybody chooses at the moment: his tiles, or his suit. */
    isChoosing: false,
    /** Who has done so. */
    readySites: [] as Seat[],
    /** Who keeps his hand; this is seen until the exchange. */
    keptSites: [] as Seat[],
    /** Whose tiles wait for it. */
    givenSites: [] as Seat[],
    /** What was won and paid, by seat, the newest first. */
    Score_details: [] as FlowLine[][],
  },
  mjDataBase,
) {
  override chatDc = [COMMON, SICHUAN] as const;
  override hava_dachulztip = false;
  override gameConfig = {
    JianziHu: '见字胡',
    Tingcount: 30,
    get isguoHuTip() {
      return globalData.isAmongFriends();
    },
  };

  override get playsOn(): boolean {
    return true;
  }

  /** Adds what one payment has brought or cost each seat. */
  analysis_Details(scores: readonly number[], text: string): void {
    for (const [seat, lines] of linesOf(scores, text).entries()) {
      this.Score_details[seat] = [...lines, ...(this.Score_details[seat] ?? [])];
    }
  }

  /** The same for everything that was paid before the line was lost. */
  restoreDetails({ players = [], extradata = [] }: Partial<HallReply<113008>>): void {
    this.Score_details = [];
    const paid = players.map(({ details = [] }) => details.filter(({ score_type }) => score_type <= LAST_TYPE));
    for (const [at, text] of extradata.entries()) {
      this.analysis_Details(
        paid.map((details) => details[at]?.score ?? 0),
        text,
      );
    }
  }

  /** The tiles that travel next. */
  putForward(site: Seat): readonly Tile[] {
    if (!this.givenSites.includes(site)) return [];
    if (site === globalData.mySite) return this.hand.picks ?? [];
    return tilesWith(handOf(this.board.seats[site]!), HIDDEN);
  }

  /** The oldest makes room. What is on its way stays as it was chosen. */
  override pick(tile: Tile, picks: readonly Tile[]): Tile[] {
    return this.hasGiven ? [...picks] : super.pick(tile, picks).slice(-PICKS);
  }

  /** A tile that has to wait until the suit that was given up is gone doesn't answer; the player is told why. */
  override choose(tile: Tile, options: readonly Option[]): ReturnType<mjDataBase['choose']> {
    const chosen = super.choose(tile, options);
    const missing = this.board.seats[globalData.mySite]?.missing;
    const mustGo = options.some(({ paiArr: [first] }) => first && suitOf(first.paiVal) === missing);
    if (!chosen && missing && mustGo) hub.UiToast.showToast('请先打完定缺的牌');
    return chosen;
  }

  /** What has to go first is grey as what can't be touched: it says why. */
  override markOf(tile: Tile, isOwn = false): MarkName | null {
    const own = this.board.seats[globalData.ownerSite];
    const isMissing = isOwn && !!own && tile.lies !== 'up' && isGivenUp(own, tile);
    return super.markOf(tile, isOwn) ?? (isMissing ? 'que' : null);
  }

  override seatMarks(site: Seat): SeatMarks {
    const suit = SUITS[(this.board.seats[site]?.missing ?? 0) - 1];
    const badges = this.keptSites.includes(site) ? [KEPT] : [];
    if (suit || !this.isChoosing || site === globalData.mySite) return { sign: suit, badges };
    return { sign: this.readySites.includes(site) ? 'ready' : 'choosing', badges };
  }
}
