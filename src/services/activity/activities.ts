import { createActivityManager } from './ActivityManager.ts';
import { activityService } from './activityService.ts';
import { newgiftMgr } from './newgiftMgr.ts';
import { StrengHelper } from './StrengHelper.ts';

/** The single instances of activities and of what greets the player, in the order in which they are to be woken. */
export const createActivities = () => ({
  activityService,
  activityManager: createActivityManager(),
  newgiftMgr,
  strenghelper: new StrengHelper(),
});
