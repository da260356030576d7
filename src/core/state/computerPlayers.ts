import { hub } from '../../hub.ts';
import { state } from './state.ts';

/** The servers give computer players ids of this range. */
export function getIsAIByUid(uid = 0): boolean {
  return uid >= 100_000 && uid <= 499_999;
}

/** Names the computer players at the desk. Names up to `maxAge` seconds old are taken again. */
export async function setAIInfo(maxAge = 0): Promise<void> {
  const computers = state.deskPlayers.filter((player) => getIsAIByUid(player.uid));
  await Promise.all(
    computers.map(async (player) => {
      const reply = await hub.userManager.getAiRandomInfo(player.uid, maxAge);
      if (reply?.ret === 1) player.nick = reply.name;
    }),
  );
}
