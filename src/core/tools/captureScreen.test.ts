/*
 * Runs `captureScreen` against fake shells and a virtual clock, which has to advance 100 ms before
 * the screen is read. The list `files` plays the folder, so deletions and saves show up in it.
 */
import { expect, test } from 'vitest';
import { setClock, VirtualClock } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { shellPictures } from '../../net/shell/shellPictures.ts';
import { captureScreen } from './captureScreen.ts';

test('saves a screenshot the right way up, and deletes an old one if there are too many', async () => {
  const time = setClock(new VirtualClock(1000));
  // Thirteen files exceed the limit of 12, so the one at index 2 goes, and the new one makes it
  // thirteen again.
  const files = Array.from({ length: 13 }, (_, i) => `/data/ShareImg/${i}.jpg`);
  let saved: number[] = [];

  hub.shellPictures = {
    ...shellPictures,
    writablePath: '/data/',
    // Two rows of one pixel, four bytes each: 1–4 is the bottom row and has to end up last.
    readScreen: () => ({ width: 1, height: 2, pixels: Uint8Array.of(1, 2, 3, 4, 5, 6, 7, 8) }),
    listFiles: () => [...files],
    removeFile: (path) => files.splice(files.indexOf(path), 1),
    saveJpeg: async (path, pixels) => {
      saved = [...pixels];
      return files.push(path) > 0;
    },
  };

  const path = captureScreen();
  await time.pass(100);
  expect(await path).toBe('/data/ShareImg/1100_shareImg.jpg');
  expect(saved).toEqual([5, 6, 7, 8, 1, 2, 3, 4]);
  expect(files).toHaveLength(13);
  expect(files).not.toContain('/data/ShareImg/2.jpg');
});

test('there is no screenshot without a shell, or if the shell fails', async () => {
  const lines: unknown[][] = [];
  log.write = (_, parts) => lines.push(parts);

  const time = setClock(new VirtualClock());
  const readScreen = () => {
    throw new Error('lost');
  };

  for (const shell of [shellPictures, { ...shellPictures, readScreen }]) {
    hub.shellPictures = shell;
    // The expectation is attached before time passes, so that the rejection never goes unhandled.
    const failure = expect(captureScreen()).rejects.toBeNull();
    await time.pass(100);
    await failure;
  }

  // Only the exception is logged; a missing picture just rejects.
  expect(lines).toHaveLength(1);
});
