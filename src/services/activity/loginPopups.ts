import { SCENE_TYPE } from '../../core/constants/SCENE_TYPE.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { isToday } from '../../core/tools/today.ts';
import { hub } from '../../hub.ts';

/** Opens the day's activities as popups: once a day and after every start of the client, but not during a tutorial. */
export async function checkLoginActShow(): Promise<void> {
  const manager = hub.activityManager;
  const previousTime = manager.lastCheckActShowTime;
  const isFirstCheck = !previousTime;
  if (!isFirstCheck && isToday(previousTime)) return;

  const now = globalData.getServerTime();
  const isInTutorial = globalData.isFirstGuide || hub.storyGuideHelper.isGuideIng;
  if (isInTutorial) {
    // A player who starts with the tutorial sees no activity popups until the next day or the next start of the client.
    if (isFirstCheck) manager.lastCheckActShowTime = now;
    return;
  }

  manager.lastCheckActShowTime = now;
  // Yesterday's activities may have ended, and today's are missing from the stored lists of the activity center.
  manager.act_center_list = null;

  const scene = globalData.isFirstLogin_day ? SCENE_TYPE.FIRST_LOGIN : SCENE_TYPE.LATER_LOGIN;
  const isShown = await manager.checkActiveShow(scene);
  // If the connection dropped before any activity popup opened, the next login tries again.
  if (!isShown && !globalData.loginState) manager.lastCheckActShowTime = previousTime;
}
