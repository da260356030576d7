import { ActMainTagType } from '../../core/constants/activityKinds.ts';
import { SCENE_TYPE } from '../../core/constants/SCENE_TYPE.ts';
import { successOrShowFailure } from '../../core/tools/replies.ts';
import { showNotOpenYet } from '../../core/tools/showNotOpenYet.ts';
import { trackLatestTap } from '../../core/tools/taps.ts';
import { withWaitingOverlay } from '../../core/tools/withWaitingOverlay.ts';
import type { ActivityEntry } from '../../core/wire/hall/activities.ts';
import { hub } from '../../hub.ts';
import { UI_CONFIG } from '../../ui/forms/UI_CONFIG.ts';

/** The activities in the activity center, by tab. */
export interface CentreLists {
  acitve_list: ActivityEntry[];
  welfare_list: ActivityEntry[];
  notice_list: ActivityEntry[];
  /** The ID of the activity that is shown first when the activity center opens. */
  default_actid?: number;
}

/**
 * Returns the activities of the activity center. They are only fetched if they aren't stored yet. Returns null if the
 * request failed.
 */
export async function getActivityCenterList(): Promise<CentreLists | null> {
  const manager = hub.activityManager;
  if (manager.act_center_list) return manager.act_center_list;

  const response = successOrShowFailure(await hub.activityService.getActivityCenterList());
  if (!response) return null;

  const activitiesOf = (tab: ActMainTagType) => response.lists.find((list) => list.page === tab)?.act_list ?? [];
  const lists: CentreLists = {
    acitve_list: activitiesOf(ActMainTagType.Act),
    welfare_list: activitiesOf(ActMainTagType.Welfare),
    notice_list: activitiesOf(ActMainTagType.Notice),
  };

  storeWithTabs(lists);
  manager.act_center_list = lists;

  return lists;
}

/** Stores the data of the listed activities, together with the tab of the activity center that each belongs to. */
function storeWithTabs({ acitve_list, welfare_list, notice_list }: CentreLists): void {
  const activities = [...acitve_list, ...welfare_list, ...notice_list];
  const dataById = hub.activityManager.packageDatas(activities, SCENE_TYPE.ACTIVITY_CENTRE);
  const setTab = (list: ActivityEntry[], tab: ActMainTagType) => {
    for (const { act_id } of list) dataById.get(act_id)!.main_tag = tab;
  };

  // An activity that is listed several times belongs to the first of its tabs, which is therefore set last.
  setTab(notice_list, ActMainTagType.Notice);
  setTab(welfare_list, ActMainTagType.Welfare);
  setTab(acitve_list, ActMainTagType.Act);
}

/** Fetches the activities of the activity center again, and opens it. */
export async function showActivityCenter(): Promise<void> {
  if (!UI_CONFIG.UiActMain) return void showNotOpenYet();

  const isCurrent = trackLatestTap();
  hub.activityManager.act_center_list = null;

  const lists = await withWaitingOverlay(getActivityCenterList(), undefined, isCurrent);
  if (!lists) return;

  // Without this ID, the activity center chooses the activity that it shows first.
  delete lists.default_actid;
  hub.uiManager.getUiFrm('UiActMain', (centre) => isCurrent() && centre.show(lists));
}
