import type { Node } from '../../../engine/Node.ts';
import { stopTweens, tween } from '../../../engine/tween.ts';
import { Label } from '../../../engine/widgets/Label.ts';
import { Sprite } from '../../../engine/widgets/Sprite.ts';
import { clipped, group, image, text } from '../../../ui/kit/elements/basic.ts';
import { numberedKids } from '../../../ui/kit/elements/rows.ts';
import { type FieldsOf, fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';

const STOREY_HEIGHT = 120;
const VISIBLE_STOREYS = 5;
/**
 * Storeys above the visible ones, which come into view while the tower scrolls. It scrolls a little too far at first,
 * so one isn't enough.
 */
const HIDDEN_STOREYS = 2;
const STOREY_COUNT = VISIBLE_STOREYS + HIDDEN_STOREYS;
/** Vertical position of the tower's stack of storeys before it scrolls. */
const STACK_Y = -240;
const UNREACHED_COLOR = '#7C86B8';

const storeyLayout = () => image('art://tower-storey', { size: [420, STOREY_HEIGHT], at: [0, 0] });

export const towerLayout = clipped(
  { size: [460, 600] },
  {
    'stack@': group(
      { at: [0, STACK_Y] },
      {
        'storeys@': numberedKids(STOREY_COUNT, storeyLayout, { step: [0, STOREY_HEIGHT] }),
        'floors@': numberedKids(
          STOREY_COUNT,
          () => text('', { at: [0, 26], fontSize: 24, weight: 900, color: INK.cream }),
          { step: [0, STOREY_HEIGHT] },
        ),
        'cat@': image('art://cat-happy', { size: [104, 104] }),
      },
    ),
  },
);

/** Shows a part of the tower, with the cat on the floor that the player has reached. */
export class Tower {
  private readonly parts: FieldsOf<typeof towerLayout>;

  constructor(node: Node) {
    this.parts = fieldsOf(node, towerLayout);
  }

  /** Returns the lowest visible floor while the player is on `floor`. One floor below theirs stays visible. */
  private lowestFloorFor(floor: number): number {
    return Math.max(1, floor - 1);
  }

  show(floor: number): void {
    const { stack, storeys, floors, cat } = this.parts;
    const lowestFloor = this.lowestFloorFor(floor);

    stopTweens(stack);
    stopTweens(cat);
    stack.y = STACK_Y;

    for (const [index, node] of storeys.children.entries()) {
      const shownFloor = lowestFloor + index;
      node.component(Sprite)!.color = shownFloor > floor ? UNREACHED_COLOR : '#ffffff';
      floors.children[index]!.component(Label)!.text = `第${shownFloor}层`;
    }

    cat.setPosition(130, (floor - lowestFloor) * STOREY_HEIGHT - 8);
  }

  /** Shows the climb from one floor to a higher one, storey by storey. */
  climb(from: number, to: number): void {
    this.show(from);
    if (from >= to) return;

    const { stack, cat } = this.parts;
    const jump = () => {
      tween(cat)
        .to(0.5, { y: cat.y + STOREY_HEIGHT }, { ease: 'backOut' })
        .call(() => this.climb(from + 1, to))
        .start();
    };

    // The tower scrolls before the jump, so that the next floor is where the player's floor was.
    const needsScroll = this.lowestFloorFor(from + 1) > this.lowestFloorFor(from);
    const animation = tween(stack).delay(0.5);
    if (needsScroll) animation.to(0.5, { y: stack.y - STOREY_HEIGHT }, { ease: 'backOut' });
    animation.call(jump).start();
  }
}
