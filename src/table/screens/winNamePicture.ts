import { pictureAt } from '../../engine/assets/pictures.ts';
import { preloadAssets } from '../../engine/assets/preloading.ts';
import type { Picture } from '../../engine/Picture.ts';
import { withTimeout } from '../../engine/withTimeout.ts';
import { winSignPicture } from './winSigns.ts';

/** How long to wait for the lettering, in milliseconds. An announcement is over after a second. */
const PICTURE_TIMEOUT = 500;

/**
 * Returns the lettering for an announced name. Null if there is none or it doesn't load in time; the name is then
 * written as text.
 */
export async function loadWinNamePicture(name: string): Promise<Picture | null> {
  const sign = winSignPicture(name);
  const picture = sign ? pictureAt(sign) : null;
  if (!picture) return null;
  const loads = preloadAssets(picture);
  if (!loads.length) return picture;
  return withTimeout(Promise.all(loads), PICTURE_TIMEOUT).then(
    () => picture,
    () => null,
  );
}
