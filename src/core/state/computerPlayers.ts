import { hub } from '../../hub.ts';
import { state } from './state.ts';
import type { DeskPlayer } from './tableRecords.ts';

/** Whether an id belongs to a bot. The servers give bots ids in this range. */
export function getIsAIByUid(uid = 0): boolean {
  return uid >= 100_000 && uid <= 499_999;
}

/** Gives names to the bots at the desk. Names up to `maxAge` seconds old are reused. */
export async function setAIInfo(maxAge = 0): Promise<void> {
  const setName = async (bot: DeskPlayer) => {
    const reply = await hub.userManager.getAiRandomInfo(bot.uid, maxAge);
    if (reply) bot.nick = reply.name;
  };

  const bots = state.deskPlayers.filter((player) => getIsAIByUid(player.uid));
  await Promise.all(bots.map(setName));
}
