/*
 * Sends analytics events over the bus and declares their arguments; while nothing listens,
 * `sendEvent` returns and the report is lost.
 */
import { eventMananger } from './EventMananger.ts';
import { EventName } from './EventName.ts';

declare module './Events.ts' {
  interface Events {
    on_custom_shushu: [event: string, properties?: object];
  }
}

/** Reports an event to the analytics service. */
export function report(event: string, properties: object = {}): void {
  eventMananger.sendEvent(EventName.on_custom_shushu, event, properties);
}
