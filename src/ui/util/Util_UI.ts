import { D } from '../../core/config/D.ts';
import { DurationType, ItemType, isPermanent } from '../../core/constants/items.ts';
import { formatTime_obj } from '../../core/tools/times.ts';
import type { Skeleton } from '../../engine/animation/Skeleton.ts';
import { log } from '../../engine/log.ts';
import type { Node } from '../../engine/Node.ts';
import type { Picture } from '../../engine/Picture.ts';
import { trackLatest } from '../../engine/trackLatest.ts';
import type { Label } from '../../engine/widgets/Label.ts';
import type { Sprite } from '../../engine/widgets/Sprite.ts';
import { hub } from '../../hub.ts';
import type { ItemRow } from '../../services/player/items.ts';

declare module '../../hub.ts' {
  interface Hub {
    util_ui: Util_UI;
  }
}

declare module '../../services/player/items.ts' {
  interface ItemRow {
    /** For skins, the unit of `duringTime`: a value of `DurationType`. */
    duringType?: number;
    duringTime?: number;
  }
}

/** What a configuration table contains about a picture or an effect. */
export interface Display {
  /** Address in a bundle, on the resource server or on the web. */
  url?: string;
  /** Name of the frame in an atlas. */
  name?: string;
  aninname?: string;
  pos?: readonly number[];
  scale?: readonly number[];
}

/**
 * The address of the picture that each sprite shows. If it is requested again the picture stays, because it would
 * flicker otherwise.
 */
const shownUrls = new WeakMap<Sprite, string | undefined>();

/** Shows pictures, effects and texts that are described in configuration tables. */
export class Util_UI {
  /**
   * Shows a picture from an atlas. The sprite is hidden until the atlas has loaded. Unused so far; for tables whose
   * pictures are parts of an atlas.
   */
  async setSpriteFromAtlas(sprite: Sprite, { url = '', name = '' }: Display): Promise<void> {
    const isCurrent = trackLatest(sprite);
    sprite.node.active = false;

    const atlas = await hub.assetHelper.load_res(url, 'atlas');
    if (!atlas || !isCurrent()) return;

    sprite.node.active = true;
    sprite.picture = atlas.frame(name);
  }

  /**
   * Shows an animated effect, which is hidden until it has loaded and then plays in a loop. Unused so far; for effects
   * that are described in a configuration table.
   */
  async setEff(skeleton: Skeleton, config: Display): Promise<void> {
    const isCurrent = trackLatest(skeleton);
    skeleton.node.active = false;

    const figure = config.url ? await hub.assetHelper.load_res(config.url, 'skeleton') : null;
    if (!figure || !isCurrent()) return;

    skeleton.node.active = true;
    skeleton.figure = figure;
    skeleton.play(config.aninname || 'animation', true);
    this.setStyle(skeleton.node, config);
  }

  /**
   * Shows a picture. Until it has loaded, the sprite shows `placeholder`, which is the old picture by default. Returns
   * true once the picture is shown.
   */
  async setStatic(sprite: Sprite, config: Display, placeholder = sprite.picture): Promise<boolean> {
    const isCurrent = trackLatest(sprite);

    // If the sprite already shows this picture, the picture stays. Otherwise, it would flicker.
    const isAlreadyShown = !!config.url && shownUrls.get(sprite) === config.url;
    if (!isAlreadyShown) {
      shownUrls.delete(sprite);
      sprite.picture = placeholder;
    }

    const picture = await loadPicture(config.url, sprite.node);
    if (!picture || !isCurrent()) return false;

    sprite.node.active = true;
    sprite.picture = picture;
    shownUrls.set(sprite, config.url);
    this.setStyle(sprite.node, config);

    return true;
  }

  /**
   * Shows a picture from the resource server in one part of a figure. Unused so far; for figures that show a picture
   * chosen by the operator.
   */
  async replaceSpine(skeleton: Skeleton, [part]: readonly [part: string, picture: string], url: string): Promise<void> {
    const isCurrent = trackLatest(skeleton, part);
    const picture = await loadFromServer(url);
    if (picture && isCurrent()) skeleton.part(part).picture = picture;
  }

  /** Applies position and scale. Missing numbers are 0 for the position, and 1 for the scale. */
  setStyle(node: Node, { pos, scale }: Display): void {
    if (pos) node.setPosition(pos[0] || 0, pos[1] || 0, pos[2] || 0);
    if (scale) node.setScale(scale[0] || 1, scale[1] || 1, scale[2] || 1);
  }

  /** Shows on a badge how long a skin lasts. For other items, the badge is hidden. */
  setItemDressTimeStr(node: Node | null, label: Label | null, itemId: number): void {
    const item = D.itemList[itemId];
    if (!node || !label || !item) return;

    const isSkin = item.itemType === ItemType.DRESS;
    label.text = isSkin ? durationText(item) : '';
    node.active = !!label.text;
  }
}

/** Returns how long a skin lasts, in two lines. Empty if its duration is unknown. */
function durationText(skin: ItemRow): string {
  if (isPermanent(skin)) return '永\n久';

  const { duringType, duringTime = 0 } = skin;
  if (duringType === DurationType.SECONDS) return largestUnit(duringTime);
  if (duringType === DurationType.DAYS) return `${duringTime}\n天`;
  return '';
}

/** Returns the days, or for shorter times the hours or minutes. The badge only has room for one number. */
function largestUnit(seconds: number): string {
  const { d: days, h: hours, m: minutes } = formatTime_obj(seconds);
  if (days) return `${days}\n天`;
  return hours ? `${hours}\n时` : `${minutes}\n分`;
}

/** Loads a picture from the resource server or the web. Returns null if it can't be loaded. */
export async function loadPicture(url = '', node: Node): Promise<Picture | null> {
  // Addresses on the web contain "http". All others are files on the resource server.
  const isOnResourceServer = !!url && !url.includes('http');
  if (isOnResourceServer) return loadFromServer(url);

  // An empty address has no picture, but cancels the node's previous request.
  try {
    return await hub.assetHelper.load_remote_img(url, { ext: '.png' }, node);
  } catch {
    log.info('no picture', url);
    return null;
  }
}

async function loadFromServer(address: string): Promise<Picture | null> {
  const picture: Picture | null = await hub.remoteAssetsHelper.load_res(address, '.png');
  return hub.dovImageCache.getSpriteFrame(picture);
}
