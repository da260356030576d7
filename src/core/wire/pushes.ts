import type { Stop } from '../../engine/clock.ts';
import { eventMananger } from '../events/EventMananger.ts';
import { EventName } from '../events/EventName.ts';
import type { HallMessage } from './defineMessages.ts';
import { findMessage, type Hall, type MessageName } from './hallMessages.ts';

/**
 * Calls the handler for each of these push messages, as in `onPush(Hall.bagChanged, ({ data }) => …)`. Returns a
 * function that stops listening.
 */
export const onPush = <Message extends HallMessage>(
  push: Message,
  handle: (message: Message['content']) => void,
): Stop =>
  eventMananger.AddListener(EventName.on_deal_hallmsg, (id, message) => {
    if (isPush(push, id, message)) handle(message);
  });

/** Whether a message received with the event `on_deal_hallmsg` is the given one. */
export const isPush = <Message extends HallMessage>(
  push: Message,
  id: number,
  _message: unknown,
): _message is Message['content'] => id === push.id;

/** Handlers of push messages, by the names of the messages in `Hall`. */
export type PushHandlers<Result = unknown> = {
  [Name in keyof typeof Hall]?: (message: (typeof Hall)[Name]['content']) => Result;
};

/** Passes a message received with the event `on_deal_hallmsg` to its handler, if there is one. */
export function handlePush<Result>(handlers: PushHandlers<Result>, id: number, message: unknown): Result | undefined {
  const name = findMessage(id)?.name as MessageName | undefined;
  if (!name) return undefined;
  return handlers[name]?.(message as never);
}
