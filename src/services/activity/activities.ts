import { createActivityManager } from './ActivityManager.ts';
import { activityService } from './activityService.ts';
import { newgiftMgr } from './newgiftMgr.ts';
import { StrengHelper } from './StrengHelper.ts';

/**
 * Creates the single instances for activities, newcomers' gifts and tips, in the order in which they must be started.
 */
export const createActivityServices = () => ({
  activityService,
  activityManager: createActivityManager(),
  newgiftMgr,
  strenghelper: new StrengHelper(),
});
