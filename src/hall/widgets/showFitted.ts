import { claim } from '../../engine/claim.ts';
import type { Sprite } from '../../engine/widgets/Sprite.ts';
import { sizeOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';

/** What each sprite was given last: the same again would only make it flicker. */
const addresses = new WeakMap<Sprite, string | undefined>();

/**
 * Shows a picture as large as the room allows, in its own proportions; without an address nothing. False when there is
 * none.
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
  sprite.assign({ picture: null });
  if (url) await hub.util_ui.setStatic(sprite, { url });
  // Another one is on its way and says itself whether it came, or none is wanted any more.
  if (!still()) {
    if (!addresses.get(sprite)) sprite.picture = null;
    return true;
  }
  const { picture } = sprite;
  if (!picture) return !addresses.delete(sprite);
  const scale = Math.min(width / picture.width, height / picture.height);
  sizeOf(sprite.node).setSize(picture.width * scale, picture.height * scale);
  return true;
}
