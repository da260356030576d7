import type { Picture } from '../../engine/Picture.ts';
import type { Sprite } from '../../engine/widgets/Sprite.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';

type Size = readonly [width: number, height: number];

/** Returns the size at which a picture fits into a box without being stretched. */
export function fittedSize(picture: Picture, [width, height]: Size): Size {
  const scale = Math.min(width / picture.width, height / picture.height);
  return [picture.width * scale, picture.height * scale];
}

/** Resizes the sprite so that its picture fits into a box. */
export function fitPicture(sprite: Sprite, box: Size): void {
  if (sprite.picture) transformOf(sprite.node).setSize(...fittedSize(sprite.picture, box));
}
