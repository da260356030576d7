import { inTime } from '../inTime.ts';
import type { Node } from '../Node.ts';
import type { Picture } from '../Picture.ts';
import { Signal } from '../Signal.ts';
import type { Material } from '../space/Material.ts';
import { MeshRenderer } from '../space/MeshRenderer.ts';
import { Label } from '../widgets/Label.ts';
import { Sprite } from '../widgets/Sprite.ts';

/** What will be shown soon. Painters get it ready, and add what they still wait for. */
export const expected = new Signal<[what: Picture | Label | Material, loads: Promise<unknown>[]]>();

const PATIENCE = 3000;

/** What still keeps things below a node from being drawn: pictures and fonts. */
export function missingBelow(root: Node): Promise<unknown>[] {
  const loads: Promise<unknown>[] = [];
  for (const { picture } of root.componentsBelow(Sprite)) if (picture) expected.emit(picture, loads);
  for (const { face } of root.componentsBelow(MeshRenderer)) if (face) expected.emit(face, loads);
  for (const label of root.componentsBelow(Label)) expected.emit(label, loads);
  return loads;
}

/** Done when all of it has come; on a slow line after a while. */
export async function arrived(loads: Promise<unknown>[], patience = PATIENCE): Promise<void> {
  if (loads.length) await inTime(Promise.allSettled(loads), patience).catch(() => {});
}

/** Done when all that lies below a node can be drawn. */
export const readyToShow = (root: Node): Promise<void> => arrived(missingBelow(root));
