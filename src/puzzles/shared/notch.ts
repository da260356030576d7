import type { Node } from '../../engine/Node.ts';
import { sizeOf } from '../../engine/widgets/UITransform.ts';
import { Widget } from '../../engine/widgets/Widget.ts';
import { element } from '../../ui/kit/elements/basic.ts';
import { addKids, type Checked, type Fields, type Kids } from '../../ui/kit/layout.ts';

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

/** As large as the screen but for its round corners and the notch. */
class Clear extends Widget {
  override align(): void {
    const end = this.node.parent ? notchOf(this.node.parent) : 0;
    this.assign({ left: end, right: end, top: 0, bottom: 0 });
    super.align();
  }
}

/** For what hangs at the edges of a page. */
export const edges = <K extends Kids>(kids: K & Checked<K>) =>
  element<'UITransform', Fields<K>>({ size: [1280, 720] }, (node) => {
    addKids(node, kids);
    node.addComponent(Clear);
  });
