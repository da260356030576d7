import { expect, test } from 'vitest';
import { inTap } from '../../core/tools/taps.ts';
import { settle } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { showForm } from './showForm.ts';
import { UI_CONFIG } from './UI_CONFIG.ts';

test('of two windows that are tapped for on a slow line only the second comes up; what nobody tapped for does, too', async () => {
  const shown: string[] = [];
  const arrivals = new Map<string, () => void>();
  hub.uiManager = {
    getUiFrmPromise: (name: string) =>
      new Promise((done) => arrivals.set(name, () => done({ show: () => shown.push(name) }))),
  } as any;
  for (const name of ['first', 'second', 'offer']) UI_CONFIG[name] = {} as any;
  inTap(() => void showForm('first'));
  inTap(() => void showForm('second'));
  void showForm('offer');
  for (const arrive of arrivals.values()) arrive();
  await settle();
  expect(shown).toEqual(['second', 'offer']);
});
