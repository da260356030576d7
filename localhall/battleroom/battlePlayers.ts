import type { HallServer } from '../HallServer.ts';
import { botProfileOf } from '../handlers/userOthers.ts';

/** The battle rooms have player ids of their own; the hall's user id is part of `openid`. */
const FIRST_ID = 7_000_000;
export const idOf = (uid: number): number => FIRST_ID + uid;

/** A player's profile and coins, as the battle rooms send them. */
export function personOf(hall: HallServer, uid: number, gold: number) {
  const { name, head = '' } = hall.players.find(uid)?.user ?? botProfileOf(uid);
  return { id: idOf(uid), openid: `?${uid}`, nickname: name, headimgurl: head, sex: 1, gold };
}
