/*
 * Sends one sprite through three calls of `showFittedPicture`: one that is overtaken, one that
 * loads, and one whose picture doesn't exist. The order matters, because each call starts from
 * what the previous one left in the sprite.
 */
import { expect, test } from 'vitest';
import { flushPromises } from '../../engine/clock.ts';
import { Node } from '../../engine/Node.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import { DovImageCache } from '../../ui/assets/DovImageCache.ts';
import { Util_UI } from '../../ui/util/Util_UI.ts';
import { showFittedPicture } from './showFittedPicture.ts';

test('a picture is scaled to fit its space', async () => {
  const picture = (address: string) => ({ address, width: 40, height: 80, source: address });
  Object.assign(hub, {
    util_ui: new Util_UI(),
    dovImageCache: new DovImageCache(),
    remoteAssetsHelper: { load_res: async (address: string) => (address === 'none' ? null : picture(address)) },
  });

  const sprite = new Node().addComponent(Sprite);
  // This call isn't awaited, so the next one overtakes it while it is loading.
  void showFittedPicture(sprite, 'older', [10, 10]);
  // The placeholder is set before the function first waits, so it is visible at once.
  expect(sprite.picture).not.toBe(null);
  expect(await showFittedPicture(sprite, 'dress', [300, 200])).toBe(true);
  await flushPromises();

  const { width, height } = transformOf(sprite.node);
  // The scale is the smaller of 300 / 40 = 7.5 and 200 / 80 = 2.5, which gives 100 by 200.
  expect([sprite.picture?.address, width, height]).toEqual(['dress', 100, 200]);
  expect(await showFittedPicture(sprite, 'none', [300, 200])).toBe(false);
  expect(sprite.picture).toBe(null);
});
