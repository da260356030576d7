import { createActivityManager } from './ActivityManager.ts';
import { activityService } from './activityService.ts';
import { newgiftMgr } from './newgiftMgr.ts';
import { StrengHelper } from './StrengHelper.ts';

/**
 * Creates the services for activities, the gifts for new players, and tips. The order is that in which they must be
 * started.
 */
export const createActivityServices = () => ({
  activityService,
  activityManager: createActivityManager(),
  newgiftMgr,
  strenghelper: new StrengHelper(),
});
