import { SCENE_TYPE } from '../../core/constants/SCENE_TYPE.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { isToday } from '../../core/tools/today.ts';
import { hub } from '../../hub.ts';

/** The day's popups: once a day, and after every start. The first tutorial is not disturbed. */
export async function checkLoginActShow(): Promise<void> {
  const manager = hub.activityManager;
  const before = manager.lastCheckActShowTime;
  const now = globalData.getServerTime();
  // Who begins with the tutorial has had enough for that day.
  if (!before) manager.lastCheckActShowTime = now;
  const isTold = globalData.isFirstGuide || hub.storyGuideHelper.isGuideIng;
  if (isTold || (before && isToday(before))) return;
  manager.lastCheckActShowTime = now;
  // What the centre had yesterday may be over, and it lacks what begins today.
  manager.act_center_list = null;
  const isShown = await manager.checkActiveShow(globalData.isFirstLogin_day ? SCENE_TYPE.TYPE_9 : SCENE_TYPE.TYPE_8);
  // The line was lost before any of them came: the next login asks again.
  if (!isShown && !globalData.loginState) manager.lastCheckActShowTime = before;
}
