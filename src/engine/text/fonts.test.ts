/*
 * Checks that texts recover when a font file arrives late or has to be requested anew. Stubs
 * replace `document.fonts` and `FontFace`, so that the tests decide when a font's `loaded` promise
 * settles.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { app } from '../app.ts';
import { flushPromises } from '../clock.ts';
import { log } from '../log.ts';
import { followLateFonts, loadFirstFonts } from './fonts.ts';

vi.mock('virtual:fonts', () => ({ default: [['Title', 400, 'fonts/title.woff2', 'U+4e00']] }));
afterEach(() => vi.unstubAllGlobals());

test('a font that failed to load is loaded again after a reconnect', async () => {
  vi.spyOn(log, 'write').mockReturnValue();

  const fonts = Object.assign(new Set<{ lose(): void }>(), { load: async () => [] });
  vi.stubGlobal('document', { fonts });
  vi.stubGlobal(
    'FontFace',
    class {
      lose = () => {};
      /**
       * Must come after `lose`: the executor runs at once and replaces that function, which a
       * later initializer would overwrite.
       */
      loaded = new Promise((_, fail) => {
        this.lose = () => fail(new Error('no line'));
      });
    },
  );
  await loadFirstFonts();

  const [lost] = fonts;
  lost!.lose();
  await flushPromises();
  // The failed font stays registered until the reconnect, then a new one takes its place.
  expect([...fonts]).toEqual([lost]);
  app.connected.emit();
  await flushPromises();
  expect([fonts.size, fonts.has(lost!)]).toEqual([1, false]);
});

test('a text is redrawn when a font arrives that Safari has already reported as available', async () => {
  let finishLoading = () => {};
  const loaded = new Promise<void>((done) => {
    finishLoading = done;
  });
  // The other font has really failed.
  const fonts = [
    { status: 'error', loaded },
    { status: 'error', loaded: Promise.reject(new Error('no connection')) },
  ];
  // Any status other than 'loading' would make `followLateFonts` return before it looks at the
  // fonts.
  vi.stubGlobal('document', { fonts: Object.assign(fonts, { status: 'loading' }) });

  const redraw = vi.fn();
  followLateFonts(redraw);
  await flushPromises();
  expect(redraw).not.toHaveBeenCalled();

  finishLoading();
  await flushPromises();
  expect(redraw).toHaveBeenCalledOnce();
});
