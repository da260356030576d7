import { enterHall } from '../../../demo/enterHall.ts';
import { hub } from '../../../hub.ts';

export const shots = {
  lobby: async () => {
    await enterHall();
    const lobby = await hub.uiManager.getUiFrmPromise('UiGoldMain');
    lobby!.show({ rule_ids: [403, 401], left_active: true });
  },
};
