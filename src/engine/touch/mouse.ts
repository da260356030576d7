import { app } from '../app.ts';
import type { Vec2 } from '../math.ts';
import type { Node } from '../Node.ts';
import { ScrollView } from '../widgets/ScrollView.ts';
import { transformOf } from '../widgets/UITransform.ts';
import { blocksInput, nodesAt } from './hits.ts';
import { isTapped } from './listenTouch.ts';

/** Functions that only a mouse needs. Points are in design units, like those of touches. */
export const mouse = {
  /**
   * Called when the mouse wheel is turned. Scrolls the innermost list under the pointer that can still move in that
   * direction.
   */
  turnWheel(point: Vec2, distance: Vec2): void {
    for (const node of nodesAt(point)) {
      for (let ancestor: Node | null = node; ancestor; ancestor = ancestor.parent) {
        const hasScrolled = ancestor.component(ScrollView)?.scrollByWheel(distance);
        if (hasScrolled) return;
      }

      // The nodes below this one receive no input.
      if (blocksInput(node)) return;
    }
  },

  /**
   * Whether a tap would press something. A node as wide as the screen counts as background, even if it reacts to taps.
   */
  isOverButton(point: Vec2): boolean {
    for (const node of nodesAt(point)) {
      if (blocksInput(node)) return false;
      if (isTapped(node)) return transformOf(node).width < app.size.width;
    }
    return false;
  },
};
