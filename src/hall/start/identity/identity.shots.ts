import { globalData } from '../../../core/state/GlobalData.ts';
import { enterHall, overHall } from '../../../demo/enterHall.ts';
import { openForm } from '../../../demo/shots.ts';

export const shots = {
  provenIdentity: overHall('uiVerify'),
  uiVerify: async () => {
    await enterHall();
    globalData.card_ID = '';
    await openForm('uiVerify');
  },
};
