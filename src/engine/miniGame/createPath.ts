const COMMAND = /([MLHVCQAZ])([^MLHVCQAZ]*)/gi;
const NUMBER = /-?(?:\d*\.\d+|\d+)(?:e-?\d+)?/gi;
/** How many numbers each command of an outline takes. */
const ARGUMENTS: Record<string, number> = { M: 2, L: 2, H: 1, V: 1, C: 6, Q: 4, A: 7 };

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
 * `outline` is written as in SVG files, but without the commands S and T.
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

/** Adds an outline that is written as in SVG files. The coordinates of commands in small letters are relative. */
function addOutline(path: Path2D, outline: string): void {
  let current: Point = [0, 0];
  let start = current;

  for (const [, letter = '', text = ''] of outline.matchAll(COMMAND)) {
    const command = letter.toUpperCase();
    const isRelative = letter !== command;
    const numbers = (text.match(NUMBER) ?? []).map(Number);

    if (command === 'Z') {
      path.closePath();
      current = start;
      continue;
    }

    // A command is repeated if more numbers follow than it takes.
    const count = ARGUMENTS[command]!;
    for (let i = 0; i < numbers.length; i += count) {
      const values = numbers.slice(i, i + count);
      const origin: Point = isRelative ? current : [0, 0];
      const end = endOf(command, values, origin, current);

      if (command === 'M' && i === 0) {
        path.moveTo(...end);
        start = end;
      } else if (command === 'C' || command === 'Q') {
        // The points before the end bend the curve.
        const [x1 = 0, y1 = 0, x2 = 0, y2 = 0] = values.map((value, index) => value + origin[index % 2]!);
        if (command === 'Q') path.quadraticCurveTo(x1, y1, ...end);
        else path.bezierCurveTo(x1, y1, x2, y2, ...end);
      } else if (command === 'A') {
        const [radius = 0, , , isLarge, isClockwise] = values;
        addArc(path, current, end, radius, isLarge === 1, isClockwise === 1);
      } else {
        path.lineTo(...end);
      }

      current = end;
    }
  }
}

/** Returns where a command ends. Its last two values are the end's coordinates, except for horizontal and vertical lines. */
function endOf(command: string, values: number[], origin: Point, current: Point): Point {
  if (command === 'H') return [values[0]! + origin[0], current[1]];
  if (command === 'V') return [current[0], values[0]! + origin[1]];
  const [x = 0, y = 0] = values.slice(-2);
  return [x + origin[0], y + origin[1]];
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
