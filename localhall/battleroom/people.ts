import type { HallServer } from '../HallServer.ts';

/** The battle rooms number their players themselves; the hall's number stands in `openid`. */
const FIRST = 7_000_000;
export const idOf = (uid: number): number => FIRST + uid;

/** What the battle rooms say of somebody, with his coins. */
export function personOf(hall: HallServer, uid: number, gold: number) {
  const { name = `玩家${uid}`, head = '' } = hall.players.find(uid)?.user ?? {};
  return { id: idOf(uid), openid: `?${uid}`, nickname: name, headimgurl: head, sex: 1, gold };
}
