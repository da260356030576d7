import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName, EventUIBase } from '../../core/events/EventName.ts';
import { resting } from '../../engine/animation/resting.ts';
import { app } from '../../engine/app.ts';
import type { Node } from '../../engine/Node.ts';
import { hub } from '../../hub.ts';
import { LAYER, UI_CONFIG } from './UI_CONFIG.ts';
import { UiFrmBase } from './UiFrmBase.ts';
import { coversScreen } from './windowKeys.ts';

/** Figures behind a window that covers the screen stand still: they would have the whole screen drawn all the time. */
export const restBelow = {
  wake(): void {
    app.sceneChanged.on(() => resting.clear());
    eventMananger.AddListener(EventName.on_uibase_event, (what: string) => {
      if (what === EventUIBase.on_ui_open || what === EventUIBase.on_ui_close) findResting();
    });
  },
};

function findResting(): void {
  const forms = hub.uiManager.uiRoot.children.filter((node) => node.active && node.component(UiFrmBase));
  const top = forms.findLastIndex(isCurtain);
  resting.clear();
  for (const node of forms.slice(0, Math.max(top, 0))) resting.add(node);
}

/** A sign of waiting covers, too, but a hall that stood still behind it would seem dead. */
const isCurtain = (node: Node) =>
  (UI_CONFIG[node.name]?.layer ?? 0) < LAYER.guide && coversScreen(node.component(UiFrmBase)!);
