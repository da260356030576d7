import type { Node } from '../../engine/Node.ts';
import { sizeOf } from '../../engine/widgets/UITransform.ts';
import { Widget } from '../../engine/widgets/Widget.ts';

/** What the round corners and the notch of a long phone take at either end of a screen of that size. */
export function notchOf(screen: Node): number {
  const { width, height } = sizeOf(screen);
  if (width / height >= 2) return 100;
  return width / height > 1.8 ? 40 : 0;
}

/** Keeps a part of the screen so far from its left or right end, and clear of a notch there. */
export function hang(part: Node | undefined, screen: Node, end: 'left' | 'right', distance: number): void {
  const widget = part?.need(Widget);
  widget?.assign({ [end]: distance + notchOf(screen) });
  widget?.align();
}
