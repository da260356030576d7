/**
 * Something flat that can be shown, named by its address. Sizes are those of the design, whoever draws it; width and
 * height count the outset, if there is one.
 */
export interface Picture {
  readonly address: string;
  readonly width: number;
  readonly height: number;
  /** Left, top, right and bottom edge that keep their size when it is stretched. */
  readonly border?: readonly [number, number, number, number];
  /** How far it reaches beyond the node's size on each side (left, top, right, bottom): shadows and glows. */
  readonly outset?: readonly [number, number, number, number];
  /** The family it was taken from, so that a sprite can show another frame of its own. */
  readonly atlas?: Atlas;
  /** A file of the server, or a painter for a canvas of that size (y down, outset included). */
  readonly source: string | Paint | Composed;
  /** Its first row is the lowest, as cameras draw. */
  readonly fromBelow?: boolean;
  /** Painted anew whenever a sprite is given it in a new record. */
  readonly live?: boolean;
}

/** Stays empty until a camera draws into it. */
export function cameraPicture(address: string, width: number, height: number): Picture {
  return { address, width, height, fromBelow: true, source: () => {} };
}

export type Paint = (canvas: CanvasRenderingContext2D, width: number, height: number) => void;

/** Painted from files of the server, once all are there. "cat.svg#cat-head" is one group of a drawing. */
export interface Composed {
  files: readonly string[];
  paint(canvas: CanvasRenderingContext2D, images: readonly CanvasImageSource[]): void;
  /** On a surface in space it is painted without them until then: what is solid would be black. */
  isSolid?: boolean;
}

/** Pictures by frame name. */
export interface Atlas {
  readonly name: string;
  frame(name: string): Picture | null;
}
