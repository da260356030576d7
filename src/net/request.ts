import { eventMananger } from '../core/events/EventMananger.ts';
import { EventName } from '../core/events/EventName.ts';
import { globalData } from '../core/state/GlobalData.ts';
import { hub } from '../hub.ts';
import { hallMessage } from './hall/hallBase.ts';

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
}

/**
 * Asks the hall. The reply as it came, refusals included; null when none comes in time, when the connection breaks
 * and while logged out.
 */
export function request<Reply = any>(id: number, fields?: object, options: RequestOptions = {}): Promise<Reply | null> {
  if (!globalData.loginState) return Promise.resolve(null);
  return new Promise((done) => {
    const settle = (reply: Reply | null) => {
      stop();
      done(reply);
    };
    const stop = eventMananger.AddListener(EventName.on_net_disconnect, () => settle(null));
    const answer = (reply: any) => settle(reply?.__retErr ? null : reply);
    hub.msgHelper.sendMsg(options.key ?? globalData.myUid, 0, hallMessage(id, fields), answer, options.timeout);
  });
}
