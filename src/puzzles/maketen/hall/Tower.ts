import type { Node } from '../../../engine/Node.ts';
import { stopTweens, tween } from '../../../engine/tween.ts';
import { Label } from '../../../engine/widgets/Label.ts';
import { Sprite } from '../../../engine/widgets/Sprite.ts';
import { clipped, group, image, text } from '../../../ui/kit/elements/basic.ts';
import { numberedKids } from '../../../ui/kit/elements/rows.ts';
import { type FieldsOf, fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';

const STOREY = 120;
const VISIBLE_STOREYS = 5;
const UNREACHED = '#7C86B8';

const storey = () => image('art://tower-storey', { size: [420, STOREY], at: [0, 0] });

export const towerLayout = clipped(
  { size: [460, 600] },
  {
    'stack@': group(
      { at: [0, -240] },
      {
        'storeys@': numberedKids(VISIBLE_STOREYS, storey, { step: [0, STOREY] }),
        'floors@': numberedKids(
          VISIBLE_STOREYS,
          () => text('', { at: [0, 26], fontSize: 24, weight: 900, color: INK.cream }),
          {
            step: [0, STOREY],
          },
        ),
        'cat@': image('art://cat-happy', { size: [104, 104] }),
      },
    ),
  },
);

/** Shows a part of the tower, with the cat on the player's floor. */
export class Tower {
  private readonly parts: FieldsOf<typeof towerLayout>;

  constructor(node: Node) {
    this.parts = fieldsOf(node, towerLayout);
  }

  private lowestFor(floor: number): number {
    return Math.max(1, floor - 1);
  }

  show(floor: number): void {
    const { stack, storeys, floors, cat } = this.parts;
    const lowest = this.lowestFor(floor);
    stopTweens(stack);
    stopTweens(cat);
    stack.y = -240;
    for (const [at, node] of storeys.children.entries()) {
      node.component(Sprite)!.color = lowest + at > floor ? UNREACHED : '#ffffff';
      floors.children[at]!.component(Label)!.text = `第${lowest + at}层`;
    }
    cat.setPosition(130, (floor - lowest) * STOREY - 8);
  }

  /** Shows the climb from one floor to a higher one, storey by storey. */
  climb(from: number, to: number): void {
    this.show(from);
    if (from >= to) return;
    const { stack, cat } = this.parts;
    const goesDown = this.lowestFor(from + 1) > this.lowestFor(from);
    const climbNext = () => this.climb(from + 1, to);
    tween(cat)
      .delay(0.5)
      .to(0.5, { y: cat.y + STOREY }, { ease: 'backOut' })
      .call(() => {
        if (!goesDown) return climbNext();
        tween(stack)
          .to(0.5, { y: stack.y - STOREY }, { ease: 'backOut' })
          .call(climbNext)
          .start();
      })
      .start();
  }
}
