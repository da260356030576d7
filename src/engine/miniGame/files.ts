/*
 * Makes the shared `files` object read through the platform. Web addresses go to `request`, and
 * packaged files to `readPackaged`, which first waits for the package that holds them.
 * `useHostFiles` replaces the functions in place, so earlier calls still use the previous ones.
 */
import { files } from '../assets/files.ts';
import { withTimeout } from '../withTimeout.ts';
import { host } from './host.ts';
import { downloadPackage, waitForPackageOf } from './packages.ts';

const LOAD_TIMEOUT = 30_000;
const isRemote = (url: string): boolean => /^https?:/.test(url);

/** Reads files from the package, and those with a web address through the platform's own requests. */
export function useHostFiles(): void {
  files.downloadPart = downloadPackage;
  files.text = (url) => (isRemote(url) ? request(url, 'text') : readPackaged(url, 'utf8'));
  files.bytes = (url, timeout) => (isRemote(url) ? request(url, 'arraybuffer', timeout) : readPackaged(url));
  files.image = loadImage;
}

function request(url: string, responseType: 'text' | 'arraybuffer', timeout = LOAD_TIMEOUT): Promise<any> {
  return new Promise((done, fail) => {
    const success = ({ statusCode, data }: { statusCode: number; data: any }) => {
      // Answers with an error status such as 404 also arrive here, so everything but 200 must
      // reject.
      if (statusCode === 200) done(data);
      else fail(new Error(`${statusCode} ${url}`));
    };
    // This `dataType` keeps the platform from parsing JSON.
    host.request({ url, responseType, dataType: 'text', timeout, success, fail });
  });
}

async function readPackaged(url: string, encoding?: 'utf8'): Promise<any> {
  const filePath = url.replace(/^\//, '');
  await waitForPackageOf(filePath);
  return new Promise((done, fail) => {
    host.getFileSystemManager().readFile({ filePath, encoding, success: ({ data }) => done(data), fail });
  });
}

/** Loads an image. Rejects after `timeout` milliseconds. */
async function loadImage(url: string, timeout: number): Promise<HTMLImageElement> {
  await waitForPackageOf(url);
  const image = host.createImage();
  const load = new Promise<HTMLImageElement>((done, fail) => {
    image.onload = () => done(image);
    image.onerror = fail;
  });
  // The handlers are set first, so no event is missed. The timeout doesn't include the wait for
  // the package.
  image.src = url;
  return withTimeout(load, timeout);
}
