import { showNoReply } from '../../core/tools/errorMessages.ts';
import { showNotOpenYet } from '../../core/tools/showNotOpenYet.ts';
import { withWaitingOverlay } from '../../core/tools/withWaitingOverlay.ts';
import type { ActivityDetail } from '../../core/wire/hall/activities.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import type { WindowName } from '../../ui/forms/Forms.ts';
import { UI_CONFIG } from '../../ui/forms/UI_CONFIG.ts';
import { readJsonText } from '../shared/jsonText.ts';
import type { ActBtnData } from './activityTypes.ts';
import { ACTIVITY_KINDS } from './kinds.ts';

/** The methods with which a window shows an activity. The first belongs to windows that show activities as pages. */
interface ActivityHost {
  showActContent(actId: number): void;
  show(entry: ActBtnData): void;
}

/**
 * Opens the activity's window. Returns false if it can't be opened, for example because the activity has ended, or
 * because a hand has begun in the meantime.
 */
export async function checkAndShowActUi(
  name: WindowName,
  entry: ActBtnData | null | undefined,
  extraFields: object = {},
): Promise<boolean> {
  if (!entry) {
    log.debug('checkAndShowActUi without an activity', name);
    return false;
  }

  const isHidden = hub.activityManager.trackHiding();
  entry.detail_data ||= await withWaitingOverlay(findDetails(entry, extraFields));
  if (isHidden() || !hasDetailsOrShowWhy(entry.detail_data)) return false;
  if (!UI_CONFIG[name]) {
    showNotOpenYet();
    return false;
  }

  const form = await hub.uiManager.getUiFrmPromise(name);
  if (!form || isHidden()) return false;

  showInWindow(form as unknown as ActivityHost, entry);
  return true;
}

/** Shows the activity as one page of the window if `act_scene` is set, otherwise as the window's whole content. */
function showInWindow(form: ActivityHost, entry: ActBtnData): void {
  if (entry.act_scene) form.showActContent(entry.act_id);
  else form.show(entry);
}

/**
 * Returns whether the activity's details are available. If not, shows a message with the reason: null means that the
 * activity has ended, and undefined that there was no response.
 */
export function hasDetailsOrShowWhy(detail: ActivityDetail | null | undefined): detail is ActivityDetail {
  if (detail === null) hub.UiToast.showToast('活动已结束');
  else if (!detail) showNoReply();
  return !!detail;
}

/**
 * Fetches the activity's details. If its ID is missing or no longer valid, looks for an activity of the same type and
 * stores its ID in the entry.
 */
async function findDetails(entry: ActBtnData, extraFields: object) {
  const { act_id, scene_id, act_Type, act_subType } = entry;
  const detail = act_id ? await hub.activityService.getActiveDetail(act_id, extraFields) : null;
  if (detail) return detail;

  const canSearchByType = scene_id && act_Type !== undefined;
  if (!canSearchByType) return detail;

  const activity = await hub.activityManager.getActiveInfoByScence(scene_id, act_Type, act_subType);
  if (!activity) return activity;

  entry.act_id = activity.act_id;
  return hub.activityService.getActiveDetail(activity.act_id, extraFields);
}

type Open = (window: WindowName, fields: object) => Promise<boolean>;

/** Opens the activity's own window. Returns whether it has opened. `open` can replace the function that opens it. */
export async function openActivity(
  entry: ActBtnData,
  open: Open = (window, fields) => checkAndShowActUi(window, entry, fields),
): Promise<boolean> {
  const kind = ACTIVITY_KINDS[entry.type];
  const ownWindow = kind?.window;
  if (!ownWindow) {
    log.error('未配置 ActivityBtnEnter::onClickActivityBtn()', entry.type);
    return false;
  }

  const detailFields = kind.detail?.() ?? {};
  if (kind.parms) entry.parms = kind.parms();

  const hasSingleWindow = typeof ownWindow === 'string';
  if (hasSingleWindow) return open(ownWindow, detailFields);

  // If this type of activity has several windows, its current details determine which one opens.
  const isHidden = hub.activityManager.trackHiding();
  entry.detail_data = await withWaitingOverlay(hub.activityService.getActiveDetail(entry.act_id, detailFields));
  if (isHidden() || !hasDetailsOrShowWhy(entry.detail_data)) return false;

  const activityData = readJsonText(entry.detail_data?.act_data) ?? {};
  const window = ownWindow(activityData);
  return window ? open(window, detailFields) : false;
}
