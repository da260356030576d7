/*
 * Checks how `paintOf` retries failed or stalled image loads, using a virtual clock and a fake
 * `Image` whose instances are collected in a list, so that tests can fire their handlers by hand.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { app } from '../app.ts';
import { flushPromises, setClock, VirtualClock } from '../clock.ts';
import { log } from '../log.ts';
import { paintOf } from './canvas.ts';

interface Loading {
  src: string;
  onload(): void;
  onerror(): void;
}

let time: VirtualClock;
let images: Loading[];

beforeEach(() => {
  time = setClock(new VirtualClock());
  vi.spyOn(log, 'write').mockReturnValue();
  images = [];
  // An arrow function can't be called with `new`, so this has to be a regular one.
  vi.stubGlobal('Image', function Image(this: Loading) {
    images.push(this);
  });
});
afterEach(() => vi.unstubAllGlobals());

/**
 * Tests need different file names, because canvas.ts keeps loaded images by URL between tests.
 */
const load = (source: string) => paintOf({ address: source, width: 1, height: 1, source });

test('an image that failed to load is requested again as soon as the connection is restored', async () => {
  const painted = load('tile.png');

  for (let seconds = 0; seconds < 60; seconds++) {
    images.at(-1)!.onerror();
    await time.pass(1000);
  }

  const { length } = images;
  // The clock stands still from here on, so the extra request comes from this signal and not from
  // a timer.
  app.connected.emit();
  await flushPromises();
  expect(images).toHaveLength(length + 1);
  images.at(-1)!.onload();
  expect(await painted).toEqual(expect.any(Function));
});

test('an image that takes too long on a dead connection is canceled and requested again', async () => {
  const painted = load('cat.png');
  await time.pass(40_000);
  expect(images.map(({ src }) => src)).toEqual(['', 'cat.png']);
  images[1]!.onload();
  expect(await painted).toEqual(expect.any(Function));
});
