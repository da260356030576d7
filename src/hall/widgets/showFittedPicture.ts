import { preloadAssets, waitForLoads } from '../../engine/assets/preloading.ts';
import type { Picture } from '../../engine/Picture.ts';
import { trackLatest } from '../../engine/trackLatest.ts';
import type { Sprite } from '../../engine/widgets/Sprite.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { drawBox } from '../../ui/kit/brush.ts';
import { skin } from '../../ui/kit/skin.ts';
import { loadPicture } from '../../ui/util/Util_UI.ts';

/** Shown in place of a picture that is still loading. Visible on paper and on colored backgrounds. */
const placeholder = skin('awaited', () => ({
  width: 80,
  height: 80,
  paint: (canvas) => {
    drawBox(canvas, 0, 0, 80, 80, 18, '#9A6A3A', { alpha: 0.18 });
    drawBox(canvas, 3, 3, 74, 74, 15, '#FFFFFF', { alpha: 0.4 });
  },
}));

type Size = readonly [width: number, height: number];

/** How long to wait for a picture, in milliseconds. */
const LOAD_TIMEOUT = 60_000;

/** The last address given to each sprite. Loading the same picture again would only make it flicker. */
const lastAddresses = new WeakMap<Sprite, string | undefined>();

/**
 * Scales a picture to fit the given size, and shows a pale shape until it has loaded. Without an address nothing is
 * shown. Returns false if there is no such picture.
 */
export async function showFittedPicture(sprite: Sprite, url: string | undefined, size: Size): Promise<boolean> {
  const isSamePicture = !!url && lastAddresses.get(sprite) === url;
  if (isSamePicture) return true;

  const isCurrent = trackLatest(sprite);
  lastAddresses.set(sprite, url);
  sprite.picture = null;
  if (!url) return false;

  showPlaceholder(sprite, size);
  const picture = await loadPicture(url, sprite.node);
  // The picture has been found, but its file may still be loading.
  if (picture && isCurrent()) await waitForLoads(preloadAssets(picture), LOAD_TIMEOUT);

  // A later call for the same sprite decides what it shows, and reports whether that could be loaded.
  if (!isCurrent()) return true;

  if (!picture) {
    sprite.picture = null;
    lastAddresses.delete(sprite);
    return false;
  }

  showScaled(sprite, picture, size);
  return true;
}

function showPlaceholder(sprite: Sprite, [width, height]: Size): void {
  const side = 0.8 * Math.min(width, height);
  transformOf(sprite.node).setSize(side, side);
  sprite.picture = placeholder;
}

function showScaled(sprite: Sprite, picture: Picture, [width, height]: Size): void {
  sprite.picture = picture;
  const scale = Math.min(width / picture.width, height / picture.height);
  transformOf(sprite.node).setSize(picture.width * scale, picture.height * scale);
}
