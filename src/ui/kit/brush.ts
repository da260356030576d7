export type Canvas = CanvasRenderingContext2D;

/** A color, or a gradient over the shape. Each of the gradient's colors can have a position. */
export type Paint = string | Gradient;
interface Gradient {
  stops: readonly ColorStop[];
  kind: 'vertical' | 'horizontal' | 'diagonal' | 'radial';
  /** For `radial`: the center and the radius, relative to the size of the shape. */
  circle?: Circle;
}
/** A color, with its position from 0 to 1. Without positions, the colors are evenly spaced. */
type ColorStop = string | readonly [position: number, color: string];
type Circle = readonly [x: number, y: number, radius: number];

export const verticalGradient = (...stops: ColorStop[]): Gradient => ({ stops, kind: 'vertical' });
export const horizontalGradient = (...stops: ColorStop[]): Gradient => ({ stops, kind: 'horizontal' });
export const diagonalGradient = (...stops: ColorStop[]): Gradient => ({ stops, kind: 'diagonal' });
export const radialGradient = (circle: Circle, ...stops: ColorStop[]): Gradient => ({ stops, kind: 'radial', circle });

/** Adds an opacity from 0 to 1 to a color like "#rrggbb". */
export function withAlpha(color: string, opacity: number): string {
  const alphaByte = Math.round(opacity * 255);
  return color + alphaByte.toString(16).padStart(2, '0');
}

interface Options {
  /** Opacity from 0 to 1. */
  alpha?: number;
  /** Width of the line. Without it, the shape is filled. */
  line?: number;
  /** Makes the edges soft, for shadows. Has no effect on gradients. */
  blur?: number;
}

/** Draws a rectangle with its upper left corner at `x` and `y`. Its corners are rounded with the radius `r`. */
export function drawBox(
  canvas: Canvas,
  x: number,
  y: number,
  w: number,
  h: number,
  r: number,
  paint: Paint,
  options: Options = {},
): void {
  // Corners can't be larger than half of the box.
  const radius = Math.max(0, Math.min(r, w / 2, h / 2));
  const path = new Path2D();
  path.roundRect(x, y, Math.max(w, 0), Math.max(h, 0), radius);
  drawShape(canvas, path, [x, y, w, h], paint, options);
}

/** Draws a disc around a point. With `ry`, which is the vertical radius, it becomes an ellipse. */
export function drawDisc(
  canvas: Canvas,
  x: number,
  y: number,
  rx: number,
  paint: Paint,
  options: Options & { ry?: number } = {},
): void {
  const ry = options.ry ?? rx;
  const path = new Path2D();
  path.ellipse(x, y, rx, ry, 0, 0, Math.PI * 2);
  drawShape(canvas, path, [x - rx, y - ry, rx * 2, ry * 2], paint, options);
}

/** Draws rays of white light that start at the given point. Each ray is as wide as the gap after it. */
export function drawRays(canvas: Canvas, x: number, y: number, length: number, alpha: number): void {
  const rayCount = 14;
  const rayAndGap = (2 * Math.PI) / rayCount;
  const pointAt = (angle: number) => `${x + length * Math.cos(angle)} ${y + length * Math.sin(angle)}`;
  for (let ray = 0; ray < rayCount; ray++) {
    const startAngle = ray * rayAndGap;
    const triangle = `M${x} ${y}L${pointAt(startAngle)}L${pointAt(startAngle + rayAndGap / 2)}Z`;
    drawShape(canvas, triangle, [x, y, length, length], '#ffffff', { alpha });
  }
}

/** Draws any path. `area` is the box over which a gradient extends. */
export function drawShape(
  canvas: Canvas,
  path: Path2D | string,
  area: readonly [x: number, y: number, w: number, h: number],
  paint: Paint,
  { alpha = 1, line, blur }: Options = {},
): void {
  canvas.save();
  canvas.globalAlpha *= alpha;

  if (blur && typeof paint === 'string') blurShapes(canvas, paint, blur);

  const style = typeof paint === 'string' ? paint : createGradient(canvas, area, paint);
  const outline = typeof path === 'string' ? new Path2D(path) : path;
  if (line) {
    canvas.lineWidth = line;
    canvas.lineCap = 'round';
    canvas.lineJoin = 'round';
    canvas.strokeStyle = style;
    canvas.stroke(outline);
  } else {
    canvas.fillStyle = style;
    canvas.fill(outline);
  }

  canvas.restore();
}

/** How far to the left a blurred shape is drawn, in design units. Every picture is narrower. */
const BLURRED_SHAPE_DISTANCE = 5000;

/**
 * Blurs everything that is drawn on the canvas from now on. Safari can only blur shadows, so the shapes are moved out of
 * the picture and their shadows into it.
 */
function blurShapes(canvas: Canvas, color: string, blur: number): void {
  // The browser applies the canvas's scale and rotation to shapes, but not to shadows.
  const { a, b } = canvas.getTransform();
  canvas.shadowOffsetX = BLURRED_SHAPE_DISTANCE * a;
  canvas.shadowOffsetY = BLURRED_SHAPE_DISTANCE * b;
  // `shadowBlur` is twice the radius of the blur.
  canvas.shadowBlur = 2 * blur * Math.hypot(a, b);
  canvas.shadowColor = color;
  canvas.translate(-BLURRED_SHAPE_DISTANCE, 0);
}

/** Creates a gradient that extends over a box. */
function createGradient(
  canvas: Canvas,
  [x, y, w, h]: readonly [number, number, number, number],
  { stops, kind, circle }: Gradient,
): CanvasGradient {
  let gradient: CanvasGradient;
  if (circle) {
    // The circle is given relative to the size of the box.
    const [relativeX, relativeY, relativeRadius] = circle;
    const centerX = x + w * relativeX;
    const centerY = y + h * relativeY;
    const radius = Math.max(w, h) * relativeRadius;
    gradient = canvas.createRadialGradient(centerX, centerY, 0, centerX, centerY, radius);
  } else {
    // A vertical gradient doesn't change from left to right, and a horizontal one not from top to bottom.
    const endX = kind === 'vertical' ? x : x + w;
    const endY = kind === 'horizontal' ? y : y + h;
    gradient = canvas.createLinearGradient(x, y, endX, endY);
  }

  // Colors without a position are evenly spaced from 0 to 1.
  const lastIndex = Math.max(1, stops.length - 1);
  for (const [index, stop] of stops.entries()) {
    const [position, color] = typeof stop === 'string' ? [index / lastIndex, stop] : stop;
    gradient.addColorStop(position, color);
  }

  return gradient;
}

/** Returns the path of a begonia, the game's emblem: four round petals around a point. */
export function begonia(x: number, y: number, radius: number): string {
  const petalRadius = radius / 2;
  const left = x - petalRadius;
  const right = x + petalRadius;
  const top = y - petalRadius;
  const bottom = y + petalRadius;

  // Each petal is a half circle over one side of the square between these edges.
  const petal = `A${petalRadius} ${petalRadius} 0 1 1`;
  return [
    `M${left} ${top}`,
    `${petal} ${right} ${top}`,
    `${petal} ${right} ${bottom}`,
    `${petal} ${left} ${bottom}`,
    `${petal} ${left} ${top}Z`,
  ].join('');
}

/** Returns the path of a rectangle whose corners are cut inwards by a quarter circle, for thin inner lines. */
export function notchedRect(x: number, y: number, w: number, h: number, radius: number): string {
  const right = x + w;
  const bottom = y + h;
  const notch = `A${radius} ${radius} 0 0 0`;

  // After the starting point, each line is one side with the notch at its end.
  return [
    `M${x + radius} ${y}`,
    `H${right - radius}${notch} ${right} ${y + radius}`,
    `V${bottom - radius}${notch} ${right - radius} ${bottom}`,
    `H${x + radius}${notch} ${x} ${bottom - radius}`,
    `V${y + radius}${notch} ${x + radius} ${y}Z`,
  ].join('');
}
