import type { ActMainTagType } from '../../core/constants/activityKinds.ts';
import type { ActivityDetail, ActivityEntry } from '../../core/wire/hall/activities.ts';
import type { PopupContext } from '../../ui/forms/UiFrmBase.ts';

/** The activities that the server lists for a scene (`SCENE_TYPE`). */
export interface TriggerList {
  ret: number;
  err_id?: number;
  act_list?: ActivityEntry[];
  /** Not 0 if the activity popups continue after the player has bought something in one of them. */
  pop_after_join?: number;
}

/** The data of an activity for its button, its popup or its window. */
export interface ActBtnData {
  act_id: number;
  type: number;
  scene_id: number;
  canshow: boolean;
  canGet: boolean;
  /** Whether the next activity popups still open after the player has bought something in this one. */
  doNext: boolean;
  /** Parameters that describe the player's situation. Numbers are stored as strings. */
  parms?: object;
  /** The activity's details, kept for the next time its window opens. If missing, they are fetched at that point. */
  detail_data?: ActivityDetail | null;
  /** The push message with which the server has recommended the activity. */
  shushuActData?: PopupContext;
  /** The activity's tab in the activity center. */
  main_tag?: ActMainTagType;
  /**
   * Set if the activity opens as a page inside another window. The value is the scene (`SCENE_TYPE`) whose activities
   * that window shows.
   */
  act_scene?: number;
  /** Type and subtype, used to find the activity if `act_id` is missing or no longer valid. */
  act_Type?: number;
  act_subType?: number;
}

/**
 * Maps each type of activity (`ActiveType`) to the data that the server sends for it as `act_data`. The entries are in
 * `src/hall/activities/activityData.ts`. The compiler checks them in the activity's window and in the local hall.
 */
// biome-ignore lint/suspicious/noEmptyInterface: filled by declaration merging
export interface ActivityData {}

/** Members that the window of an activity has in addition to those of every window. */
export interface ActivityWindow {
  /** Whether the player has bought or claimed something since the window opened. */
  isGotReward?: boolean;
  /** Called once, when the activity's window has closed. */
  onHideCallBack?: (() => void) | null;
}

/**
 * Sent with `on_actbtn_visible_change`: the activities of a scene in the server's order, for the bars that show them as
 * buttons.
 */
export interface ButtonsChange {
  scene_id: number;
  dataMap: Map<number, ActBtnData>;
  sortArr: number[];
}
