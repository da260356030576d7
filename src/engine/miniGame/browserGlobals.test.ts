/*
 * Tests the mini-game's replacements for browser globals. They are imported inside each test,
 * since loading them already reads `GameGlobal`, which `beforeEach` has to stub first.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { refetchDamagedScripts } from '../assets/refetchScripts.ts';

beforeEach(() => {
  // `getContext` is bound while the module loads, so the canvas must have one.
  vi.stubGlobal('GameGlobal', { firstCanvas: { getContext() {} } });
  vi.stubGlobal('wx', {});
});
afterEach(() => {
  vi.unstubAllGlobals();
});

test('a window whose code can’t be downloaded causes no second error in the mini-game', async () => {
  const { performance } = await import('./browserGlobals.ts');
  vi.stubGlobal('performance', performance);
  await expect(refetchDamagedScripts(new Error('no network'))).resolves.toBeUndefined();
});

test('a copy of a table’s data keeps its maps and sets, and shares nothing with the original', async () => {
  const { structuredClone } = await import('./browserGlobals.ts');
  const original = { waits: new Map([[0, { tiles: [1, 2] }]]), seats: new Set([3]), player: null, score: 5 };

  const copy = structuredClone(original);
  expect(copy).toEqual(original);

  // With a shallow copy, the 4 would also appear in the original's list.
  copy.waits.get(0)!.tiles.push(4);
  copy.seats.clear();
  expect(original).toMatchObject({ waits: new Map([[0, { tiles: [1, 2] }]]), seats: new Set([3]) });
});
