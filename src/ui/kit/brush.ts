export type Canvas = CanvasRenderingContext2D;

/** A colour, or a gradient over the shape. Each of the gradient's colours can have a position. */
export type Paint = string | Gradient;
interface Gradient {
  stops: readonly ColorStop[];
  way: 'down' | 'across' | 'slanted' | 'out';
  /** For `out`: the centre and the radius, relative to the size of the shape. */
  at?: readonly [x: number, y: number, reach: number];
}
type ColorStop = string | readonly [at: number, color: string];

export const verticalGradient = (...stops: ColorStop[]): Gradient => ({ stops, way: 'down' });
export const horizontalGradient = (...stops: ColorStop[]): Gradient => ({ stops, way: 'across' });
export const diagonalGradient = (...stops: ColorStop[]): Gradient => ({ stops, way: 'slanted' });
export const radialGradient = (at: readonly [number, number, number], ...stops: ColorStop[]): Gradient => ({
  stops,
  way: 'out',
  at,
});

/** Adds an opacity from 0 to 1 to a colour like "#rrggbb". */
export const withAlpha = (color: string, opacity: number): string =>
  color +
  Math.round(opacity * 255)
    .toString(16)
    .padStart(2, '0');

interface Options {
  /** Opacity from 0 to 1. */
  alpha?: number;
  /** Width of the line. Without it, the shape is filled. */
  line?: number;
  /** Makes the edges soft, for shadows. */
  blur?: number;
}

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
  const path = new Path2D();
  path.roundRect(x, y, Math.max(w, 0), Math.max(h, 0), Math.max(0, Math.min(r, w / 2, h / 2)));
  drawShape(canvas, path, [x, y, w, h], paint, options);
}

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

/** Draws any path. `area` is what a gradient covers. */
export function drawShape(
  canvas: Canvas,
  path: Path2D | string,
  area: readonly [x: number, y: number, w: number, h: number],
  paint: Paint,
  { alpha = 1, line, blur }: Options = {},
): void {
  canvas.save();
  canvas.globalAlpha *= alpha;
  if (blur) canvas.filter = `blur(${blur * canvas.getTransform().a}px)`;
  const style = typeof paint === 'string' ? paint : createGradient(canvas, area, paint);
  const outline = typeof path === 'string' ? new Path2D(path) : path;
  if (line) {
    canvas.lineWidth = line;
    canvas.lineCap = canvas.lineJoin = 'round';
    canvas.strokeStyle = style;
    canvas.stroke(outline);
  } else {
    canvas.fillStyle = style;
    canvas.fill(outline);
  }
  canvas.restore();
}

function createGradient(
  canvas: Canvas,
  [x, y, w, h]: readonly [number, number, number, number],
  { stops, way, at }: Gradient,
): CanvasGradient {
  let fill: CanvasGradient;
  if (at) {
    const [cx, cy] = [x + w * at[0], y + h * at[1]];
    fill = canvas.createRadialGradient(cx, cy, 0, cx, cy, Math.max(w, h) * at[2]);
  } else {
    fill = canvas.createLinearGradient(x, y, way === 'down' ? x : x + w, way === 'across' ? y : y + h);
  }
  stops.forEach((stop, i) => {
    if (typeof stop === 'string') fill.addColorStop(stops.length > 1 ? i / (stops.length - 1) : 0, stop);
    else fill.addColorStop(stop[0], stop[1]);
  });
  return fill;
}

/** Our emblem: four round petals around a point. */
export function begonia(x: number, y: number, r: number): string {
  const q = r / 2;
  const arc = `A${q} ${q} 0 1 1`;
  return `M${x - q} ${y - q}${arc} ${x + q} ${y - q}${arc} ${x + q} ${y + q}${arc} ${x - q} ${y + q}${arc} ${x - q} ${y - q}Z`;
}

/** A rectangle whose corners are cut inwards by a quarter circle, for thin inner lines. */
export function notchedRect(x: number, y: number, w: number, h: number, r: number): string {
  const arc = `A${r} ${r} 0 0 0`;
  return `M${x + r} ${y}H${x + w - r}${arc} ${x + w} ${y + r}V${y + h - r}${arc} ${x + w - r} ${y + h}H${x + r}${arc} ${x} ${y + h - r}V${y + r}${arc} ${x + r} ${y}Z`;
}
