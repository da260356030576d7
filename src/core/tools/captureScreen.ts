import { clock } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { sleep } from '../timers/sleep.ts';

/** If the folder contains more screenshots than this, one is deleted before the next is saved. */
const MAX_FILES = 12;
/** Position of the screenshot that is deleted, in the list of files. */
const DELETED_INDEX = 2;
const BYTES_PER_PIXEL = 4;

/**
 * Saves a screenshot for sharing and returns its path; rejects with null if that fails. Only the native shell has
 * files.
 */
export async function captureScreen(..._ignored: unknown[]): Promise<string> {
  // Waits until the caller's last changes have been drawn.
  await sleep(100);

  const path = await saveScreenshot().catch((error) => log.warn('Fail to save image data', error));
  if (!path) return Promise.reject(null);
  return path;
}

/** Returns the path of the saved file, or null if there is no picture of the screen, or if it couldn't be saved. */
async function saveScreenshot(): Promise<string | null> {
  const shell = hub.shellPictures;
  const screenshot = shell.readScreen();
  if (!screenshot) return null;

  const folder = `${shell.writablePath}ShareImg/`;
  const path = `${folder}${clock.now()}_shareImg.jpg`;
  shell.makeFolder(folder);

  const files = shell.listFiles(folder);
  log.debug('imgFilePath:', path);
  log.debug('allFiles:', files);
  if (files.length > MAX_FILES) shell.removeFile(files[DELETED_INDEX]!);

  // The screen is read from the bottom row up, but the file begins with the top row.
  const { width, height } = screenshot;
  const pixels = flipRows(screenshot.pixels, width * BYTES_PER_PIXEL);
  const isSaved = await shell.saveJpeg(path, pixels, width, height);
  log.debug(isSaved ? 'Save image data success' : 'Fail to save image data');

  return isSaved ? path : null;
}

/** Returns a copy with the rows in reverse order. `rowLength` is the number of bytes in a row. */
function flipRows(pixels: Uint8Array, rowLength: number): Uint8Array {
  const flipped = new Uint8Array(pixels.length);
  for (let start = 0; start < pixels.length; start += rowLength) {
    const row = pixels.subarray(start, start + rowLength);
    const flippedStart = pixels.length - rowLength - start;
    flipped.set(row, flippedStart);
  }
  return flipped;
}
