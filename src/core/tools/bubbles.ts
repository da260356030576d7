import type { Vec3 } from '../../engine/math.ts';
import type { Node } from '../../engine/Node.ts';
import { hub } from '../../hub.ts';

/** Side of a node on which a bubble is placed (`alignMode`). */
export const BubbleSide = { LEFT: 0, ABOVE: 1, RIGHT: 2, BELOW: 3 } as const;

/**
 * Shows a bubble next to a node and fills it with content of its own, such as an item's tip. It closes after
 * `delayClose` seconds, or stays open if that is 0 or less.
 */
export function commonPropToast(
  prefab: string,
  component: string,
  showArgs: unknown,
  follow: Node | null,
  alignMode: number,
  delayClose = 2,
  clickableOutside = false,
  _ignored?: unknown,
  offset: Vec3 = { x: 0, y: 0, z: 0 },
): void {
  const fillContent = (content: unknown) => (content as { show(view: unknown): void } | null)?.show(showArgs);

  hub.uiManager.getUiFrm('UiCommonToast', (bubble) => {
    bubble.show();
    bubble.setViewUri(prefab, component, follow, alignMode, offset).then(fillContent);
    bubble.setDelayClose(delayClose);
    bubble.setClickableOutside(clickableOutside);
    bubble.setBgMask(0);
  });
}
