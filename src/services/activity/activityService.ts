import { AppConfig } from '../../core/config/AppConfig.ts';
import { D } from '../../core/config/D.ts';
import { TaskType } from '../../core/constants/platformTasks.ts';
import { successOrNull } from '../../core/tools/replies.ts';
import { retryUntilReply } from '../../core/tools/retryUntilReply.ts';
import { ActivityAction, type ActivityDetail } from '../../core/wire/hall/activities.ts';
import { Hall, type HallReply, type RequestFields } from '../../core/wire/hallMessages.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { request } from '../../net/request.ts';
import { reportIfUnanswered, requestUntilAnswered } from '../../net/requestUntilAnswered.ts';
import type { TriggerList } from './activityTypes.ts';

declare module '../../hub.ts' {
  interface Hub {
    activityService: typeof activityService;
  }
}

/** The server's action type for each platform task. */
const TASK_ACTIONS: Record<number, number | undefined> = {
  [TaskType.done_favorite]: ActivityAction.FAVORITE_ADDED,
  [TaskType.done_subscribe]: ActivityAction.SUBSCRIBED,
  [TaskType.done_addToDesktop]: ActivityAction.PUT_ON_DESKTOP,
  [TaskType.done_serviceGetReward]: ActivityAction.SERVICE_ASKED,
  [TaskType.done_TofraGift]: ActivityAction.GIFT_CODE,
};
/** Error code of the server: the reported action was already counted. */
const ALREADY_COUNTED = 1008021;

/** Lists of activities that are being fetched, by the parameters of the request as JSON. */
const pendingLists = new Map<string, Promise<TriggerList | null>>();

async function fetchList(message: RequestFields<'getSceneActivities'>): Promise<TriggerList | null> {
  const response = await retryUntilReply(() => request(Hall.getSceneActivities, message));
  if (response?.err_id) log.debug('getActiveTriggerList', response.err_id);
  return response;
}

/**
 * Requests about activities. Unless stated otherwise, they return the server's response unchanged, or null without one.
 */
export const activityService = {
  /**
   * Claims a reward or performs an action in the activity. With `keepForLogin`, the request survives a dropped
   * connection, and the player sees an error if there is no response although the connection works.
   */
  getActiveReward(
    fields: RequestFields<'claimActivityReward'>,
    timeout = 5,
    keepForLogin = false,
  ): Promise<HallReply<'claimActivityReward'> | null> {
    // Don't reuse a list that is still pending, because it may not take this claim into account.
    pendingLists.clear();

    if (!keepForLogin) return request(Hall.claimActivityReward, fields, { timeout });
    return reportIfUnanswered(requestUntilAnswered(Hall.claimActivityReward, fields));
  },

  /** Fetches the activities for a scene. Requests with the same parameters share one response while it is pending. */
  getActiveTriggerList(message: RequestFields<'getSceneActivities'>): Promise<TriggerList | null> {
    const key = JSON.stringify(message);
    const pending = pendingLists.get(key);
    if (pending) return pending;

    const list = fetchList(message).finally(() => {
      // Keep the entry if a newer request has replaced this one.
      if (pendingLists.get(key) === list) pendingLists.delete(key);
    });
    pendingLists.set(key, list);

    return list;
  },

  /**
   * Fetches the details of an activity. Returns null if the activity has ended, and undefined if there was no response.
   */
  async getActiveDetail(act_id: number, extra: object = {}, timeout = 5): Promise<ActivityDetail | null | undefined> {
    const response = await retryUntilReply(() => request(Hall.getActivityDetail, { act_id, ...extra }, { timeout }));
    const detail = successOrNull(response);
    if (!detail) log.debug('getActiveDetail', act_id);
    return response ? detail : undefined;
  },

  /** Reports a platform task (`TaskType`) as done. */
  async reportTaskDone(actId: number, taskType: number, extra: object = {}) {
    const action = TASK_ACTIONS[taskType];
    if (action) return activityService.reportActionDone(actId, action, extra);
    log.debug('reportTaskDone', taskType);
    return null;
  },

  /**
   * Reports something that the player has done for an activity; `action_type` is an `ActivityAction`. Returns null if
   * the server refuses it, and undefined if there was no response. An action that the server has already counted isn't
   * treated as a failure.
   */
  async reportActionDone(act_id: number, action_type: number, extra: object = {}) {
    const response = await request(Hall.reportActivityAction, {
      act_id,
      action_type,
      apk_id: AppConfig.ApkID,
      ...extra,
    });
    if (!response) return undefined;

    const isCounted = successOrNull(response) || response.err_id === ALREADY_COUNTED;
    if (isCounted) return response;

    activityService.errTips(response.err_id);
    return null;
  },

  getActivityCenterList: () => request(Hall.getActivityCenterList, { apk_id: AppConfig.ApkID }),

  errTips(errorId: number | undefined): void {
    const errorText = errorId && D.errorCode[errorId]?.errorInfo;
    if (errorText) hub.UiToast.showToast(errorText, 2);
  },

  /** Notifies the other players at the table that this player is going to the shop, so that they wait. */
  goldFlyToShop: (desk_id: number) => request(Hall.reportShopVisit, { desk_id }),

  /**
   * Claims relief coins for a player of the battle rooms who has run out of coins. `watch_adv` is 1 after an
   * advertisement and 2 without one.
   */
  getSubsidyBgbjg: (watch_adv: number, window_flag = 1) => request(Hall.claimBattleRelief, { watch_adv, window_flag }),
  getSubsidyBgbjgNum: () => request(Hall.getBattleReliefCount),
};
