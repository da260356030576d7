/*
 * Calls both replaced copy functions with fake canvases while the clock is faked, and checks the
 * canvases before and at the end of the delay.
 */
import { expect, test, vi } from 'vitest';
import { freeCopiedCanvases } from './freeCopiedCanvases.ts';

test('frees a canvas one second after it was copied to a texture', () => {
  vi.useFakeTimers();
  const context = { texImage2D: vi.fn(), texSubImage2D: vi.fn() } as unknown as WebGL2RenderingContext;
  const canvasOf = (width: number, height: number) =>
    ({ width, height, getContext: () => null }) as unknown as HTMLCanvasElement;
  const [painted, updated] = [canvasOf(300, 200), canvasOf(40, 30)];
  freeCopiedCanvases(context);

  context.texImage2D(0, 0, 0, 0, 0, painted);
  // The canvas is the last argument of both calls, although this one takes an argument more.
  context.texSubImage2D(0, 0, 0, 0, 0, 0, updated);
  vi.advanceTimersByTime(900);
  expect(painted.width).toBe(300);
  vi.advanceTimersByTime(100);
  expect([painted, updated]).toMatchObject([
    { width: 1, height: 1 },
    { width: 1, height: 1 },
  ]);
  vi.useRealTimers();
});
