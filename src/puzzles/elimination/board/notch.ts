import type { Node } from '../../../engine/Node.ts';
import { sizeOf } from '../../../engine/widgets/UITransform.ts';

/** What the round corners and the notch of a long phone take at either end of a screen of that size. */
export function notchOf(screen: Node): number {
  const { width, height } = sizeOf(screen);
  if (width / height >= 2) return 100;
  return width / height > 1.8 ? 40 : 0;
}
