import type { Node } from '../Node.ts';
import type { Picture } from '../Picture.ts';
import { Signal } from '../Signal.ts';
import type { Material } from '../space/Material.ts';
import { MeshRenderer } from '../space/MeshRenderer.ts';
import { Label } from '../widgets/Label.ts';
import { Sprite } from '../widgets/Sprite.ts';
import { withTimeout } from '../withTimeout.ts';

/**
 * Sent before something is shown, so that its files can load first. The 2D and 3D renderers add a promise to `loads`
 * for each file that still has to load.
 */
export const preloadRequested = new Signal<[what: Picture | Label | Material, loads: Promise<unknown>[]]>();

const LOAD_TIMEOUT = 3000;

/** Returns promises for everything that still has to load before these assets can be drawn. */
export function preloadAssets(...assets: (Picture | Label | Material)[]): Promise<unknown>[] {
  const loads: Promise<unknown>[] = [];
  for (const asset of assets) preloadRequested.emit(asset, loads);
  return loads;
}

/** Like `preloadAssets`, for the pictures and fonts of a node and of everything below it. */
export function loadsBelow(root: Node): Promise<unknown>[] {
  // Sprites without a picture and meshes without a material are left out.
  const pictures = root.componentsBelow(Sprite).flatMap(({ picture }) => picture ?? []);
  const materials = root.componentsBelow(MeshRenderer).flatMap(({ face, back }) => [face, back]);
  const usedMaterials = new Set(materials.filter((material) => !!material));
  const labels = root.componentsBelow(Label);
  return preloadAssets(...pictures, ...usedMaterials, ...labels);
}

/** Resolves when everything has loaded, or after `timeout` milliseconds on a slow connection. */
export async function waitForLoads(loads: Promise<unknown>[], timeout = LOAD_TIMEOUT): Promise<void> {
  if (loads.length) await withTimeout(Promise.allSettled(loads), timeout).catch(() => {});
}

/** Resolves when a node and everything below it can be drawn, or after a few seconds on a slow connection. */
export const readyToShow = (root: Node): Promise<void> => waitForLoads(loadsBelow(root));
