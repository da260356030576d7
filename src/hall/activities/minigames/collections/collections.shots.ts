/*
 * Lists functions that bring up the collection windows with fixed parameters, over the hall or
 * inside the activity centre.
 */
import { overHall } from '../../../../demo/enterHall.ts';
import { clock } from '../../../../engine/clock.ts';
import { hub } from '../../../../hub.ts';
import { inCentre } from '../../centre/centre.shots.ts';

const TYPES = [101, 118, 134];

export const shots = {
  uiActCollection_JieRi: overHall('uiActCollection_JieRi', { act_id: 2059 }),
  collectionInCentre: inCentre(2059),
  uiActCollectionTips: overHall('uiActCollectionTips', { task_name: '累计赢得三局', time: clock.now() / 1000 }),
  uiActHolidayCollection: async () => {
    await overHall('uiActHolidayCollection', { act_id: 919 })();
    // From here on, the manager answers with one activity for each of `TYPES`, whose number serves
    // as both id and type.
    hub.activityManager.getActiveTriggerList = async () => ({
      ret: 1,
      act_list: TYPES.map((act_type) => ({ act_id: act_type, act_type })),
    });
    await hub.activityManager.checkStaticActive(202);
  },
};
