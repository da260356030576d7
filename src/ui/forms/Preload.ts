import type { AssetKind } from '../../engine/assets/assets.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import type { UiFrmBase } from './UiFrmBase.ts';

/**
 * Kinds of assets that can be loaded before a form opens: from a bundle, from the resource server, or a picture at a
 * full address.
 */
export const downType = { loadBundle: 0, remoteBundle: 1, remoteImage: 2 } as const;

const TIMEOUT_SECONDS = 10;

/** The assets that a form needs before it opens. Loading them only fills the caches. */
export class Preload {
  private readonly records = new Map<string, { type: number; resType: string }>();

  add(url: string, type: number, resType: string): void {
    this.records.set(url, { type, resType });
  }

  /** Calls `onReady` when all loads have ended, successfully or not, but after 10 seconds at the latest. */
  run(form: UiFrmBase, onReady: () => void): void {
    const loads = Array.from(this.records, ([url, { type, resType }]) => loadAsset(url, type, resType));
    if (!loads.length) {
      onReady();
      return;
    }

    const allLoaded = Promise.all(loads);
    const timeout = form.wait(TIMEOUT_SECONDS);
    void Promise.race([allLoaded, timeout]).then(onReady);
  }
}

/** Resolves once an asset has loaded or couldn't be loaded. */
async function loadAsset(url: string, type: number, resType: string): Promise<void> {
  const asset = await startLoad(url, type, resType).catch(() => null);
  if (!asset) log.info('资源获取失败', url);
}

/** Loads an asset. `type` is a value of `downType`, and `resType` the kind of the asset or the extension of the file. */
function startLoad(url: string, type: number, resType: string): Promise<unknown> {
  if (type === downType.loadBundle) return hub.assetHelper.load_res(url, resType as AssetKind);
  if (type === downType.remoteBundle) return hub.remoteAssetsHelper.load_res(url, resType);
  if (type === downType.remoteImage) return hub.assetHelper.load_remote_img(url, { ext: '.png' });

  // With an unknown type, the load never ends, so the form opens after the time limit.
  log.debug('preShow error', type, url);
  return new Promise(() => {});
}
