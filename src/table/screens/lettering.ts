import { awaited } from '../../engine/assets/expected.ts';
import { pictureAt } from '../../engine/assets/pictures.ts';
import { inTime } from '../../engine/inTime.ts';
import type { Picture } from '../../engine/Picture.ts';
import { winSign } from './winSigns.ts';

/** How long to wait for the lettering, in milliseconds. An announcement is over after a second. */
const PATIENCE = 500;

/**
 * Returns the lettering for an announced name. Null if there is none or it doesn't load in time; the name is then
 * written as text.
 */
export async function lettering(name: string): Promise<Picture | null> {
  const sign = winSign(name);
  const picture = sign ? pictureAt(sign) : null;
  if (!picture) return null;
  const loads = awaited(picture);
  if (!loads.length) return picture;
  return inTime(Promise.all(loads), PATIENCE).then(
    () => picture,
    () => null,
  );
}
