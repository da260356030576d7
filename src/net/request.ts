import { eventMananger } from '../core/events/EventMananger.ts';
import { EventName } from '../core/events/EventName.ts';
import { globalData } from '../core/state/GlobalData.ts';
import type { HallId, HallReply, HallRequests } from '../core/wire/hallMessages.ts';
import { hub } from '../hub.ts';
import { hallMessage } from './hall/hallBase.ts';
import { followSpending, SPENDING_TIMEOUT } from './spending.ts';

declare module '../hub.ts' {
  interface Hub {
    /** For modules in lower layers, which can't import the network layer. */
    request: typeof request;
  }
}

interface RequestOptions {
  /** ID of the player or item that the request is about. By default, this is the signed-in player. */
  key?: number;
  /** How long to wait for the response, in seconds. */
  timeout?: number;
  /**
   * The request takes something from the player or draws a prize. If the response is `null`, it is unknown whether that
   * has happened.
   */
  spends?: boolean;
}

/** `fields` can be left out only if the request has no required ones. */
type RequestArguments<Id extends HallId> = object extends HallRequests[Id]
  ? [fields?: HallRequests[Id], options?: RequestOptions]
  : [fields: HallRequests[Id], options?: RequestOptions];

/**
 * Sends a request to the hall; `core/wire/hall/` defines the contents of each message. Returns the response unchanged,
 * including refusals; null if none arrives in time, if the connection drops, or while signed out.
 */
export function request<Id extends HallId>(
  id: Id,
  ...[fields, options = {}]: RequestArguments<Id>
): Promise<HallReply<Id> | null> {
  if (!globalData.loginState) return Promise.resolve(null);
  const { key = globalData.myUid, spends, timeout = spends ? SPENDING_TIMEOUT : undefined } = options;
  const response = new Promise<HallReply<Id> | null>((done) => {
    const finish = (reply: HallReply<Id> | null) => {
      stopListening();
      done(reply);
    };
    const stopListening = eventMananger.AddListener(EventName.on_net_disconnect, () => finish(null));
    const callback = (reply: any) => finish(reply?.__retErr ? null : reply);
    hub.msgHelper.sendMsg(key, 0, hallMessage(id, fields), callback, timeout);
  });
  return spends ? followSpending(response) : response;
}
