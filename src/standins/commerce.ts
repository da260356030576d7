/*
 * Runs both factories once, when this module is first imported, so all importers share the same
 * instances.
 */
import { createActivities } from '../services/activity/activities.ts';
import { createShop } from '../services/shop/shop.ts';

/** Until `boot.ts` creates and wakes them. */
export const { shopService, shopHelper, PropHelper, shopPayHelper, shopManager } = createShop();
export const { activityService, activityManager, newgiftMgr, strenghelper } = createActivities();
