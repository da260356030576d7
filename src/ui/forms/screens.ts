import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName, EventUIBase } from '../../core/events/EventName.ts';
import type { EventKey, Events } from '../../core/events/Events.ts';
import type { Stop } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { sceneForms } from './sceneForms.ts';
import type { UiFrmBase } from './UiFrmBase.ts';

/**
 * A form with `covers` hides everything below it, including forms that open there later. They are shown again when the
 * form closes.
 */
export const screens = {
  wake(): Stop {
    return eventMananger.AddListener(EventName.on_uibase_event, (...[kind]) => {
      if (kind === EventUIBase.on_ui_open || kind === EventUIBase.on_ui_close) updateCovered();
    });
  },
};

/** Hides all forms below the topmost screen, and shows those above it again. */
function updateCovered(): void {
  const forms = sceneForms();
  const isOpen = ({ node, isCovered }: UiFrmBase) => node.active || isCovered;
  // If no screen is open, the index is -1 and nothing is hidden.
  const topScreenIndex = forms.findLastIndex((form) => form.covers && isOpen(form));
  for (const [index, form] of forms.entries()) form.setCovered(index < topScreenIndex);
}

/**
 * Closes a screen that the player leaves, and returns to what is below it. If that is the hall, the event
 * `arrivalEvent` is sent.
 */
export function leaveScreen<Name extends EventKey>(
  screen: UiFrmBase,
  arrivalEvent: Name,
  ...details: Events[Name]
): void {
  // After a table, the hall has to load first.
  hub.uiManager.getUiFrm('UiHallMain', (hall) => {
    screen.hide();
    // If there is another screen in between, the hall is open but stays covered, which makes its node inactive.
    const isHallOpen = hall.node.active || hall.isCovered;
    if (!isHallOpen) hall.show();

    const isHallVisible = hall.node.active;
    if (isHallVisible) hall.scheduleOnce(() => eventMananger.sendEvent(arrivalEvent, ...details));
  });
}
