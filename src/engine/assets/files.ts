import { env } from '../env.ts';
import type { Paint, Picture } from '../Picture.ts';
import type { Signal } from '../Signal.ts';
import { withTimeout } from '../withTimeout.ts';

const LOAD_TIMEOUT = 30_000;
/**
 * Pictures that browsers load before all others. On a slow connection, players who went to a table right after the first
 * login would otherwise see blank tiles until the hall's pictures had loaded.
 */
const URGENT_PICTURES = /\/art\/tiles\//;

/** Parts of the client that some platforms download one by one. Each needs those before it. */
type ClientPart = 'hall' | 'tables';

/**
 * Reads files by URL; rejects if one can't be loaded in time. A platform with files of its own can replace these
 * functions.
 */
export const files = {
  /**
   * Downloads the code and pictures of a part of the client if they aren't there yet. Calls `onProgress` with the
   * downloaded share, from 0 to 1. Browsers load single files instead, so there is nothing to do.
   */
  downloadPart: async (_part: ClientPart, _onProgress: (share: number) => void): Promise<void> => {},
  /**
   * With `cache` "no-cache", asks the server whether the browser's copy is still current. Files that keep their names
   * need this, because some servers and proxies let browsers use an old copy for days.
   */
  text: (url: string, cache?: RequestCache): Promise<string> =>
    read(url, (response) => response.text(), LOAD_TIMEOUT, { cache }),
  /**
   * With `priority` "low", scripts that are requested later arrive first if the connection is slow. `unneeded` stops the
   * download.
   */
  bytes: (url: string, timeout?: number, priority?: RequestPriority, unneeded?: Signal): Promise<ArrayBuffer> =>
    read(url, (response) => response.arrayBuffer(), timeout, { priority }, unneeded),
  image: loadImage,
  /** Loads a picture in its original size. */
  picture: async (url: string): Promise<Picture> => {
    const { width, height } = await files.image(url, LOAD_TIMEOUT);
    return { address: url, width, height, source: url };
  },
  /**
   * Like `picture`, but rejects drawings (SVG). Players choose their portraits, and a drawing of a few hundred bytes
   * could freeze the page of everybody who sees it.
   */
  photo: async (url: string): Promise<Picture> => {
    // Mini-games can't show drawings from the web anyway.
    const image = await (env.miniGame ? files.image(url, LOAD_TIMEOUT) : loadPhoto(url));
    const paint: Paint = (canvas, width, height) => canvas.drawImage(image, 0, 0, width, height);
    return { address: url, width: image.width, height: image.height, source: paint };
  },
};

async function loadPhoto(url: string): Promise<HTMLImageElement> {
  // On a page with HTTPS, browsers load images from `http:` addresses over HTTPS, too, but refuse all other files.
  const isSecurePage = globalThis.location?.protocol === 'https:';
  const bytes = await files.bytes(isSecurePage ? url.replace(/^http:/i, 'https:') : url);

  // Browsers recognize photos by their content, but drawings only by their type, which is replaced here.
  const file = URL.createObjectURL(new Blob([bytes], { type: 'image/png' }));
  return files.image(file, LOAD_TIMEOUT).finally(() => URL.revokeObjectURL(file));
}

/** Loads an image. Rejects after `timeout` milliseconds. */
function loadImage(url: string, timeout: number): Promise<HTMLImageElement> {
  if (typeof Image === 'undefined') return Promise.reject(new Error('pictures can only be loaded in a browser'));

  const image = new Image();
  const load = new Promise<HTMLImageElement>((done, fail) => {
    image.onload = () => done(image);
    image.onerror = fail;
  });

  image.crossOrigin = 'anonymous';
  if (URGENT_PICTURES.test(url)) image.fetchPriority = 'high';
  image.src = url;

  // Removing the address cancels the request.
  return withTimeout(load, timeout, () => {
    image.src = '';
  });
}

/** Requests a file and returns what `readBody` reads from the response. Rejects after `timeout` milliseconds. */
function read<T>(
  url: string,
  readBody: (response: Response) => Promise<T>,
  timeout = LOAD_TIMEOUT,
  options: RequestInit = {},
  unneeded?: Signal,
): Promise<T> {
  const abort = new AbortController();
  unneeded?.on(() => abort.abort());
  const load = async () => {
    const response = await fetch(url, { ...options, signal: abort.signal });
    if (!response.ok) throw new Error(`${response.status} ${url}`);
    return readBody(response);
  };

  return withTimeout(load(), timeout, () => abort.abort());
}
