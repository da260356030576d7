/*
 * Checks which calls reach the platform's context when drawing code uses the completed one.
 * `callsDuring` wraps a recording context, runs the drawing function on the wrapper and returns
 * one text per call, which the table compares in order. The last test ignores these texts and
 * looks at the tracked transform instead.
 */
import { expect, test } from 'vitest';
import { completeContext } from './completeContext.ts';
import { createPath } from './createPath.ts';

type Context = CanvasRenderingContext2D;

/** Draws on a context of the platform, and returns the calls and colors that it receives. */
function callsDuring(draw: (context: Context) => void): string[] {
  const calls: string[] = [];
  const record =
    (name: string) =>
    (...args: unknown[]) =>
      void calls.push([name, ...args].join(' '));
  const names = 'save restore scale rotate translate beginPath moveTo lineTo arc arcTo closePath fill clip';
  const context = Object.fromEntries(names.split(' ').map((name) => [name, record(name)]));
  // A setter turns each assignment into an entry, so the color is seen as it arrives after
  // conversion: hexadecimal 33 is 51, and 51 / 255 gives 0.2.
  Object.defineProperty(context, 'fillStyle', { set: record('fillStyle') });
  draw(completeContext(context as unknown as Context));
  return calls;
}

test.each<[string, (context: Context) => void, string[]]>([
  [
    'fills a path by repeating its commands',
    (context) => context.fill(createPath('M1 2h3v4z')),
    ['beginPath', 'moveTo 1 2', 'lineTo 4 2', 'lineTo 4 6', 'closePath', 'fill'],
  ],
  [
    'clips a path with the requested rule',
    (context) => context.clip(createPath('M1 2'), 'evenodd'),
    ['beginPath', 'moveTo 1 2', 'clip evenodd'],
  ],
  ['fills the current path', (context) => context.fill('nonzero'), ['fill nonzero']],
  [
    'rounds the two upper corners of a box',
    (context) => context.roundRect(0, 0, 20, 10, [3, 3, 0, 0]),
    ['moveTo 3 0', 'arcTo 20 0 20 10 3', 'arcTo 20 10 0 10 0', 'arcTo 0 10 0 0 0', 'arcTo 0 0 20 0 3', 'closePath'],
  ],
  [
    'separates the opacity of a color',
    (context) => Object.assign(context, { fillStyle: '#ff000033' }),
    ['fillStyle rgba(255, 0, 0, 0.2)'],
  ],
])('%s', (_name, draw, calls) => {
  expect(callsDuring(draw)).toEqual(calls);
});

test('reports how far the context is scaled and rotated', () => {
  const transforms: DOMMatrix[] = [];
  callsDuring((context) => {
    context.scale(2, 3);
    context.save();
    context.rotate(Math.PI / 2);
    transforms.push(context.getTransform());
    context.restore();
    transforms.push(context.getTransform());
  });

  const [rotated, restored] = transforms;
  // Scaling gives a = 2, b = 0, c = 0, d = 3. After the quarter turn, b = 0 · cos + 3 · sin = 3,
  // while a is only nearly 0 because of rounding.
  expect(rotated!.a).toBeCloseTo(0);
  expect(rotated!.b).toBeCloseTo(3);
  expect(restored).toMatchObject({ a: 2, b: 0 });
});
