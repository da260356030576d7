import { eventMananger } from './EventMananger.ts';
import { EventName } from './EventName.ts';

/** Reports an event to the analytics service. */
export function report(event: string, properties: object = {}): void {
  eventMananger.sendEvent(EventName.on_custom_shushu, event, properties);
}
