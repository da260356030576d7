import type { TownFriend } from '../../../core/wire/hall/town.ts';

/** Lists of players whose towns can be entered: those who won against this player, attacked them or raided them. */
export const FriendList = { WINNERS: 0, ATTACKERS: 1, RAIDERS: 2 } as const;
export type FriendPage = (typeof FriendList)[keyof typeof FriendList];

export interface FriendEntry {
  target_uid: number;
  target_name: string;
  t_user_head: string;
  t_head_frame: number;
  townlevel: number;
  user_star: number;
  /** The player's position in the list, from 1. */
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
