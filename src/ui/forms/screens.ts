import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName, EventUIBase } from '../../core/events/EventName.ts';
import type { Stop } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { sceneForms } from './sceneForms.ts';
import type { UiFrmBase } from './UiFrmBase.ts';

/** A form that `covers` puts all beneath it out of sight, also what comes up there later; its closing brings it back. */
export const screens = {
  wake(): Stop {
    return eventMananger.AddListener(EventName.on_uibase_event, (what: string) => {
      if (what === EventUIBase.on_ui_open || what === EventUIBase.on_ui_close) cover();
    });
  },
};

function cover(): void {
  const forms = sceneForms();
  const top = forms.findLastIndex(({ node, covers, isCovered }) => covers && (node.active || isCovered));
  for (const [at, form] of forms.entries()) form.setCovered(at < top);
}

/** The player's way out of a screen, back to what it covers. The hall hears by which event he comes. */
export function leaveScreen(screen: UiFrmBase, arrival: string, ...details: unknown[]): void {
  // After a table it has yet to load.
  hub.uiManager.getUiFrm('UiHallMain', (hall) => {
    screen.hide();
    if (!hall.node.active && !hall.isCovered) hall.show();
    if (hall.node.active) hall.scheduleOnce(() => eventMananger.sendEvent(arrival, ...details));
  });
}
