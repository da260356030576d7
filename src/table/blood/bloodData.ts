import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import { handOf, isGivenUp, suitOf, type Tile, tilesWith } from '../board/Board.ts';
import { COMMON_PHRASES, SICHUAN_PHRASES } from '../chat/phrases.ts';
import { type Badge, mjDataBase, type SeatMarks, withPerHandFields } from '../client/mjDataBase.ts';
import type { Option } from '../client/offer.ts';
import { withPaymentList } from '../flow/paymentList.ts';
import type { Seat } from '../protocol/seats.ts';
import type { MarkName } from '../tiles/looks.ts';
import { HIDDEN_VALUES } from './exchange.ts';

/** Names of the suits, starting with suit 1, and of the winners' places, as used in the picture names. */
export const SUITS = ['tiao', 'wan', 'tong'];
const PLACE_NAMES = ['first', 'second', 'third'];

/** Returns whether a player was the first, second or third to win and leave the hand. Undefined if they haven't won. */
export function winnerPlaceOf({ huSites }: mjDataBase, site: Seat): string | undefined {
  const winners = [...new Set(huSites)];
  return PLACE_NAMES[winners.indexOf(site)];
}

/** How many tiles each player gives away in the exchange. */
const PICK_COUNT = 3;
const KEPT_BADGE: Badge = { words: '不换', color: 'jade' };

/**
 * What a player has chosen before the first discard. In the exchange, they give three tiles away or keep their hand.
 * Afterwards, they give up a suit.
 */
type Choice = 'gives tiles' | 'keeps hand' | 'gives up suit';

/** Data of a hand in which players exchange tiles and give up a suit. */
export class bloodData extends withPerHandFields(
  {
    /** Whether the player has made their choice for the exchange, or the exchange is already over. */
    hasGiven: false,
    /** Whether the players are currently choosing their tiles or their suits. */
    isChoosing: false,
    /** By seat, the choices that have been made so far. Empty when the players begin to choose, and after the exchange. */
    choices: new Map<Seat, Choice>(),
    /** By seat, the values of the tiles that each player gives away. Only known in replays. */
    recordedGifts: [] as (readonly number[])[],
  },
  withPaymentList(mjDataBase),
) {
  override chatDc = [COMMON_PHRASES, SICHUAN_PHRASES] as const;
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

  /** Returns the tiles that this seat gives away in the exchange. */
  putForward(site: Seat): readonly Tile[] {
    if (this.choices.get(site) !== 'gives tiles') return [];
    const recordedValues = this.recordedGifts[site];
    if (!recordedValues && site === globalData.mySite) return this.hand.picks ?? [];
    return tilesWith(handOf(this.board.seats[site]!), recordedValues ?? HIDDEN_VALUES);
  }

  /**
   * Picks a tile for the exchange. If there are more than three, the first picked one is dropped. After the player has
   * given tiles away, their choice can't be changed.
   */
  override pick(tile: Tile, picks: readonly Tile[]): Tile[] {
    return this.hasGiven ? [...picks] : super.pick(tile, picks).slice(-PICK_COUNT);
  }

  /** Shows a message if a tile can't be discarded because tiles of the given-up suit have to be discarded first. */
  override choose(tile: Tile, options: readonly Option[]): ReturnType<mjDataBase['choose']> {
    const chosen = super.choose(tile, options);
    if (chosen) return chosen;

    // As long as the hand contains tiles of the given-up suit, the server offers no other discards.
    const givenUpSuit = this.board.seats[globalData.mySite]?.givenUpSuit;
    const mustClearSuit = options.some(({ paiArr: [first] }) => first && suitOf(first.paiVal) === givenUpSuit);
    if (givenUpSuit && mustClearSuit) hub.UiToast.showToast('请先打完定缺的牌');
    return chosen;
  }

  /**
   * Tiles of the given-up suit are gray, like tiles that can't be chosen. This mark shows that they have to be
   * discarded first. It stays visible next to advice about the same tile.
   */
  override worthMarkOf(tile: Tile, isOwn: boolean): MarkName | null {
    const ownSeat = this.board.seats[globalData.ownerSite];
    const isInOwnHand = isOwn && tile.facing !== 'up';
    return isInOwnHand && ownSeat && isGivenUp(ownSeat, tile) ? 'que' : null;
  }

  /** Shows the suit that a player has given up or, while the players choose, whether they have chosen. */
  override seatMarks(site: Seat): SeatMarks {
    const choice = this.choices.get(site);
    const badges = choice === 'keeps hand' ? [KEPT_BADGE] : [];

    // Suits are numbered from 1; 0 means that the player has given up none.
    const givenUpSuit = this.board.seats[site]?.givenUpSuit ?? 0;
    const suitSign = SUITS[givenUpSuit - 1];
    if (suitSign) return { sign: suitSign, badges };

    const isOtherPlayer = site !== globalData.mySite;
    const showsProgress = this.isChoosing && isOtherPlayer;
    if (!showsProgress) return { sign: undefined, badges };

    return { sign: choice ? 'ready' : 'choosing', badges };
  }
}
