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

/** Adds an outline that is written as in SVG files. */
function addOutline(path: Path2D, outline: string): void {
  let current: Point = [0, 0];
  let start = current;

  for (const { command, isRelative, values } of commandsOf(outline)) {
    const [originX, originY] = isRelative ? current : [0, 0];
    const pointAt = (index: number): Point => [values[index]! + originX, values[index + 1]! + originY];

    switch (command) {
      case 'M':
        current = pointAt(0);
        start = current;
        path.moveTo(...current);
        break;
      case 'L':
        current = pointAt(0);
        path.lineTo(...current);
        break;
      case 'H':
        current = [values[0]! + originX, current[1]];
        path.lineTo(...current);
        break;
      case 'V':
        current = [current[0], values[0]! + originY];
        path.lineTo(...current);
        break;
      case 'Q':
        current = pointAt(2);
        path.quadraticCurveTo(...pointAt(0), ...current);
        break;
      case 'C':
        current = pointAt(4);
        path.bezierCurveTo(...pointAt(0), ...pointAt(2), ...current);
        break;
      case 'A': {
        const end = pointAt(5);
        const [radius, , , isLarge, isClockwise] = values;
        addArc(path, current, end, radius!, isLarge === 1, isClockwise === 1);
        current = end;
        break;
      }
      case 'Z':
        current = start;
        path.closePath();
    }
  }
}

/** Splits an outline into its commands. The coordinates of commands in small letters are relative. */
function* commandsOf(outline: string): Generator<{ command: string; isRelative: boolean; values: number[] }> {
  for (const [, letter = '', text = ''] of outline.matchAll(COMMAND)) {
    let command = letter.toUpperCase();
    const isRelative = letter !== command;
    const numbers = (text.match(NUMBER) ?? []).map(Number);
    if (command === 'Z') yield { command, isRelative, values: [] };

    // A command is repeated if more numbers follow than it takes. After a move, these are lines.
    const count = ARGUMENTS[command]!;
    for (let i = 0; i < numbers.length; i += count) {
      yield { command, isRelative, values: numbers.slice(i, i + count) };
      if (command === 'M') command = 'L';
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
