import type { Picture } from '../Picture.ts';
import { withTimeout } from '../withTimeout.ts';

const LOAD_TIMEOUT = 30_000;

/**
 * Reads files by URL; rejects if one can't be loaded in time. A platform with files of its own can replace these
 * functions.
 */
export const files = {
  text: (url: string): Promise<string> => read(url, (response) => response.text()),
  bytes: (url: string, timeout?: number): Promise<ArrayBuffer> =>
    read(url, (response) => response.arrayBuffer(), timeout),
  /** Loads a picture in its original size. */
  picture: async (url: string): Promise<Picture> => {
    if (typeof Image === 'undefined') throw new Error('pictures can only be loaded in a browser');

    const image = new Image();
    image.crossOrigin = 'anonymous';
    image.src = url;
    await withTimeout(image.decode(), LOAD_TIMEOUT, () => {
      image.src = '';
    });

    return { address: url, width: image.naturalWidth, height: image.naturalHeight, source: url };
  },
};

/** Requests a file and returns what `readBody` reads from the response. Rejects after `timeout` milliseconds. */
function read<T>(url: string, readBody: (response: Response) => Promise<T>, timeout = LOAD_TIMEOUT): Promise<T> {
  const abort = new AbortController();
  const load = async () => {
    const response = await fetch(url, { signal: abort.signal });
    if (!response.ok) throw new Error(`${response.status} ${url}`);
    return readBody(response);
  };

  return withTimeout(load(), timeout, () => abort.abort());
}
