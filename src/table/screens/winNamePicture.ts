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
  const address = winSignPicture(name);
  const picture = address ? pictureAt(address) : null;
  if (!picture) return null;
  const pendingLoads = preloadAssets(picture);
  if (!pendingLoads.length) return picture;
  try {
    await withTimeout(Promise.all(pendingLoads), PICTURE_TIMEOUT);
    return picture;
  } catch {
    return null;
  }
}
