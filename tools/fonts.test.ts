/*
 * Calls the hooks of the fonts plugin by hand, as a release build would, and checks which
 * characters the additional font files claim.
 */
import { expect, test } from 'vitest';
import { fonts } from './fonts.ts';

test('browsers don’t load the font files for names and chat to show the game’s own texts', async () => {
  const plugin = fonts() as any;
  // This has to run before `load`: without the build command, fonts are kept for the development
  // server and `files` stays empty.
  plugin.config({}, { command: 'build', mode: 'production' });

  const files: string[] = [];
  const rows: string = await plugin.load.call(
    { emitFile: (file: { fileName: string }) => files.push(file.fileName) },
    '\0virtual:fonts/more',
  );

  const ranges = Array.from(rows.matchAll(/U\+([\da-f]+)(?:-([\da-f]+))?/g), ([, from, to = from]) =>
    [from, to].map((code) => Number.parseInt(code!, 16)),
  );

  const covered = (char: string) =>
    ranges.some(([from, to]) => char.charCodeAt(0) >= from! && char.charCodeAt(0) <= to!);

  expect(['开', '，', 'A', '龘'].map(covered)).toEqual([false, false, false, true]);
  expect(files.length).toBeGreaterThan(100);
});
