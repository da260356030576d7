import { arrived, awaited } from '../../engine/assets/expected.ts';
import { claim } from '../../engine/claim.ts';
import type { Sprite } from '../../engine/widgets/Sprite.ts';
import { sizeOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import { box } from '../../ui/kit/brush.ts';
import { skin } from '../../ui/kit/skin.ts';

/** Stands where a picture will be; it can be seen on paper and on coloured grounds. */
const shape = skin('awaited', () => ({
  width: 80,
  height: 80,
  paint: (canvas) => {
    box(canvas, 0, 0, 80, 80, 18, '#9A6A3A', { alpha: 0.18 });
    box(canvas, 3, 3, 74, 74, 15, '#FFFFFF', { alpha: 0.4 });
  },
}));

/** Milliseconds in which a picture may still come. */
const PATIENCE = 60_000;

/** What each sprite was given last: the same again would only make it flicker. */
const addresses = new WeakMap<Sprite, string | undefined>();

/**
 * Shows a picture as large as the room allows, in its own proportions, and a pale shape until it comes; without an
 * address nothing. False when there is none.
 */
export async function showFitted(
  sprite: Sprite,
  url: string | undefined,
  [width, height]: readonly [number, number],
): Promise<boolean> {
  if (url && addresses.get(sprite) === url) return true;
  addresses.set(sprite, url);
  // `setStatic` has a claim of its own on the sprite.
  const still = claim(sprite, 'fitted');
  sprite.picture = null;
  if (url) {
    const side = 0.8 * Math.min(width, height);
    sizeOf(sprite.node).setSize(side, side);
    sprite.picture = shape;
    await hub.util_ui.setStatic(sprite, { url });
  }
  const { picture } = sprite;
  if (still() && picture && picture !== shape) {
    // It is known before it can be drawn.
    const loads = awaited(picture);
    if (loads.length) sprite.picture = shape;
    await arrived(loads, PATIENCE);
  }
  // Another one is on its way and says itself whether it came, or none is wanted any more.
  if (!still()) {
    if (!addresses.get(sprite)) sprite.picture = null;
    return true;
  }
  if (!picture || picture === shape) {
    sprite.picture = null;
    return !addresses.delete(sprite);
  }
  sprite.picture = picture;
  const scale = Math.min(width / picture.width, height / picture.height);
  sizeOf(sprite.node).setSize(picture.width * scale, picture.height * scale);
  return true;
}
