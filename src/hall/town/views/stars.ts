import type { Node } from '../../../engine/Node.ts';
import type { Picture } from '../../../engine/Picture.ts';
import { Sprite } from '../../../engine/widgets/Sprite.ts';
import { shape } from '../../../ui/kit/brush.ts';
import { image } from '../../../ui/kit/elements/basic.ts';
import { numberedKids } from '../../../ui/kit/elements/rows.ts';
import type { NodeProps } from '../../../ui/kit/layout.ts';
import { skin } from '../../../ui/kit/skin.ts';
import { paintStar, star } from './starCard.ts';

const SIZE = 32;
const MAX_STARS = 5;

const starPicture = (isFilled: boolean): Picture =>
  skin(`town star/${isFilled}`, () => ({
    width: SIZE,
    height: SIZE,
    paint: (canvas) => {
      if (isFilled) return paintStar(canvas, SIZE / 2, SIZE / 2 + 1, 12);
      shape(canvas, star(SIZE / 2, SIZE / 2 + 1, 12), [0, 0, SIZE, SIZE], '#4A2138', { line: 6, alpha: 0.75 });
      shape(canvas, star(SIZE / 2, SIZE / 2 + 1, 11), [0, 0, SIZE, SIZE], '#8C7482');
    },
  }));

/** A centred row of up to five stars. */
export const stars = (place: NodeProps, size = 24) =>
  numberedKids(MAX_STARS, () => image(starPicture(false), { size: [size, size] }), {
    ...place,
    layout: { spacingX: -size / 12 },
  });

/** Shows `count` stars, of which `filled` are filled. */
export function showStars(row: Node, count: number, filled: number): void {
  for (const [at, node] of row.children.entries()) {
    node.active = at < count;
    node.ensureComponent(Sprite).picture = starPicture(at < filled);
  }
}
