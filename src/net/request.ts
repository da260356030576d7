import { eventMananger } from '../core/events/EventMananger.ts';
import { EventName } from '../core/events/EventName.ts';
import { globalData } from '../core/state/GlobalData.ts';
import type { HallId, HallReply, HallRequests } from '../core/wire/hallMessages.ts';
import { hub } from '../hub.ts';
import { hallMessage } from './hall/hallBase.ts';
import { followSpending, SPENDING_PATIENCE } from './spending.ts';

declare module '../hub.ts' {
  interface Hub {
    /** For the floors below the network. */
    request: typeof request;
  }
}

interface RequestOptions {
  /** Whom or what the request is about, when that isn't the player. */
  key?: number;
  /** Seconds. */
  timeout?: number;
  /** It takes something from the player or draws a prize: `null` then means that nobody knows whether it was done. */
  spends?: boolean;
}

/** Only a request that has to say something must bring fields. */
type Question<Id extends HallId> = object extends HallRequests[Id]
  ? [fields?: HallRequests[Id], options?: RequestOptions]
  : [fields: HallRequests[Id], options?: RequestOptions];

/**
 * Asks the hall; `core/wire/hall/` says what each message holds. The reply as it came, refusals included; null when none
 * comes in time, when the connection breaks and while logged out.
 */
export function request<Id extends HallId>(
  id: Id,
  ...[fields, options = {}]: Question<Id>
): Promise<HallReply<Id> | null> {
  if (!globalData.loginState) return Promise.resolve(null);
  const { key = globalData.myUid, spends, timeout = spends ? SPENDING_PATIENCE : undefined } = options;
  const asked = new Promise<HallReply<Id> | null>((done) => {
    const settle = (reply: HallReply<Id> | null) => {
      stop();
      done(reply);
    };
    const stop = eventMananger.AddListener(EventName.on_net_disconnect, () => settle(null));
    const answer = (reply: any) => settle(reply?.__retErr ? null : reply);
    hub.msgHelper.sendMsg(key, 0, hallMessage(id, fields), answer, timeout);
  });
  return spends ? followSpending(asked) : asked;
}
