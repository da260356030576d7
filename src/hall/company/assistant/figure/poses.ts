import type { PartRow } from '../../../../engine/animation/figures.ts';
import { registerPictures } from '../../../../engine/assets/pictures.ts';

/**
 * Bounding box of each part, the same in all drawings (left, top, right, bottom), and the point about which it moves.
 */
const PARTS: Record<
  string,
  { box: readonly [number, number, number, number]; pivot: readonly [number, number] } | undefined
> = {
  shadow: { box: [94, 454, 366, 486], pivot: [230, 472] },
  tail: { box: [290, 248, 448, 446], pivot: [315, 424] },
  body: { box: [118, 256, 342, 484], pivot: [230, 474] },
  'left-paw': { box: [0, 210, 260, 430], pivot: [148, 349] },
  'right-paw': { box: [200, 210, 446, 452], pivot: [318, 349] },
  head: { box: [48, 0, 412, 338], pivot: [230, 304] },
  'eyes-open': { box: [154, 188, 306, 242], pivot: [230, 304] },
  'eyes-closed': { box: [154, 204, 306, 230], pivot: [230, 304] },
  steam: { box: [214, 212, 422, 348], pivot: [318, 280] },
  cup: { box: [186, 344, 274, 416], pivot: [230, 394] },
  lantern: { box: [328, 286, 460, 480], pivot: [402, 302] },
  confetti: { box: [28, 60, 436, 222], pivot: [230, 134] },
};
/** Size of the drawings, and the point between the feet, which is the figure's origin. */
const SIZE = [460, 486] as const;
const FEET = [230, 474] as const;

// "assistant://cat-greeting/head" is the part "head" of the drawing "cat-greeting".
registerPictures({
  'assistant://*': (name) => {
    const [pose = '', part = ''] = name.split('/');
    const row = PARTS[part];
    if (!row) return null;

    // Draw the whole drawing, moved so that only this part is inside the picture.
    const [left, top, right, bottom] = row.box;
    const paint = (canvas: CanvasRenderingContext2D, [image]: readonly CanvasImageSource[]) =>
      canvas.drawImage(image!, -left, -top, ...SIZE);

    return {
      width: right - left,
      height: bottom - top,
      source: { files: [`/art/${pose}.svg#${pose}-${part}`], paint },
    };
  },
});

/** Returns the parts of a drawing from back to front, each named by pose and part. */
export function partsOf(character: string, pose: string, names: string): Record<string, PartRow> {
  const parts: Record<string, PartRow> = {};
  for (const name of names.split(' ')) {
    const { box, pivot } = PARTS[name]!;
    const [left, top, right, bottom] = box;
    const [pivotX, pivotY] = pivot;
    const [feetX, feetY] = FEET;

    // In the drawings, y grows downwards from the upper edge. In the figure, it grows upwards from the feet.
    parts[`${pose}-${name}`] = {
      picture: `assistant://${character}-${pose}/${name}`,
      at: [pivotX - feetX, feetY - pivotY],
      // Where the pivot is in the part's box, from 0 to 1, starting at the lower left corner.
      anchor: [(pivotX - left) / (right - left), (bottom - pivotY) / (bottom - top)],
    };
  }

  return parts;
}
