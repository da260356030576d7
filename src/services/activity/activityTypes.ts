import type { ActMainTagType } from '../../core/constants/activityKinds.ts';
import type { ActivityDetail, ActivityEntry } from '../../core/wire/hall/activities.ts';
import type { PopupContext } from '../../ui/forms/UiFrmBase.ts';

/** What the server lists for a scene (`SCENE_TYPE`). */
export interface TriggerList {
  ret: number;
  err_id?: number;
  act_list?: ActivityEntry[];
  /** The popups go on after a purchase. */
  pop_after_join?: number;
}

/** An activity on its way to a button, a popup or its window. */
export interface ActBtnData {
  act_id: number;
  type: number;
  scene_id: number;
  canshow: boolean;
  canGet: boolean;
  /** The popups go on after a purchase in this one. */
  doNext: boolean;
  /** What was said of the situation that it is for; numbers are texts. */
  parms?: object;
  /** Kept for the next opening; without it the window's opener asks. */
  detail_data?: ActivityDetail | null;
  /** The push that asked for it. */
  shushuActData?: PopupContext;
  /** The activity centre's tab. */
  main_tag?: ActMainTagType;
  /** Shown inside the window that is opened, as a page of this scene. */
  act_scene?: number;
  /** By which it is found where `act_id` isn't known. */
  act_Type?: number;
  act_subType?: number;
}

/** What every activity's window has beyond a form. */
export interface ActivityWindow {
  /** The player bought or claimed something since it opened. */
  isGotReward?: boolean;
  /** Runs once, when it has closed. */
  onHideCallBack?: (() => void) | null;
}

/** Raised with the entries of a scene, in the server's order, for the bars that show them. */
export interface ButtonsChange {
  scene_id: number;
  dataMap: Map<number, ActBtnData>;
  sortArr: number[];
}
