/*
 * Shows a rating as a row of filled and empty stars. The row is built once with all its stars
 * empty; `showStars` then adapts these same nodes, so it can run again whenever the rating
 * changes. It relies on the row's children being the star images themselves, in their order.
 */
import type { Node } from '../../../engine/Node.ts';
import type { Picture } from '../../../engine/Picture.ts';
import { Sprite } from '../../../engine/widgets/Sprite.ts';
import { drawShape } from '../../../ui/kit/brush.ts';
import { image } from '../../../ui/kit/elements/basic.ts';
import { numberedKids } from '../../../ui/kit/elements/rows.ts';
import type { NodeProps } from '../../../ui/kit/layout.ts';
import { skin } from '../../../ui/kit/skin.ts';
import { paintStar, starPath } from './starCard.ts';

const STAR_SIZE = 32;
const MAX_STARS = 5;

const starPicture = (isFilled: boolean): Picture =>
  skin(`town star/${isFilled}`, () => ({
    width: STAR_SIZE,
    height: STAR_SIZE,
    paint: (canvas) => {
      if (isFilled) return paintStar(canvas, STAR_SIZE / 2, STAR_SIZE / 2 + 1, 12);
      drawShape(canvas, starPath(STAR_SIZE / 2, STAR_SIZE / 2 + 1, 12), [0, 0, STAR_SIZE, STAR_SIZE], '#4A2138', {
        line: 6,
        alpha: 0.75,
      });
      drawShape(canvas, starPath(STAR_SIZE / 2, STAR_SIZE / 2 + 1, 11), [0, 0, STAR_SIZE, STAR_SIZE], '#8C7482');
    },
  }));

/** A centered row of up to five stars. */
export const stars = (place: NodeProps, size = 24) =>
  numberedKids(MAX_STARS, () => image(starPicture(false), { size: [size, size] }), {
    ...place,
    layout: { spacingX: -size / 12 },
  });

/** Shows `count` stars, of which `filledCount` are filled. */
export function showStars(row: Node, count: number, filledCount: number): void {
  // With a count of 4 and 2 filled, the first two stars are filled, the next two empty, and the
  // fifth is hidden. A count above five still shows five.
  for (const [index, node] of row.children.entries()) {
    node.active = index < count;
    node.ensureComponent(Sprite).picture = starPicture(index < filledCount);
  }
}
