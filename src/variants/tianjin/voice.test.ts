/*
 * Checks that clip 74, which two win patterns share, maps back to the text for a single 混吊.
 */
import { expect, test } from 'vitest';
import type { MjSoundBase } from '../../table/client/MjSoundBase.ts';
import table from './table.ts';
import { WIN_CLIPS } from './winNames.ts';

test('a win with one wild tile in the pair isn’t announced as one with two', () => {
  const { words } = table.makeVoice() as MjSoundBase;
  expect(words[WIN_CLIPS['混吊 ']!]).toBe('混吊 ');
});
