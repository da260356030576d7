import { serverTime } from '../../../../core/tools/serverTime.ts';
import { formatDate } from '../../../../core/tools/times.ts';
import type { Club } from '../../../../core/wire/hall/clubs.ts';
import type { HallReply } from '../../../../core/wire/hallMessages.ts';

declare module '../../../../core/config/D.ts' {
  interface Tables {
    fans: FansRow;
    /** Texts above the hands that streamers share. */
    message: { id: number; text: string };
  }
}

/** A streamer's fan club. */
interface FansRow {
  id: number;
  anchor_uid: number;
  anchor_name: string;
  fans_name: string;
  /** Descriptions of the club: one for the list, one for the club's own window. */
  cover_picture_show: string;
  anchor_show: string;
  /**
   * Pictures of the club's card: a large one for the club's own window, and the one that is shown in lists, in dialogs
   * and at tables.
   */
  fans_show: string;
  fans_dp: string;
  /** The goods that a player buys to join the club, as an id in `shopGoods`. */
  entry_cost: number;
}

export type ClubInfo = HallReply<'getClubDetail'>['info'];

/** The `type` of a club that the player leads. */
const OWN_CLUB = 1;
/** The `end_time` of a card that never expires. */
const FOREVER = -1;

export const isLeader = ({ type }: Pick<Club, 'type'>): boolean => type === OWN_CLUB;

export const isCardPermanent = ({ end_time }: Pick<Club, 'end_time'>): boolean => end_time === FOREVER;

export const isCardValid = (club: Pick<Club, 'end_time'>): boolean =>
  isCardPermanent(club) || club.end_time > serverTime.now() / 1000;

/** Returns the last day on which a fan club's card is valid, as text. */
export const expiryText = (seconds: number): string => (seconds === FOREVER ? '永久' : dateText(seconds));
export const dateText = (seconds: number): string => formatDate('yyyy-MM-dd', 1000 * seconds);
