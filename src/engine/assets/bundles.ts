import { trackLoad } from '../clock.ts';
import { refetchDamagedScripts } from './refetchScripts.ts';

interface BundlePart {
  name: string;
  load: () => Promise<unknown>;
  loading: Promise<unknown> | null;
}

const bundleParts: BundlePart[] = [];

/**
 * Declares which code belongs to a bundle, or to a part of one ("ui_game_base://hzxl"): `bundle('ui_hall', () =>
 * import('./hall/layouts.ts'))`. The code is loaded once, when something in the bundle is first requested, and
 * registers its assets then. Without `load` there is nothing to load.
 */
export function bundle(name: string, load: () => Promise<unknown> = async () => {}): void {
  bundleParts.push({ name, load, loading: null });
}

bundle('resources');

/**
 * Loads the code of a bundle, or all code that is needed for an asset's address, such as "ui_game_base://hzxl/score".
 * Rejects if no bundle matches, or if some of the code fails to load.
 */
export async function openBundle(address: string): Promise<void> {
  const matchingParts = bundleParts.filter(({ name }) => address === name || isInBundle(name, address));
  if (!matchingParts.length) throw new Error(`no bundle contains ${address}`);

  await Promise.all(matchingParts.map(loadOnce));
}

/** Loads the code of a bundle part, unless it was already loaded. After a failure, the next call tries again. */
function loadOnce(bundlePart: BundlePart): Promise<unknown> {
  bundlePart.loading ??= trackLoad(bundlePart.load()).catch((error) => {
    bundlePart.loading = null;
    void refetchDamagedScripts(error);
    throw error;
  });
  return bundlePart.loading;
}

/** Whether an asset's address belongs to a bundle, or to a part of one, which has a name like "ui_game_base://hzxl". */
function isInBundle(name: string, address: string): boolean {
  const isPart = name.includes('://');
  return address.startsWith(`${name}://`) || (isPart && address.startsWith(`${name}/`));
}
