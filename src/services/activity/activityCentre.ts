import { ActMainTagType } from '../../core/constants/activityKinds.ts';
import { SCENE_TYPE } from '../../core/constants/SCENE_TYPE.ts';
import { successOrShowFailure } from '../../core/tools/replies.ts';
import { showNotOpenYet } from '../../core/tools/showNotOpenYet.ts';
import { trackLatestTap } from '../../core/tools/taps.ts';
import type { ActivityEntry } from '../../core/wire/hall/activities.ts';
import { hub } from '../../hub.ts';
import { UI_CONFIG } from '../../ui/forms/UI_CONFIG.ts';

/** The activities in the activity centre, by tab. */
export interface CentreLists {
  acitve_list: ActivityEntry[];
  welfare_list: ActivityEntry[];
  notice_list: ActivityEntry[];
  /** The activity that is shown first. */
  default_actid?: number;
}

/** Fetches the lists once and keeps them until the player opens the centre. Returns null if the request failed. */
export async function getActivityCenterList(): Promise<CentreLists | null> {
  const manager = hub.activityManager;
  if (manager.act_center_list) return manager.act_center_list;
  const response = successOrShowFailure(await hub.activityService.getActivityCenterList());
  if (!response) return null;
  const activitiesOf = (tag: number) => response.lists.find((list) => list.page === tag)?.act_list ?? [];
  const { Act, Welfare, Notice } = ActMainTagType;
  const tabs = [Act, Welfare, Notice].map((tag) => [tag, activitiesOf(tag)] as const);
  const entries = manager.packageDatas(
    tabs.flatMap(([, list]) => list),
    SCENE_TYPE.ACTIVITY_CENTRE,
  );
  for (const [main_tag, list] of tabs.toReversed()) {
    for (const { act_id } of list) Object.assign(entries.get(act_id)!, { main_tag });
  }
  manager.act_center_list = {
    acitve_list: activitiesOf(Act),
    welfare_list: activitiesOf(Welfare),
    notice_list: activitiesOf(Notice),
  };
  return manager.act_center_list;
}

export async function showActivityCenter(): Promise<void> {
  if (!UI_CONFIG.UiActMain) return void showNotOpenYet();
  const isCurrent = trackLatestTap();
  hub.activityManager.act_center_list = null;
  const lists = await getActivityCenterList();
  if (!lists) return;
  // Clear the activity that an earlier popup may have preselected.
  delete lists.default_actid;
  hub.uiManager.getUiFrm('UiActMain', (centre) => isCurrent() && centre.show(lists));
}
