import { trackLoad } from '../clock.ts';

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
  const matching = bundleParts.filter(({ name }) => address === name || isInBundle(name, address));
  if (!matching.length) throw new Error(`no bundle contains ${address}`);

  await Promise.all(
    matching.map((bundlePart) => {
      bundlePart.loading ??= trackLoad(bundlePart.load()).catch((error) => {
        bundlePart.loading = null;
        throw error;
      });
      return bundlePart.loading;
    }),
  );
}

function isInBundle(name: string, address: string): boolean {
  return address.startsWith(`${name}://`) || (name.includes('://') && address.startsWith(`${name}/`));
}
