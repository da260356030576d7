import { eventMananger } from '../core/events/EventMananger.ts';
import { EventName } from '../core/events/EventName.ts';
import { globalData } from '../core/state/GlobalData.ts';
import { showNoReply } from '../core/tools/errorMessages.ts';
import type { HallRequest } from '../core/wire/defineMessages.ts';
import { clock } from '../engine/clock.ts';
import { hub } from '../hub.ts';
import { createRequest } from './hall/hallBase.ts';
import { SPENDING_TIMEOUT } from './spending.ts';

/**
 * Sends the request again after every login until the server responds. Resolves to null if another account signs in
 * first.
 */
export function requestUntilAnswered<Message extends HallRequest>(
  message: Message,
  fields: Message['fields'],
): Promise<Message['content'] | null> {
  return new Promise((resolve) => {
    const finish = (response: Message['content'] | null) => {
      stopListening();
      resolve(response);
    };
    const stopListening = eventMananger.AddListener(EventName.on_account_change, () => finish(null));

    const onReply = (reply: any) => {
      // The client itself sets `__retErr` if the response is empty. That counts as a refusal without a reason.
      const isEmpty = !!reply?.__retErr;
      finish(isEmpty ? { ret: 0 } : reply);
    };

    const module = 0;
    // The request is kept until a response arrives, so its timeout doesn't matter.
    const timeout = 0;
    const keepForLogin = true;
    hub.msgHelper.sendMsg(globalData.myUid, module, createRequest(message, fields), onReply, timeout, keepForLogin);
  });
}

/**
 * Waits for the response to a request that was sent with `requestUntilAnswered`. Shows an error and resolves to null if
 * there is still no response although the connection has been up for a long time.
 */
export function reportIfUnanswered<Reply>(pendingReply: Promise<Reply | null>): Promise<Reply | null> {
  return new Promise((resolve) => {
    // `connections` counts how many times the client has connected. If the number hasn't changed since the last check,
    // the same connection has been up all the time.
    let previousConnections = hub.msgHelper.connections;
    const stopChecking = clock.every(1000 * SPENDING_TIMEOUT, () => {
      const { connections } = hub.msgHelper;
      const hasStayedConnected = globalData.loginState && connections === previousConnections;
      previousConnections = connections;
      if (!hasStayedConnected) return;

      showNoReply();
      stopChecking();
      resolve(null);
    });

    void pendingReply.then((response) => {
      stopChecking();
      resolve(response);
    });
  });
}
