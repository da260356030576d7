/*
 * Reacts to server messages that concern activities by looking up a handler under the message's
 * numeric ID.
 */
import { SCENE_TYPE } from '../../core/constants/SCENE_TYPE.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { hub } from '../../hub.ts';
import { PAID } from '../pay/order.ts';

const pushes: Record<number, ((message: any) => void) | undefined> = {
  // A collection has gained something.
  8713: (message) => {
    hub.redPointHelper.setActValChange(message.act_id, 1);
    hub.uiManager.getUiFrm('uiActCollectionTips', (tips) => tips.show(message));
  },
  // The buttons are only fetched again while the player is in a game scene; elsewhere this message
  // changes nothing here.
  [PAID]: () => {
    if (hub.scenceManager.isInGamesceen()) void hub.activityManager.checkStaticActive(SCENE_TYPE.TYPE_11);
  },
  // A knocked-out player at the table is off to the shop.
  46102: ({ wait_to }) => eventMananger.sendEvent(EventName.fly_gotoPay, wait_to),
};

/**
 * IDs without a handler are ignored, so callers can pass on every message unfiltered.
 */
export const onActivityPush = (id: number, message: unknown) => pushes[id]?.(message);
