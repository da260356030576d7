/*
 * Replaces the UI manager by a fake that hands over one recording bubble at once, so the test sees
 * what `commonPropToast` passes on and when the content is filled.
 */
import { expect, test, vi } from 'vitest';
import { flushPromises } from '../../engine/clock.ts';
import { Node } from '../../engine/Node.ts';
import { hub } from '../../hub.ts';
import { commonPropToast } from './bubbles.ts';

test('a bubble is filled once its content has loaded, and stays open as long as requested', async () => {
  const content = { show: vi.fn() };
  // The prefab 'lost' stands for content that can't be loaded: it resolves to null.
  const bubble = {
    show: vi.fn(),
    setViewUri: vi.fn(async (prefab: string) => (prefab === 'lost' ? null : content)),
    setDelayClose: vi.fn(),
    setClickableOutside: vi.fn(),
    setBgMask: vi.fn(),
  };
  Object.assign(hub, { uiManager: { getUiFrm: (_: string, use: (form: unknown) => void) => use(bubble) } });

  const cell = new Node();
  commonPropToast('tip', 'UiPropToast', { title: 'a' }, cell, 3, -1);
  commonPropToast('lost', 'UiPropToast', { title: 'b' }, cell, 2);
  await flushPromises();
  expect(bubble.setViewUri.mock.calls[0]).toEqual(['tip', 'UiPropToast', cell, 3, { x: 0, y: 0, z: 0 }]);
  expect(bubble.setDelayClose.mock.calls).toEqual([[-1], [2]]);
  // Only 'tip' is filled; the null content of 'lost' is skipped without an error.
  expect(content.show.mock.calls).toEqual([[{ title: 'a' }]]);
});
