import { hub } from '../../hub.ts';
import { state } from './state.ts';

/** Whether an id belongs to a bot. The servers give bots ids in this range. */
export function getIsAIByUid(uid = 0): boolean {
  return uid >= 100_000 && uid <= 499_999;
}

/** Gives names to the bots at the desk. Names up to `maxAge` seconds old are reused. */
export async function setAIInfo(maxAge = 0): Promise<void> {
  const bots = state.deskPlayers.filter((player) => getIsAIByUid(player.uid));
  await Promise.all(
    bots.map(async (player) => {
      const reply = await hub.userManager.getAiRandomInfo(player.uid, maxAge);
      if (reply) player.nick = reply.name;
    }),
  );
}
