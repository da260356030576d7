import type { HallServer } from '../HallServer.ts';

/** The battle rooms have player ids of their own; the hall's user id is part of `openid`. */
const FIRST_ID = 7_000_000;
export const idOf = (uid: number): number => FIRST_ID + uid;

/** A player's profile and coins, as the battle rooms send them. */
export function personOf(hall: HallServer, uid: number, gold: number) {
  const { name = `玩家${uid}`, head = '' } = hall.players.find(uid)?.user ?? {};
  return { id: idOf(uid), openid: `?${uid}`, nickname: name, headimgurl: head, sex: 1, gold };
}
