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
  const { is_reward_0: first, is_reward_1: second, all_ju: hands } = gifts;
  const isDue = hands === 0 ? first !== 1 : first !== 0;
  if (!isDue || (first === 1 && second === 1)) return null;
  const form = await hub.uiManager.getUiFrmPromise('uiNewPlayerActivity');
  return form && (() => form.show(gifts));
}
