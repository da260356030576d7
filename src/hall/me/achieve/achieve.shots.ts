/*
 * Opens the achievement windows in prepared states, with claim statuses that vary by page or a
 * long queue of banners.
 */
import { ClaimState } from '../../../core/wire/ClaimState.ts';
import { enterHall } from '../../../demo/enterHall.ts';
import { openForm } from '../../../demo/shots.ts';
import { hub } from '../../../hub.ts';

const STATUSES = Object.values(ClaimState);

/** Enters the hall and gives the first achievements of the pages different statuses. */
async function enterWithAchievements(): Promise<void> {
  await enterHall();
  await hub.achieveMgr.reqAchieveData();

  for (const [index, page] of hub.achieveMgr.achieve_Curr_All.entries()) {
    const [firstEntry] = page;
    if (firstEntry) firstEntry.status = STATUSES[index % STATUSES.length]!;
  }

  // The windows read the manager's lists, and `UiAchieveMain` fetches again when it opens. A real
  // reply would overwrite the statuses set above; null leaves the lists alone.
  hub.achieveMgr.reqAchieveData = async () => null;
}

export const shots = {
  UiAchieveMain: async () => {
    await enterWithAchievements();
    await openForm('UiAchieveMain');
  },
  uiAchieveLevel: async () => {
    await enterWithAchievements();
    await openForm('uiAchieveLevel');
  },
  uiAchieveTip: async () => {
    await enterHall();
    // A banner takes 0.3 + 0.4 + 0.6 + 0.3 = 1.6 seconds, so twenty keep one running for about 32
    // seconds.
    await openForm('uiAchieveTip', Array(20).fill({ id: 411 }));
  },
};
