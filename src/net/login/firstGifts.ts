import { onOffManager } from '../../core/config/OnOffManager.ts';
import { successOrNull } from '../../core/tools/replies.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { hub } from '../../hub.ts';
import { request } from '../request.ts';

/**
 * Returns a function that shows the gift that is due for a new player, or null if none is. There is one gift before the
 * first hand and one after it.
 */
export async function firstGifts(): Promise<(() => void) | null> {
  if (!onOffManager.getOnff('hall_happy')) return null;

  const gifts = successOrNull(await request(Hall.getNewPlayerGifts, {}));
  if (!gifts) return null;

  const hasClaimedFirst = gifts.is_reward_0 === 1;
  const hasClaimedSecond = gifts.is_reward_1 === 1;
  const hasPlayed = gifts.all_ju > 0;
  const isFirstDue = !hasPlayed && !hasClaimedFirst;
  const isSecondDue = hasPlayed && hasClaimedFirst && !hasClaimedSecond;
  if (!isFirstDue && !isSecondDue) return null;

  const form = await hub.uiManager.getUiFrmPromise('uiNewPlayerActivity');

  return form && (() => form.show(gifts));
}
