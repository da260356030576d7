import type { Sprite } from '../../engine/widgets/Sprite.ts';
import { sizeOf } from '../../engine/widgets/UITransform.ts';

/** Makes the sprite as large as its picture fits into a box, without stretching it. */
export function fitPicture(sprite: Sprite, [width, height]: readonly [number, number]): void {
  const { picture } = sprite;
  if (!picture) return;
  const scale = Math.min(width / picture.width, height / picture.height);
  sizeOf(sprite.node).setSize(picture.width * scale, picture.height * scale);
}
