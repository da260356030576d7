import { log } from '../log.ts';
import { onlineOrTimeout, RETRY_DELAY } from '../onlineOrTimeout.ts';
import { loadAllFonts } from './fonts.ts';
import { PACKAGES } from './packageNames.ts';

type LoadPackage = (name: string, onProgress?: (share: number) => void) => Promise<void>;
/** The script at the start of the game defines this function. */
declare const loadPackage: LoadPackage;

/**
 * Downloads a package of the mini-game and runs its script. Calls `onProgress` with the downloaded share, from 0 to 1.
 * After a failure, the next call tries again.
 */
export const downloadPackage: LoadPackage = async (name, onProgress) => {
  await loadPackage(name, onProgress);
  // The hall has pictures with texts that aren't painted again, so their fonts have to load first.
  if (name === 'hall') loadAllFonts();
};

/** The download of the sounds. It waits for its turn, because players don't have to wait for a sound. */
let soundDownload: Promise<void> | null = null;

/** Downloads all packages, one after the other, so that players seldom have to wait for one. */
export function downloadPackages(): void {
  let previous = Promise.resolve();
  for (const name of PACKAGES) {
    previous = previous.then(() => downloadUntilComplete(name));
    if (name === 'sound') soundDownload = previous;
  }
}

async function downloadUntilComplete(name: string): Promise<void> {
  try {
    await downloadPackage(name);
  } catch (error) {
    log.warn('package', name, error);
    await onlineOrTimeout(RETRY_DELAY);
    await downloadUntilComplete(name);
  }
}

/** Waits until the package that contains this file has been downloaded. Files outside the packages are always there. */
export async function waitForPackageOf(path: string): Promise<void> {
  const name = path.split('/')[0]!;
  if (name === 'sound') await soundDownload;
  else if (PACKAGES.includes(name)) await downloadPackage(name);
}
