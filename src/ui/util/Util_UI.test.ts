/*
 * Checks how `Util_UI` behaves while assets are loading, and which text it puts on skin badges.
 * The loaders in `hub` are replaced by promises that stay pending until a test completes them
 * through `finishLoad`, which lets a test inspect the state in between and choose the order of
 * arrival. Requests are started without awaiting them; the test then completes a load, flushes the
 * promises and looks at the sprite.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { D } from '../../core/config/D.ts';
import { figureAt } from '../../engine/animation/figures.ts';
import { Skeleton } from '../../engine/animation/Skeleton.ts';
import { flushPromises } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { Node } from '../../engine/Node.ts';
import type { Picture } from '../../engine/Picture.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { hub } from '../../hub.ts';
import { DovImageCache } from '../assets/DovImageCache.ts';
import { type Display, Util_UI } from './Util_UI.ts';

/**
 * One instance serves all tests. What it remembers about a picture is kept per sprite, so the new
 * sprite in `beforeEach` is enough to isolate them.
 */
const util = new Util_UI();
const picture = (address: string): Picture => ({ address, width: 10, height: 10, source: address });
/** Functions that complete a load, by its source and address. */
let finishLoad: Record<string, (asset: unknown) => void>;
let sprite: Sprite;

beforeEach(() => {
  finishLoad = {};

  // The key joins loader and address, as in "server item/5", so a test also proves which loader
  // was asked. Requesting the same key again replaces the earlier function.
  const load = (kind: string) => (address: string) =>
    new Promise((done, fail) => {
      // The string 'fails' rejects the promise; null resolves it, which stands for a file that
      // wasn't found.
      finishLoad[`${kind} ${address}`] = (asset) => (asset === 'fails' ? fail(null) : done(asset));
    });

  Object.assign(hub, {
    dovImageCache: new DovImageCache(),
    assetHelper: { load_res: load('bundle'), load_remote_img: load('web') },
    remoteAssetsHelper: { load_res: load('server') },
  });

  vi.spyOn(log, 'write').mockImplementation(() => {});
  sprite = new Node().addComponent(Sprite, { picture: picture('old') });

  // Vitest runs the returned function after each test.
  return () => vi.restoreAllMocks();
});

// Without a `url`, the request goes to the web loader with an empty address, hence the key that
// ends in a space.
test.each<[Display, string, unknown, string]>([
  [{ url: 'item/5' }, 'server item/5', picture('5'), '5'],
  [{ url: 'https://x/a.png' }, 'web https://x/a.png', picture('a'), 'a'],
  [{ url: 'https://x/none' }, 'web https://x/none', 'fails', 'old'],
  [{ url: 'item/none' }, 'server item/none', null, 'old'],
  [{}, 'web ', null, 'old'],
])('shows the single picture %o, or keeps the old one if it can’t be loaded', async (config, request, asset, shown) => {
  // The incomplete arrays test the defaults: the missing y becomes 0, and the vertical scale of 0
  // becomes 1.
  void util.setStatic(sprite, { ...config, pos: [10], scale: [0.5, 0] });
  // The loader is called synchronously within `setStatic`, so its entry exists already.
  finishLoad[request]!(asset);
  await flushPromises();
  const { x, y, scaleX, scaleY } = sprite.node;
  expect(sprite.picture!.address).toBe(shown);
  // A failed load returns before the style is applied, so the node keeps its initial position and
  // scale.
  expect([x, y, scaleX, scaleY]).toEqual(shown === 'old' ? [0, 0, 1, 1] : [10, 0, 0.5, 1]);
});

test('a reused cell shows the picture requested last, not the one that arrived last', async () => {
  void util.setStatic(sprite, { url: 'slow' });
  void util.setStatic(sprite, { url: 'https://fast' });
  finishLoad['web https://fast']!(picture('fast'));
  await flushPromises();
  finishLoad['server slow']!(picture('slow'));
  await flushPromises();
  expect(sprite.picture!.address).toBe('fast');
  void util.setStatic(sprite, { url: 'late' });
  // A request without a picture also supersedes the pending one, even though its own load never
  // completes here.
  void util.setStatic(sprite, {});
  finishLoad['server late']!(picture('late'));
  await flushPromises();
  expect(sprite.picture!.address).toBe('fast');
});

test('a cell shows a new picture only once it has loaded, and doesn’t flicker when the same one is requested again', async () => {
  const blank = picture('blank');
  const showPicture = async (url: string, isFound: boolean, meanwhile = blank) => {
    void util.setStatic(sprite, { url }, meanwhile);
    // Read before the load completes, this is either the placeholder or the picture that was kept.
    const initial = sprite.picture!.address;
    finishLoad[`server ${url}`]!(isFound ? picture(url) : null);
    await flushPromises();
    return [initial, sprite.picture!.address];
  };

  expect(await showPicture('a', true)).toEqual(['blank', 'a']);
  expect(await showPicture('a', true)).toEqual(['a', 'a']);
  // Requesting 'b' forgets that 'a' was shown, so the next request for 'a' starts from its
  // placeholder again.
  expect(await showPicture('b', false)).toEqual(['blank', 'blank']);
  expect(await showPicture('a', false, picture('other'))).toEqual(['other', 'other']);
  expect(await showPicture('a', true)).toEqual(['blank', 'a']);
});

test('a picture from an atlas and an effect are hidden until they have loaded', async () => {
  void util.setSpriteFromAtlas(sprite, { url: 'shop', name: 'ico' });

  const skeleton = new Node().addComponent(Skeleton);
  // The empty animation name falls back to 'animation'.
  void util.setEff(skeleton, { url: 'fire', aninname: '' });
  expect([sprite.node.active, skeleton.node.active]).toEqual([false, false]);
  // The atlas uses `picture` as its `frame` function, so the frame's name becomes the address.
  finishLoad['bundle shop']!({ name: 'shop', frame: picture });
  finishLoad['bundle fire']!(figureAt('fire'));
  await flushPromises();
  expect([sprite.node.active, sprite.picture!.address]).toEqual([true, 'ico']);
  expect([skeleton.node.active, skeleton.animation]).toEqual([true, 'animation']);
  void util.setEff(skeleton, {});
  expect(skeleton.node.active).toBe(false);
});

// Seconds are turned into the largest unit that isn't zero: 259,200 / 86,400 gives 3 days, and
// 43,200 / 3,600 gives 12 hours.
test.each([
  [
    'the badge of a skin that lasts three days shows the days, although the duration is given in seconds',
    { itemType: 7, duringType: 1, duringTime: 259_200 },
    '3\n天',
  ],
  [
    'the badge of a skin whose duration is given in days shows the days',
    { itemType: 7, duringType: 2, duringTime: 7 },
    '7\n天',
  ],
  [
    'the badge of a skin that lasts less than a day shows the hours',
    { itemType: 7, duringType: 1, duringTime: 43_200 },
    '12\n时',
  ],
  ['a skin is permanent if it lasts 0 seconds', { itemType: 7, duringType: 1, duringTime: 0 }, '永\n久'],
  ['the badge of a permanent skin says that the skin is permanent', { itemType: 7, duringType: 0 }, '永\n久'],
  ['a skin is permanent if the configuration has no duration for it', { itemType: 7 }, '永\n久'],
  ['the badge of a skin is hidden if the unit of the skin’s duration is unknown', { itemType: 7, duringType: 5 }, ''],
  ['the badge for a skin’s duration is hidden if the item isn’t a skin', { itemType: 9, duringType: 0 }, ''],
])('%s', (_, item, text) => {
  D.itemList = { 5: { itemId: 5, itemName: '', ...item } };
  const label = new Node().addComponent(Label, { text: 'old' });
  util.setItemDressTimeStr(label.node, label, 5);
  // Item 6 isn't in the list, so this call must leave the badge as the first one set it.
  util.setItemDressTimeStr(label.node, label, 6);
  expect([label.text, label.node.active]).toEqual([text, !!text]);
});
