import type { TownFriend } from '../../../core/wire/hall/town.ts';

/**
 * Lists of players whose towns can be entered: those who won against this player (0), attacked them (1) or raided them
 * (2).
 */
export type FriendPage = 0 | 1 | 2;

export interface FriendEntry {
  target_uid: number;
  target_name: string;
  t_user_head: string;
  t_head_frame: number;
  townlevel: number;
  user_star: number;
  /** Position in the list, from 1. */
  rank: number;
  ranktype: FriendPage;
}

export const friendEntry = (friend: TownFriend, index: number, ranktype: FriendPage): FriendEntry => ({
  target_uid: friend.uid,
  target_name: friend.name,
  t_user_head: friend.head,
  t_head_frame: friend.head_frame,
  townlevel: friend.city_grade,
  user_star: friend.user_star,
  rank: index + 1,
  ranktype,
});
