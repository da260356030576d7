import type { ActMainTagType } from '../../core/constants/activityKinds.ts';
import type { ActivityDetail, ActivityEntry } from '../../core/wire/hall/activities.ts';
import type { PopupContext } from '../../ui/forms/UiFrmBase.ts';

/** The activities that the server lists for a scene (`SCENE_TYPE`). */
export interface TriggerList {
  ret: number;
  err_id?: number;
  act_list?: ActivityEntry[];
  /** Whether the next popups still open after a purchase. */
  pop_after_join?: number;
}

/** The data of an activity for its button, its popup or its window. */
export interface ActBtnData {
  act_id: number;
  type: number;
  scene_id: number;
  canshow: boolean;
  canGet: boolean;
  /** Whether the next popups still open after a purchase in this one. */
  doNext: boolean;
  /** The request parameters that describe the situation. Numbers are stored as strings. */
  parms?: object;
  /** Details kept for the next time the window opens. If missing, they are fetched at that point. */
  detail_data?: ActivityDetail | null;
  /** The push message that requested the activity. */
  shushuActData?: PopupContext;
  /** The activity's tab in the activity centre. */
  main_tag?: ActMainTagType;
  /** If set, the activity is shown inside the opened window, as a page of this scene. */
  act_scene?: number;
  /** Used to find the activity if `act_id` isn't known. */
  act_Type?: number;
  act_subType?: number;
}

/** Members that the window of an activity has in addition to those of every form. */
export interface ActivityWindow {
  /** Whether the player has bought or claimed something since the window opened. */
  isGotReward?: boolean;
  /** Called once, when the window has closed. */
  onHideCallBack?: (() => void) | null;
}

/** Event data: the activities of a scene in the server's order, for the bars that show them. */
export interface ButtonsChange {
  scene_id: number;
  dataMap: Map<number, ActBtnData>;
  sortArr: number[];
}
