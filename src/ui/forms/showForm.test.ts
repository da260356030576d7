import { expect, test } from 'vitest';
import { runTapAction } from '../../core/tools/taps.ts';
import { flushPromises } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import type { WindowName } from './Forms.ts';
import { showForm } from './showForm.ts';
import { UI_CONFIG } from './UI_CONFIG.ts';

test('of two windows requested by taps, only the one requested last opens; a window requested without a tap always opens', async () => {
  const shown: string[] = [];
  const names = ['first', 'second', 'offer'] as unknown as [WindowName, WindowName, WindowName];
  const arrivals = new Map<string, () => void>();

  hub.uiManager = {
    getUiFrmPromise: (name: string) =>
      new Promise((done) => arrivals.set(name, () => done({ show: () => shown.push(name) }))),
  } as any;

  for (const name of names) UI_CONFIG[name] = {} as any;
  runTapAction(() => void showForm(names[0]));
  runTapAction(() => void showForm(names[1]));
  void showForm(names[2]);
  for (const arrive of arrivals.values()) arrive();
  await flushPromises();
  expect(shown).toEqual(['second', 'offer']);
});
