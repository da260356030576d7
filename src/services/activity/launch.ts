import { ActiveType } from '../../core/constants/ActiveType.ts';
import { TaskType } from '../../core/constants/platformTasks.ts';
import { SCENE_TYPE } from '../../core/constants/SCENE_TYPE.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { ActivityEntry } from '../../core/wire/hall/activities.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { Api } from '../../core/wire/httpCalls.ts';
import { env } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { callApi } from '../../net/http/callApi.ts';
import { requestUntilAnswered } from '../../net/requestUntilAnswered.ts';
import { openForm } from '../../ui/forms/showForm.ts';

/**
 * Scene numbers of the mini-game platform: the game was opened through a card in a chat with a friend, or in a group.
 */
const FRIEND_CARD_SCENE = 1007;
const GROUP_CARD_SCENES = [1008, 1044];
/**
 * Platform tasks by the scene number with which the game was opened. Opening the game in this way shows that the player
 * has done the task.
 */
const TASK_BY_SCENE: Record<number, number | undefined> = {
  1001: TaskType.done_favorite,
  1089: TaskType.done_favorite,
  1023: TaskType.done_addToDesktop,
};
/**
 * Value of the parameter `t` that a link leaves in the clipboard if it has sent the player here from another
 * distribution channel of the game.
 */
const CHANNEL_REFERRAL = 103;

/** Whether the game was opened through a link to an activity of this type. */
const isLaunchedFor = (type: number) => hub.miniGame.getStartQuery().query.act_type === String(type);

/**
 * Called when the game returns to the foreground. The player may have used a link or an icon that belongs to an
 * activity.
 */
export async function checkTaskOver(): Promise<void> {
  const isReady = globalData.netState && globalData.loginState && hub.scenceManager.isInHall();
  if (!isReady || !env.miniGame) return;

  const { scene = 0 } = hub.miniGame.getStartQuery();
  const completedTask = TASK_BY_SCENE[scene];
  if (completedTask) void hub.activityManager.taskReprotGetReward(completedTask);

  if (isLaunchedFor(ActiveType.ActTypeFreeHongbao)) checkFreeHongbao(await getFreeCoinActivities());
  else hub.uiManager.HideFrm('UiActFreeHongbao');
}

async function getFreeCoinActivities(): Promise<ActivityEntry[]> {
  const { activityManager } = hub;
  const cachedActivities = activityManager.cacheSceneActMap.get(SCENE_TYPE.FREE_COINS);
  return cachedActivities ?? (await activityManager.checkStaticActive(SCENE_TYPE.FREE_COINS)) ?? [];
}

/** Reports to the server who has invited a new player. */
export function checkPullNewOver(): void {
  if (!globalData.isFirstLogin || !env.miniGame || !isLaunchedFor(ActiveType.ActTypePullNew)) return;
  const { act_id, uid } = hub.miniGame.getStartQuery().query;
  void requestUntilAnswered(Hall.reportInvitation, { act_id: Number(act_id) || 0, invite_uid: Number(uid) || 0 });
}

/**
 * Opens the free red envelope that another player has shared. `onClosed` runs when the envelope is closed, or at once
 * if none opens.
 */
export function checkFreeHongbao(activities: ActivityEntry[], onClosed?: () => void): void {
  const entry = activities.findLast(({ act_type }) => act_type === ActiveType.ActTypeFreeHongbao);
  const { scene = 0, query } = env.miniGame ? hub.miniGame.getStartQuery() : { query: {} as Record<string, string> };
  // Links to other activities also contain the `uid` of the player who shared them, but they name their own activity
  // type.
  const isEnvelopeLink = query.uid && (!query.act_type || isLaunchedFor(ActiveType.ActTypeFreeHongbao));
  if (!entry || !isEnvelopeLink) return void onClosed?.();

  // Only envelopes that were shared in a group can be opened.
  const isFromGroup = GROUP_CARD_SCENES.includes(scene);
  const hasDate = Number.parseInt(query.time ?? '', 10) > 0;
  if (isFromGroup && hasDate) {
    void openEnvelope(entry, onClosed);
    return;
  }

  if (isFromGroup) hub.UiToast.showToast('红包链接已失效');
  else if (scene === FRIEND_CARD_SCENE) hub.UiToast.showToast('通过群链接进游戏才能领红包哦~');

  onClosed?.();
}

/**
 * Opens the window of the free red envelope. If the window is already open and `onClosed` is missing, its earlier
 * callback is kept.
 */
async function openEnvelope(entry: ActivityEntry, onClosed?: () => void): Promise<void> {
  const form = await openForm('UiActFreeHongbao', entry, 1);
  if (!form) return onClosed?.();
  if (onClosed) form.setCloseCallBack(onClosed);
}

/**
 * Reports to the server if a link has sent the player here from another distribution channel of the game. The link
 * leaves its parameters in the clipboard.
 */
export async function checkGetOldUser(): Promise<void> {
  await hub.clipData.getClipData(async ({ t, channel }) => {
    if (Number(t) !== CHANNEL_REFERRAL) return;

    // Clear the clipboard at once, because the next check may come before the response.
    hub.GSdkHelper.setClipStr('');

    const response = await callApi(Api.reportReferral, { user_id: String(globalData.myUid), channel });
    log.debug('checkGetOldUser', response);
  });
}
