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

/** What still keeps these things from being drawn. */
export function awaited(...things: (Picture | Label | Material)[]): Promise<unknown>[] {
  const loads: Promise<unknown>[] = [];
  for (const thing of things) expected.emit(thing, loads);
  return loads;
}

/** The same for all that lies below a node: pictures and fonts. */
export function missingBelow(root: Node): Promise<unknown>[] {
  const pictures = root.componentsBelow(Sprite).flatMap(({ picture }) => picture ?? []);
  const faces = root.componentsBelow(MeshRenderer).flatMap(({ face }) => face ?? []);
  return awaited(...pictures, ...faces, ...root.componentsBelow(Label));
}

/** Done when all of it has come; on a slow line after a while. */
export async function arrived(loads: Promise<unknown>[], patience = PATIENCE): Promise<void> {
  if (loads.length) await inTime(Promise.allSettled(loads), patience).catch(() => {});
}

/** Done when all that lies below a node can be drawn. */
export const readyToShow = (root: Node): Promise<void> => arrived(missingBelow(root));
