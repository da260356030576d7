import type { Picture } from '../../engine/Picture.ts';
import type { Canvas } from './brush.ts';

type Sides = readonly [left: number, top: number, right: number, bottom: number];

interface Skin {
  /** Size of the part itself, without its shadow. */
  width: number;
  height: number;
  /** Room for the shadow: at the sides, above and below. */
  shadow?: readonly [sides: number, above: number, below: number];
  /** Edges that keep their size when the part is stretched, without the shadow. */
  border?: Sides | number;
  /** Paints the part with its upper left corner at 0 0. */
  paint(canvas: Canvas, width: number, height: number): void;
}

const pictures = new Map<string, Picture>();

/** Returns a painted part of the interface. There is only one for each name. */
export function skin(name: string, create: () => Skin): Picture {
  const existing = pictures.get(name);
  if (existing) return existing;
  const { width, height, shadow: [sides, above, below] = [0, 0, 0], border, paint } = create();
  const [left, top, right, bottom] =
    typeof border === 'number' ? [border, border, border, border] : (border ?? [0, 0, 0, 0]);
  const picture: Picture = {
    address: `kit://${name}`,
    width: width + 2 * sides,
    height: height + above + below,
    outset: [sides, above, sides, below],
    border: border === undefined ? undefined : [left + sides, top + above, right + sides, bottom + below],
    source: (canvas) => {
      canvas.translate(sides, above);
      paint(canvas, width, height);
    },
  };
  pictures.set(name, picture);
  return picture;
}
