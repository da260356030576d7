import { afterEach, expect, test, vi } from 'vitest';
import { app } from '../app.ts';
import { flushPromises } from '../clock.ts';
import { log } from '../log.ts';
import { loadFirstFonts } from './fonts.ts';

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
      loaded = new Promise((_, fail) => {
        this.lose = () => fail(new Error('no line'));
      });
    },
  );
  await loadFirstFonts();

  const [lost] = fonts;
  lost!.lose();
  await flushPromises();
  expect([...fonts]).toEqual([lost]);
  app.connected.emit();
  await flushPromises();
  expect([fonts.size, fonts.has(lost!)]).toEqual([1, false]);
});
