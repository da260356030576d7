import type { Picture } from '../Picture.ts';
import { withTimeout } from '../withTimeout.ts';

const PATIENCE = 30_000;

/**
 * Reads files by URL; rejects if one can't be loaded in time. A platform with files of its own replaces these
 * functions.
 */
export const files = {
  text: (url: string): Promise<string> => read(url, (answer) => answer.text()),
  bytes: (url: string, patience?: number): Promise<ArrayBuffer> =>
    read(url, (answer) => answer.arrayBuffer(), patience),
  /** Loads a picture in its original size. */
  picture: async (url: string): Promise<Picture> => {
    if (typeof Image === 'undefined') throw new Error('nothing draws here');
    const image = new Image();
    image.crossOrigin = 'anonymous';
    image.src = url;
    await withTimeout(image.decode(), PATIENCE, () => {
      image.src = '';
    });
    return { address: url, width: image.naturalWidth, height: image.naturalHeight, source: url };
  },
};

function read<T>(url: string, body: (answer: Response) => Promise<T>, patience = PATIENCE): Promise<T> {
  const abort = new AbortController();
  const load = async () => {
    const answer = await fetch(url, { signal: abort.signal });
    if (!answer.ok) throw new Error(`${answer.status} ${url}`);
    return body(answer);
  };
  return withTimeout(load(), patience, () => abort.abort());
}
