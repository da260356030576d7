const COMMAND = /([MLHVCQAZ])([^MLHVCQAZ]*)/gi;
const NUMBER = /-?(?:\d*\.\d+|\d+)(?:e-?\d+)?/gi;
/** How many numbers each command of an outline takes. */
const ARGUMENTS: Record<string, number> = { M: 2, L: 2, H: 1, V: 1, C: 6, Q: 4, A: 7, Z: 0 };

/** The functions that build a path. Contexts have them, too. */
const COMMANDS = [
  'moveTo',
  'lineTo',
  'bezierCurveTo',
  'quadraticCurveTo',
  'arc',
  'arcTo',
  'ellipse',
  'rect',
  'roundRect',
  'closePath',
] as const;

type Call = (context: CanvasPath) => void;
type Point = readonly [x: number, y: number];

/** For each path, the calls that build it. */
const callsOf = new WeakMap<object, Call[]>();

/**
 * Creates a path that remembers how it is built, because older versions of the platform have no paths as objects.
 * `outline` is written as in SVG files.
 */
export function createPath(outline = ''): Path2D {
  const calls: Call[] = [];
  const recorders = COMMANDS.map((name) => [
    name,
    (...args: any[]) => calls.push((context: any) => context[name](...args)),
  ]);
  const path: Path2D = Object.fromEntries(recorders);
  callsOf.set(path, calls);
  addOutline(path, outline);
  return path;
}

/** Makes a path the current one of a context. Returns false if the value isn't a path. */
export function usePath(context: CanvasRenderingContext2D, path: object): boolean {
  const calls = callsOf.get(path);
  if (!calls) return false;

  context.beginPath();
  for (const call of calls) call(context);
  return true;
}

function addOutline(path: Path2D, outline: string): void {
  let [x, y, startX, startY] = [0, 0, 0, 0];
  for (const [, letter = '', text = ''] of outline.matchAll(COMMAND)) {
    const command = letter.toUpperCase();
    const isRelative = letter !== command;
    const numbers = (text.match(NUMBER) ?? []).map(Number);
    const count = ARGUMENTS[command]!;

    for (let i = 0; i === 0 || i < numbers.length; i += count || 1) {
      const row = numbers.slice(i, i + count);
      const before: Point = [x, y];
      const [fromX, fromY] = isRelative ? [x, y] : [0, 0];
      // Every second number is a y coordinate, except in arcs, which begin with their radii.
      const points = row.map((value, n) => value + (n % 2 ? fromY : fromX));
      if (command === 'H') [x] = [row[0]! + fromX];
      else if (command === 'V') [y] = [row[0]! + fromY];
      else if (command === 'Z') [x, y] = [startX, startY];
      else if (command === 'A') [x, y] = [row[5]! + fromX, row[6]! + fromY];
      else [x, y] = points.slice(-2) as [number, number];

      if (command === 'A') addArc(path, before, [x, y], row[0]!, row[3] === 1, row[4] === 1);
      else if (command === 'Z') path.closePath();
      else if (command === 'C') path.bezierCurveTo(...(points as [number, number, number, number, number, number]));
      else if (command === 'Q') path.quadraticCurveTo(...(points as [number, number, number, number]));
      else if (command === 'M' && i === 0) {
        [startX, startY] = [x, y];
        path.moveTo(x, y);
      } else path.lineTo(x, y);
    }
  }
}

/** Adds a part of a circle between two points. Of the four that are possible, the flags choose one. */
function addArc(path: Path2D, from: Point, to: Point, radius: number, isLarge: boolean, isClockwise: boolean): void {
  const [halfX, halfY] = [(to[0] - from[0]) / 2, (to[1] - from[1]) / 2];
  const halfLength = Math.hypot(halfX, halfY);
  const usedRadius = Math.max(radius, halfLength);
  const distance = Math.sqrt(usedRadius ** 2 - halfLength ** 2) / halfLength;
  const side = isLarge === isClockwise ? -1 : 1;
  const centerX = from[0] + halfX - side * distance * halfY;
  const centerY = from[1] + halfY + side * distance * halfX;
  const angleOf = ([x, y]: Point) => Math.atan2(y - centerY, x - centerX);
  path.arc(centerX, centerY, usedRadius, angleOf(from), angleOf(to), !isClockwise);
}
