/*
 * Prepares demo shots of the town lists. The task list gets one stamp of the current time in
 * seconds, so its second task appears done and the others open.
 */
import { enterTown, inTown } from '../../../demo/enterTown.ts';
import { openForm } from '../../../demo/shots.ts';
import { clock } from '../../../engine/clock.ts';

export const shots = {
  UiTownNotice: async () => {
    await enterTown();
    await openForm('UiCityMain');
    await openForm('UiTownNotice');
  },
  UiTownTask: inTown('UiTownTask', { t1: 0, t2: Math.floor(clock.now() / 1000), t3: 0, t4: 0, t5: 0 }),
  UiRank: inTown('UiRank'),
};
