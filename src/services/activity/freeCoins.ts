import { SCENE_TYPE } from '../../core/constants/SCENE_TYPE.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { successOrNull } from '../../core/tools/replies.ts';
import { serverTime } from '../../core/tools/serverTime.ts';
import { isToday } from '../../core/tools/today.ts';
import { ClaimState } from '../../core/wire/ClaimState.ts';
import type { ActivityEntry } from '../../core/wire/hall/activities.ts';
import { storage } from '../../engine/storage.ts';
import { hub } from '../../hub.ts';

/** The state of an activity that gives free coins, as shown on its button. */
export const CollectState = { ...ClaimState, OVER: 3 } as const;

/** Returns the `CollectState` of each of these activities that is available, or null if the request failed. */
export async function getActCollectBtnState(actIds: number[]) {
  const response = successOrNull(await hub.activityManager.getActiveTriggerList(SCENE_TYPE.FREE_COINS));
  return response && statesOf(response.act_list?.filter(({ act_id }) => actIds.includes(act_id)) ?? []);
}

const keyOf = (actId: number) => `coins_out_of_reach_${globalData.myUid}_${actId}`;

/**
 * Marks an activity whose free coins can't be claimed on this device. Until tomorrow, the activity isn't shown as
 * claimable.
 */
export function markUnavailable(actId: number): void {
  storage.set(keyOf(actId), `${serverTime.now()}`);
}

const isMarkedUnavailable = (actId: number) => isToday(Number(storage.get(keyOf(actId))));

/** Hides the activity's own red dot, which the server sends after every login, if nothing can be claimed on this device. */
export function hideUnavailableDot(actId: number): void {
  if (isMarkedUnavailable(actId)) hub.redPointHelper.setActValChange(actId, 0);
}

const statesOf = (entries: readonly ActivityEntry[]) =>
  entries.map(({ act_id, state = CollectState.NOT_YET }) => {
    const isUnavailable = state === CollectState.CLAIMABLE && isMarkedUnavailable(act_id);
    return { act_id, state: isUnavailable ? CollectState.NOT_YET : state };
  });

/** Shows red dots for the activities whose free coins can be claimed. */
export async function checkSpecialRedPoint(): Promise<void> {
  const response = successOrNull(await hub.activityManager.getActiveTriggerList(SCENE_TYPE.FREE_COINS));
  if (!response) return;

  // Activities that have ended are missing from the list, so their counts have to be reset first.
  hub.redPointHelper.resetFreeCoins();
  showFreeCoinDots(statesOf(response.act_list ?? []));
}

export function showFreeCoinDots(states: { act_id: number; state: number }[]): void {
  for (const { act_id, state } of states) {
    // `setFreeCoinRedPoint` adds to the number of the red dot, so clear it first by passing 0.
    hub.redPointHelper.setFreeCoinRedPoint(act_id, 0);
    if (state === CollectState.CLAIMABLE) hub.redPointHelper.setFreeCoinRedPoint(act_id, 1);
  }
}
