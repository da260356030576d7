import { onOffManager } from '../../core/config/OnOffManager.ts';
import { hub } from '../../hub.ts';
import { request } from '../request.ts';

/** Shows a new player the gift that waits for him: one before his first hand, one after it. */
export async function offerFirstGifts(): Promise<void> {
  if (!onOffManager.getOnff('hall_happy')) return;
  const gifts = await request(117059, {});
  if (!gifts) return;
  const { is_reward_0: first, is_reward_1: second, all_ju: hands } = gifts;
  if (first === 1 && second === 1) return;
  if (hands === 0 ? first !== 1 : first !== 0) {
    hub.uiManager.getUiFrm('uiNewPlayerActivity', (form) => form.show(gifts));
  }
}
