import { roundRect } from '../roundRect.ts';
import { usePath } from './createPath.ts';

type Context = CanvasRenderingContext2D;
/** What a shape's own coordinates are multiplied with: x becomes `a` and `b`, and y becomes `c` and `d`. */
type Scale = readonly [a: number, b: number, c: number, d: number];

/**
 * Returns a context with everything that the client uses of a browser's. The platform only promises the first version of
 * that interface, without ellipses, rounded boxes, paths as objects, `getTransform`, and colors such as "#rrggbbaa".
 */
export function completeContext(context: Context): Context {
  const additions: Partial<Context> = {
    ...trackScale(context),

    ellipse(x, y, radiusX, radiusY, rotation, start, end, isCounterclockwise) {
      context.save();
      context.translate(x, y);
      context.rotate(rotation);
      context.scale(radiusX, radiusY);
      context.arc(0, 0, 1, start, end, isCounterclockwise);
      context.restore();
    },

    roundRect,

    createLinearGradient: (...args) => acceptOpacity(context.createLinearGradient(...args)),
    createRadialGradient: (...args) => acceptOpacity(context.createRadialGradient(...args)),
  };

  // These also take a path as their first argument. It is repeated on the context and becomes its current path.
  for (const name of ['fill', 'stroke', 'clip'] as const) {
    additions[name] = (...args: any[]) => {
      const [path] = args;
      const hasPath = typeof path === 'object' && usePath(complete, path);
      (context[name] as any)(...(hasPath ? args.slice(1) : args));
    };
  }

  const complete = new Proxy(context, {
    get(_context, name: keyof Context) {
      const member = additions[name] ?? context[name];
      return typeof member === 'function' ? member.bind(context) : member;
    },
    set(_context, name, value) {
      Object.assign(context, { [name]: typeof value === 'string' ? separateOpacity(value) : value });
      return true;
    },
  });
  return complete;
}

/** Returns the functions that scale and rotate a context, and one that reports the result. */
function trackScale(context: Context): Partial<Context> {
  let current: Scale = [1, 0, 0, 1];
  const saved: Scale[] = [];

  return {
    getTransform: () => ({ a: current[0], b: current[1], c: current[2], d: current[3] }) as DOMMatrix,
    save() {
      saved.push(current);
      context.save();
    },
    restore() {
      current = saved.pop() ?? current;
      context.restore();
    },
    scale(x, y) {
      const [a, b, c, d] = current;
      current = [a * x, b * x, c * y, d * y];
      context.scale(x, y);
    },
    rotate(angle) {
      const [a, b, c, d] = current;
      const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
      current = [a * cos + c * sin, b * cos + d * sin, c * cos - a * sin, d * cos - b * sin];
      context.rotate(angle);
    },
  };
}

/** Lets a gradient accept colors such as "#rrggbbaa", too. */
function acceptOpacity(gradient: CanvasGradient): CanvasGradient {
  const addColorStop = gradient.addColorStop.bind(gradient);
  gradient.addColorStop = (position, color) => addColorStop(position, separateOpacity(color));
  return gradient;
}

/** Returns the color "#rrggbbaa" as "rgba(…)", which every version of the platform reads, and all other texts unchanged. */
function separateOpacity(color: string): string {
  if (!/^#[\da-f]{8}$/i.test(color)) return color;
  const [red, green, blue, opacity] = [1, 3, 5, 7].map((start) => Number.parseInt(color.slice(start, start + 2), 16));
  return `rgba(${red}, ${green}, ${blue}, ${opacity! / 255})`;
}
