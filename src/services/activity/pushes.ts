import { SCENE_TYPE } from '../../core/constants/SCENE_TYPE.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { sleep } from '../../core/timers/sleep.ts';
import type { HallContent } from '../../core/wire/hallMessages.ts';
import { handlePush, type PushHandlers } from '../../core/wire/pushes.ts';
import { hub } from '../../hub.ts';
import { isUpperEdgeNeeded } from '../../ui/forms/sceneForms.ts';
import { showForm } from '../../ui/forms/showForm.ts';

declare module '../../core/events/Events.ts' {
  interface Events {
    /**
     * A player at the table is in the shop. `waitEnd` is when the other players stop waiting for them, as a timestamp
     * in seconds.
     */
    fly_gotoPay: [waitEnd: number];
  }
}

/** How long to wait before checking again whether the tip about a completed task can be shown, in milliseconds. */
const RETRY_DELAY = 1000;

/**
 * Whether the tip about a completed task would cover something important: the login, the result of a hand, a window, a
 * puzzle, or the banner of an achievement.
 */
const mustTipWait = (): boolean =>
  !globalData.loginState ||
  hub.scenceManager.isAtEnd() ||
  isUpperEdgeNeeded() ||
  hub.uiManager.getUIVisible('uiAchieveTip');

async function showCollectedTip(message: HallContent<'collectionTaskCompleted'>): Promise<void> {
  const { myUid } = globalData;
  let mustWait = mustTipWait();
  while (mustWait) {
    await sleep(RETRY_DELAY);
    // Several tips may have been waiting. Each one stays visible until the player has read it.
    mustWait = mustTipWait() || hub.uiManager.getUIVisible('uiActCollectionTips');
  }

  const isSamePlayer = globalData.myUid === myUid;
  if (isSamePlayer) showForm('uiActCollectionTips', message);
}

const pushHandlers: PushHandlers = {
  collectionTaskCompleted: (message) => {
    hub.redPointHelper.setActValChange(message.act_id, 1);
    void showCollectedTip(message);
  },
  purchaseDelivered: () => {
    if (hub.scenceManager.isInGamesceen()) void hub.activityManager.checkStaticActive(SCENE_TYPE.SETTLEMENT);
  },
  deskPlayerWentShopping: ({ wait_to }) => eventMananger.sendEvent(EventName.fly_gotoPay, wait_to),
};

export const onActivityPush = (id: number, message: unknown) => handlePush(pushHandlers, id, message);
