import { enterHall } from '../../../demo/enterHall.ts';
import { openForm } from '../../../demo/shots.ts';
import { hub } from '../../../hub.ts';

const reached = async () => {
  await enterHall();
  await hub.achieveMgr.reqAchieveData();
  for (const [at, page] of hub.achieveMgr.achieve_Curr_All.entries()) if (page[0]) page[0].status = at % 3;
  hub.achieveMgr.reqAchieveData = async () => null;
};

export const shots = {
  UiAchieveMain: async () => {
    await reached();
    await openForm('UiAchieveMain');
  },
  uiAchieveLevel: async () => {
    await reached();
    await openForm('uiAchieveLevel');
  },
  uiAchieveTip: async () => {
    await enterHall();
    await openForm('uiAchieveTip', Array(20).fill({ id: 411 }));
  },
};
