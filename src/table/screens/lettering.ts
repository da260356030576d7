import { awaited } from '../../engine/assets/expected.ts';
import { pictureAt } from '../../engine/assets/pictures.ts';
import { inTime } from '../../engine/inTime.ts';
import type { Picture } from '../../engine/Picture.ts';
import { winSign } from './winSigns.ts';

/** Milliseconds for which a name waits for its lettering: what is called out is gone after a second. */
const PATIENCE = 500;

/** The lettering of a name that is called out; null where it has none, or where that doesn't come in time: it is written. */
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
