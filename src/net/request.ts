import { eventMananger } from '../core/events/EventMananger.ts';
import { EventName } from '../core/events/EventName.ts';
import { globalData } from '../core/state/GlobalData.ts';
import type { HallRequest } from '../core/wire/defineMessages.ts';
import { hub } from '../hub.ts';
import { createRequest } from './hall/hallBase.ts';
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
type RequestArguments<Fields> = keyof Fields extends never
  ? [fields?: Record<string, never>, options?: RequestOptions]
  : object extends Fields
    ? [fields?: Fields, options?: RequestOptions]
    : [fields: Fields, options?: RequestOptions];

/**
 * Sends a request to the hall, as in `request(Hall.claimTask, { task_id })`. Returns the response unchanged, including
 * refusals; null if none arrives in time, if the connection drops, or while signed out.
 */
export function request<Message extends HallRequest>(
  message: Message,
  ...[fields, options = {}]: RequestArguments<Message['fields']>
): Promise<Message['content'] | null> {
  if (!globalData.loginState) return Promise.resolve(null);

  const defaultTimeout = options.spends ? SPENDING_TIMEOUT : undefined;
  const { key = globalData.myUid, timeout = defaultTimeout } = options;
  const response = new Promise<Message['content'] | null>((resolve) => {
    const finish = (reply: Message['content'] | null) => {
      stopListening();
      resolve(reply);
    };

    const stopListening = eventMananger.AddListener(EventName.on_net_disconnect, () => finish(null));
    const handleReply = (reply: any) => {
      // The client itself sets an error code if no response arrives in time, or only an empty one.
      const isFailed = !!reply?.__retErr;
      finish(isFailed ? null : reply);
    };
    hub.msgHelper.sendMsg(key, 0, createRequest(message, fields), handleReply, timeout);
  });

  return options.spends ? followSpending(response) : response;
}
