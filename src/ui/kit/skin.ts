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

/** Adds the room for the shadow to the border, because the edges of the complete picture include the shadow. */
function borderWithShadow(border: Sides | number, shadow: Sides): Sides {
  const [left, top, right, bottom] = typeof border === 'number' ? [border, border, border, border] : border;
  const [shadowLeft, shadowTop, shadowRight, shadowBottom] = shadow;
  return [left + shadowLeft, top + shadowTop, right + shadowRight, bottom + shadowBottom];
}

/**
 * Returns a painted part of the interface. There is only one for each name: `create` is called when the name is first
 * used, and `paint` when the picture is needed.
 */
export function skin(name: string, create: () => Skin): Picture {
  const existing = pictures.get(name);
  if (existing) return existing;

  // The picture is larger than the part itself, because it also contains the shadow.
  const { width, height, shadow = [0, 0, 0], border, paint } = create();
  const [sides, above, below] = shadow;
  const outset: Sides = [sides, above, sides, below];
  const picture: Picture = {
    address: `kit://${name}`,
    width: width + 2 * sides,
    height: height + above + below,
    outset,
    border: border === undefined ? undefined : borderWithShadow(border, outset),
    source: (canvas) => {
      // The part itself begins to the right of and below the room for its shadow.
      canvas.translate(sides, above);
      paint(canvas, width, height);
    },
  };
  pictures.set(name, picture);

  return picture;
}
