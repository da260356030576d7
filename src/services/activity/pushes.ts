import { SCENE_TYPE } from '../../core/constants/SCENE_TYPE.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import type { HallContent } from '../../core/wire/hallMessages.ts';
import { handlePush, type PushHandlers } from '../../core/wire/pushes.ts';
import { clock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { isUpperEdgeNeeded } from '../../ui/forms/sceneForms.ts';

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

function showCollectedTip(message: HallContent<'collectionTaskCompleted'>): void {
  // Wait if a hand has just ended, if a window or a puzzle is open, or if an achievement's banner is shown in the same
  // place.
  const mustWait = hub.scenceManager.isAtEnd() || isUpperEdgeNeeded() || hub.uiManager.getUIVisible('uiAchieveTip');
  if (mustWait) clock.after(RETRY_DELAY, () => showCollectedTip(message));
  else hub.uiManager.getUiFrm('uiActCollectionTips', (tips) => tips.show(message));
}

const pushHandlers: PushHandlers = {
  collectionTaskCompleted: (message) => {
    hub.redPointHelper.setActValChange(message.act_id, 1);
    showCollectedTip(message);
  },
  purchaseDelivered: () => {
    if (hub.scenceManager.isInGamesceen()) void hub.activityManager.checkStaticActive(SCENE_TYPE.SETTLEMENT);
  },
  deskPlayerWentShopping: ({ wait_to }) => eventMananger.sendEvent(EventName.fly_gotoPay, wait_to),
};

export const onActivityPush = (id: number, message: unknown) => handlePush(pushHandlers, id, message);
