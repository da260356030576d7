import { pictureAt } from '../../engine/assets/pictures.ts';
import { preloadAssets } from '../../engine/assets/preloading.ts';
import type { Picture } from '../../engine/Picture.ts';
import { withTimeout } from '../../engine/withTimeout.ts';
import { winSignPicture } from './winSigns.ts';

/** Maximum time to wait for the picture of an announced name, in milliseconds. */
export const PICTURE_TIMEOUT = 500;

/**
 * Returns the picture with the name of a winning hand. Null if there is none or if it doesn't load in time; the name is
 * then written as text.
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
