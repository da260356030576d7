/**
 * A flat picture, identified by its address. Width and height are in design units and include the margin in `outset`.
 */
export interface Picture {
  readonly address: string;
  readonly width: number;
  readonly height: number;
  /** Width of the left, top, right and bottom edges, which keep their size when the picture is stretched. */
  readonly border?: readonly [number, number, number, number];
  /**
   * How far the picture extends beyond the node's size on each side (left, top, right, bottom), for shadows and glows.
   */
  readonly outset?: readonly [number, number, number, number];
  /** The atlas that the picture belongs to. A sprite uses it to show another frame. */
  readonly atlas?: Atlas;
  /**
   * The address of a file on the server, or code that paints the picture on a canvas of the picture's width and height,
   * with y pointing down.
   */
  readonly source: string | Paint | Composed;
  /** True if the first row of pixels is the lowest one, as in pictures drawn by cameras. */
  readonly fromBelow?: boolean;
  /**
   * True if the picture can change while its address stays the same. It is painted again whenever a new `Picture`
   * object with this address is shown.
   */
  readonly live?: boolean;
}

/** A picture that stays empty until a camera draws into it. */
export function cameraPicture(address: string, width: number, height: number): Picture {
  return { address, width, height, fromBelow: true, source: () => {} };
}

export type Paint = (canvas: CanvasRenderingContext2D, width: number, height: number) => void;

/** Painted from files on the server, once all of them have loaded. "cat.svg#cat-head" is one group of a drawing. */
interface Composed {
  files: readonly string[];
  paint(canvas: CanvasRenderingContext2D, images: readonly CanvasImageSource[]): void;
  /**
   * Set for pictures on 3D objects, which would be black until all files have loaded. Until then, `paint` is called
   * without images, so that it paints at least the background.
   */
  isSolid?: boolean;
}

/** Provides pictures by frame name. */
export interface Atlas {
  readonly name: string;
  frame(name: string): Picture | null;
}
