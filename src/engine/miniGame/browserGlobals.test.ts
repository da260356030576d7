import { afterEach, expect, test, vi } from 'vitest';
import { refetchDamagedScripts } from '../assets/refetchScripts.ts';

afterEach(() => {
  vi.unstubAllGlobals();
});

test('a window whose code can’t be downloaded causes no second error in the mini-game', async () => {
  vi.stubGlobal('GameGlobal', { firstCanvas: { getContext() {} } });
  vi.stubGlobal('wx', {});
  const { performance } = await import('./browserGlobals.ts');
  vi.stubGlobal('performance', performance);
  await expect(refetchDamagedScripts(new Error('no network'))).resolves.toBeUndefined();
});
