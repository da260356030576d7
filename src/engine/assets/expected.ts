import { inTime } from '../inTime.ts';
import type { Node } from '../Node.ts';
import type { Picture } from '../Picture.ts';
import { Signal } from '../Signal.ts';
import { Label } from '../widgets/Label.ts';
import { Sprite } from '../widgets/Sprite.ts';

/** What will be shown soon. Painters get it ready, and add what they still wait for. */
export const expected = new Signal<[what: Picture | Label, loads: Promise<unknown>[]]>();

const PATIENCE = 3000;

/** Done when all that lies below a node can be drawn, pictures and fonts; on a slow line after a while. */
export async function readyToShow(root: Node): Promise<void> {
  const loads: Promise<unknown>[] = [];
  for (const { picture } of root.componentsBelow(Sprite)) if (picture) expected.emit(picture, loads);
  for (const label of root.componentsBelow(Label)) expected.emit(label, loads);
  if (loads.length) await inTime(Promise.allSettled(loads), PATIENCE).catch(() => {});
}
