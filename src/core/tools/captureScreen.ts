import { clock } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { sleep } from '../timers/sleep.ts';

const MAX_FILES = 12;

/**
 * Saves a screenshot for sharing and returns its path; rejects with null if that fails. Only the native shell has
 * files.
 */
export async function captureScreen(..._ignored: unknown[]): Promise<string> {
  // Waits until the caller's last changes have been drawn.
  await sleep(100);
  const path = await saveScreenshot().catch((error) => log.warn('Fail to save image data', error));
  return path || Promise.reject(null);
}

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
  if (files.length > MAX_FILES) shell.removeFile(files[2]!);

  const isSaved = await shell.saveJpeg(
    path,
    flipRows(screenshot.pixels, screenshot.width * 4),
    screenshot.width,
    screenshot.height,
  );
  log.debug(isSaved ? 'Save image data success' : 'Fail to save image data');

  return isSaved ? path : null;
}

/** Reverses the order of the rows. */
function flipRows(pixels: Uint8Array, rowLength: number): Uint8Array {
  const result = new Uint8Array(pixels.length);
  for (let offset = 0; offset < pixels.length; offset += rowLength)
    result.set(pixels.subarray(offset, offset + rowLength), pixels.length - offset - rowLength);
  return result;
}
