import { serverTime } from '../../../../core/tools/serverTime.ts';
import { formatDate } from '../../../../core/tools/times.ts';
import type { Club } from '../../../../core/wire/hall/clubs.ts';
import type { HallReply } from '../../../../core/wire/hallMessages.ts';

declare module '../../../../core/config/D.ts' {
  interface Tables {
    fans: FansRow;
  }
}

/** A streamer's club. */
interface FansRow {
  id: number;
  anchor_uid: number;
  anchor_name: string;
  fans_name: string;
  /** Said of it in the list, and in the club itself. */
  cover_picture_show: string;
  anchor_show: string;
  /** Pictures of its card: large, and as it is worn. */
  fans_show: string;
  fans_dp: string;
  /** The goods that are its card. */
  entry_cost: number;
}

/** Push: the player has bought a card, or some more time for it. It has the fields of `Club`. */
export const CARD_CHANGED = 49009;

export type ClubInfo = HallReply<149002>['info'];

export const isLeader = ({ type }: Pick<Club, 'type'>): boolean => type === 1;

export const isValid = ({ end_time }: Pick<Club, 'end_time'>): boolean =>
  end_time === -1 || end_time > serverTime.now() / 1000;

/** The last day of a card. */
export const endWords = (seconds: number): string => (seconds === -1 ? '永久' : dayOf(seconds));
export const dayOf = (seconds: number): string => formatDate('yyyy-MM-dd', 1000 * seconds);
