/*
 * Checks that a portrait is requested over HTTPS on an HTTPS page, while the picture keeps the
 * address it was asked for.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { files } from './files.ts';

afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

test.each([
  ['https:', 'https://x/face'],
  ['http:', 'http://x/face'],
])('on a page with %s, a portrait at http://x/face is requested from %s', async (protocol, requestedUrl) => {
  vi.stubGlobal('location', { protocol });
  vi.stubGlobal(
    'Image',
    class {
      onload = () => {};
      set src(_url: string) {
        // Nothing really loads here, so without this call `photo` would wait until its timeout.
        queueMicrotask(() => this.onload());
      }
    },
  );
  const load = vi.spyOn(files, 'bytes').mockResolvedValue(new ArrayBuffer(0));
  expect(await files.photo('http://x/face')).toMatchObject({ address: 'http://x/face' });
  expect(load).toHaveBeenCalledExactlyOnceWith(requestedUrl);
});
