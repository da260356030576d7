import { type AssetKind, type AssetKinds, findAsset, substituteAsset } from '../../engine/assets/assets.ts';
import { openBundle } from '../../engine/assets/bundles.ts';
import { files } from '../../engine/assets/files.ts';
import { noteMissing } from '../../engine/assets/missingAssets.ts';
import { findPicture } from '../../engine/assets/pictures.ts';
import { log } from '../../engine/log.ts';
import type { Node } from '../../engine/Node.ts';
import type { Picture } from '../../engine/Picture.ts';
import { hub } from '../../hub.ts';
import { buildNode, type Element } from '../kit/layout.ts';

declare module '../../hub.ts' {
  interface Hub {
    assetHelper: AssetHelper;
  }
}

declare module '../../engine/assets/assets.ts' {
  interface AssetKinds {
    /** The layout of a window, a cell or an effect. */
    prefab: Element<any, any>;
  }
}

const RESOURCES_PREFIX = 'resources://';

/**
 * Loads assets by address: bundle, "://" and path. For those that can't be loaded, `load_res` returns a substitute or
 * null.
 */
export class AssetHelper {
  /** The web picture that each node has requested last. */
  readonly bindingMap = new WeakMap<Node, string>();
  readonly hand_tab: Node[] = [];

  /**
   * Loads a bundle, which is a part of the client's code and assets. An empty name stands for the one that is always
   * available.
   */
  async getBundle(name: string): Promise<{ name: string } | null> {
    const isOpen = await tryOpenBundle(name || 'resources');
    return isOpen ? { name } : null;
  }

  /** Loads an asset of this kind. Its address consists of a bundle, "://" and a path. */
  async load_res<Kind extends AssetKind>(address: string, kind: Kind): Promise<AssetKinds[Kind] | null> {
    const hasBundle = address.indexOf('://') > 0;
    if (!hasBundle) {
      log.warn('bundle err path', address);
      return null;
    }
    return (await loadAsset(address, kind)) as AssetKinds[Kind] | null;
  }

  /**
   * Loads a picture from the web, and rejects with null if that fails. If the picture arrives after the node has
   * requested another one, the promise never settles, so that the late picture can't replace the newer one.
   */
  async load_remote_img(url: string, _options?: { ext: string }, node?: Node | null): Promise<Picture | null> {
    // An empty address also cancels the node's previous request.
    if (node) this.bindingMap.set(node, url);

    if (!url) {
      log.info('url为空');
      return null;
    }

    const cached = findPicture(url) ?? hub.dovImageCache.imgMap.get(url);
    const image = cached ?? (await files.photo(url).catch(() => Promise.reject(null)));

    // While the picture was loading, the node may have requested another one.
    const isOutdated = node?.isValid && this.bindingMap.get(node) !== url;
    if (isOutdated) return new Promise(() => {});

    return hub.dovImageCache.getSpriteFrame(image);
  }

  /**
   * Returns the node of a hand that throws or points. The node is reused as long as it exists. Unused so far; for
   * tables on which hands move the tiles.
   */
  async load_hand(hand: number): Promise<Node | null> {
    const findHand = () => (this.hand_tab[hand]?.isValid ? this.hand_tab[hand] : null);
    const existingHand = findHand();
    if (existingHand) return existingHand;

    const layout = await this.load_res(`ab_hand${hand}://hand${hand}`, 'prefab');
    // Another request may have created the hand meanwhile.
    const isMissing = !findHand();
    if (layout && isMissing) this.hand_tab[hand] = buildNode(layout, `hand${hand}`);

    return findHand();
  }
}

/** Returns an asset, and loads its bundle first if necessary. If there is no such asset, returns a substitute or null. */
async function loadAsset(address: string, kind: AssetKind): Promise<AssetKinds[AssetKind] | null> {
  const cached = findAsset(kind, address);
  if (cached) return cached;

  const hasBundle = await tryOpenBundle(address);
  if (!hasBundle) return substituteAsset(kind, address);

  try {
    // The code of the bundle has registered its assets, except for files with texts or JSON.
    return findAsset(kind, address) ?? substituteAsset(kind, address) ?? (await readFile(address, kind));
  } catch (error) {
    log.warn('[AssetHelper] load_res() - bundle.load error. path: ', address, error);
    noteMissing(kind, address);
    return null;
  }
}

/** Loads the bundle at the beginning of an address. Returns false if that fails. */
async function tryOpenBundle(address: string): Promise<boolean> {
  try {
    await openBundle(address);
    return true;
  } catch (error) {
    log.warn('[AssetHelper] getBundle() - name: ', address.split('://')[0], error);
    return false;
  }
}

/** Reads a text or a JSON file. Assets of all other kinds are registered by the code. */
async function readFile(address: string, kind: AssetKind): Promise<any> {
  const isReadable = address.startsWith(RESOURCES_PREFIX) && (kind === 'text' || kind === 'json');
  if (!isReadable) throw new Error(`there is no ${kind} at this address`);

  const path = address.slice(RESOURCES_PREFIX.length);
  const text = await files.text(`/resources/${path}.txt`);
  return kind === 'json' ? JSON.parse(text) : text;
}
