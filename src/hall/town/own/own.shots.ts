import { globalData } from '../../../core/state/GlobalData.ts';
import { enterTown, inTown } from '../../../demo/enterTown.ts';
import { setSession } from '../../../demo/setSession.ts';
import { openForm } from '../../../demo/shots.ts';
import { hub } from '../../../hub.ts';
import { TownChangeType } from '../rules/kinds.ts';
import { busyStreet } from '../town.shots.ts';
import type { UiCityMain } from './UiCityMain.ts';

/**
 * Opens the player's own town, with buildings in different states. `hour` is the hour of the day, which decides whether
 * the town is shown at night.
 */
async function openBusy(hour = 12): Promise<UiCityMain> {
  setSession({ getNowTimeHours: () => hour });
  await enterTown();
  const building_info = busyStreet(3);
  const town = { city_grade: 3, building_info, user_grade: 7, total_grade: 20, user_star: 37, vip_gold_add: 20 };
  Object.assign(hub.townBaseManager.getLocalTownData(globalData.myUid), town);
  return (await openForm('UiCityMain'))!;
}

export const shots = {
  UiCityMain: () => openBusy(),
  townNew: inTown('UiCityMain'),
  townNight: () => openBusy(21),
  UiTownUp: async () => {
    await openBusy();
    await openForm('UiTownUp');
  },
  /** The celebration after the player has earned the last star of a street. */
  streetEnd: async () => {
    const form = await openBusy();
    const up_reward = [{ prop_id: 70001, prop_num: 1 }];
    const push = {
      change_type: TownChangeType.STREET_COMPLETED,
      new_user_grade: 20,
      new_city_grade: 4,
      building_change: [],
      up_reward,
    };
    form.levelUp.celebrate(push, () => {});
  },
};
