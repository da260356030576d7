import { combineStops } from '../../core/events/combineStops.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName, EventUIBase } from '../../core/events/EventName.ts';
import { pausedNodes } from '../../engine/animation/pausedNodes.ts';
import { app } from '../../engine/app.ts';
import type { Stop } from '../../engine/clock.ts';
import { shownForms } from './sceneForms.ts';
import { LAYER } from './UI_CONFIG.ts';
import type { UiFrmBase } from './UiFrmBase.ts';
import { coversScreen } from './windowKeys.ts';

/**
 * Stops animated figures behind a window that covers the screen, because they would cause the whole screen to be
 * redrawn all the time.
 */
export const restBelow = {
  wake(): Stop {
    return combineStops(
      app.sceneChanged.on(() => pausedNodes.clear()),
      eventMananger.AddListener(EventName.on_uibase_event, (...[kind]) => {
        if (kind === EventUIBase.on_ui_open || kind === EventUIBase.on_ui_close) pauseCovered();
      }),
    );
  },
};

/** Pauses all forms below the topmost one that covers the screen, and only those. */
function pauseCovered(): void {
  const forms = shownForms();
  // If no form covers the screen, the index is -1 and nothing is paused.
  const topCoverIndex = forms.findLastIndex(isCovering);

  pausedNodes.clear();
  for (const [index, { node }] of forms.entries()) {
    if (index < topCoverIndex) pausedNodes.add(node);
  }
}

/** The name of the window or screen that is in front of the player. */
export const frontForm = (): string | undefined => shownForms().findLast(isCovering)?.node.name;

/**
 * Forms from the layer `guide` up don't count, even if they cover the screen. If the animations behind a waiting screen
 * stopped, the hall would seem frozen.
 */
const isCovering = (form: UiFrmBase) => form.layer < LAYER.guide && coversScreen(form);
