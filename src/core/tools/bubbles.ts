import { app } from '../../engine/app.ts';
import { env } from '../../engine/env.ts';
import type { Vec3 } from '../../engine/math.ts';
import type { Node } from '../../engine/Node.ts';
import { sizeOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';

/**
 * Shows a bubble beside a node and fills it with a content of its own, such as an item's tip. It closes itself after
 * `delayClose` seconds, or stays when that is 0 or less.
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
  hub.uiManager.getUiFrm('UiCommonToast', (bubble) => {
    bubble.show();
    bubble.setViewUri(prefab, component, follow, alignMode, offset).then((content) => content?.show(showArgs));
    bubble.setDelayClose(delayClose);
    bubble.setClickableOutside(clickableOutside);
    bubble.setBgMask(0);
  });
}

/**
 * Gives `out` a field for every node from `root` down whose name holds an "@": "root@" the node itself,
 * "txt_cost@Label" its component of that name.
 */
export function autoBind<T extends object>(root: Node, out: T): T {
  root.walk((node) => {
    if (node.name.indexOf('@') < 1) return;
    const [field, kind] = node.name.split('@') as [string, string];
    (out as Record<string, unknown>)[field] = kind ? node.component(kind) : node;
  });
  return out;
}

/** Scales a picture of the design's size so that it covers its parent. */
export function resetScaleToParentNode(node: Node): void {
  if (!node.parent) return;
  const { width, height } = sizeOf(node.parent);
  const scale = Math.max(width / app.design.width, height / app.design.height);
  node.setScale(scale, scale, 1);
}

/** Empties a folder of the native shell, with all folders in it. */
export function removeAllFileWithPath(folder: string): void {
  if (!env.native) return;
  for (const file of hub.shellPictures.listFiles(folder)) hub.shellPictures.removeFile(file);
}
