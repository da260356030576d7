import type { PartRow } from '../../../../engine/animation/figures.ts';
import { registerPictures } from '../../../../engine/assets/pictures.ts';

/**
 * Bounding box of each part, the same in all drawings (left, top, right, bottom), and the point about which it moves.
 */
const PARTS: Record<
  string,
  readonly [box: readonly [number, number, number, number], pivot: readonly [number, number]]
> = {
  shadow: [
    [94, 454, 366, 486],
    [230, 472],
  ],
  tail: [
    [290, 248, 448, 446],
    [315, 424],
  ],
  body: [
    [118, 256, 342, 484],
    [230, 474],
  ],
  'left-paw': [
    [0, 210, 260, 430],
    [148, 349],
  ],
  'right-paw': [
    [200, 210, 446, 452],
    [318, 349],
  ],
  head: [
    [48, 0, 412, 338],
    [230, 304],
  ],
  'eyes-open': [
    [154, 188, 306, 242],
    [230, 304],
  ],
  'eyes-closed': [
    [154, 204, 306, 230],
    [230, 304],
  ],
  steam: [
    [214, 212, 422, 348],
    [318, 280],
  ],
  cup: [
    [186, 344, 274, 416],
    [230, 394],
  ],
  lantern: [
    [328, 286, 460, 480],
    [402, 302],
  ],
  confetti: [
    [28, 60, 436, 222],
    [230, 134],
  ],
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
    const [left, top, right, bottom] = row[0];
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
  return Object.fromEntries(
    names.split(' ').map((name) => {
      const [[left, top, right, bottom], [x, y]] = PARTS[name]!;
      const row: PartRow = {
        picture: `assistant://${character}-${pose}/${name}`,
        at: [x - FEET[0], FEET[1] - y],
        anchor: [(x - left) / (right - left), (bottom - y) / (bottom - top)],
      };
      return [`${pose}-${name}`, row];
    }),
  );
}
