import { eventMananger } from './EventMananger.ts';
import { EventName } from './EventName.ts';

/** Tells the analytics what happens. */
export function report(event: string, properties: object = {}): void {
  eventMananger.sendEvent(EventName.on_custom_shushu, event, properties);
}
