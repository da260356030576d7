import { enterHall } from '../../../demo/enterHall.ts';
import { hub } from '../../../hub.ts';
import { openActivity } from '../../../services/activity/opening.ts';

/** Opens an activity the way its button in the hall does. */
export const openedByButton =
  (actId: number, scene = 5) =>
  async () => {
    await enterHall();
    await hub.activityManager.checkStaticActive(scene);
    const entry = hub.activityManager.getBtnData(scene, actId);
    if (!entry) throw new Error(`the local hall doesn't list activity ${actId} for scene ${scene}`);
    await openActivity(entry);
  };
