/*
 * Checks how the asset helper loads bundles, files and web pictures, with loaders and file reads
 * replaced by mocks so that a test decides when and how each one ends. Before a test runs, it gets
 * a new helper, a new picture cache in the hub and an empty list of logged parts. Bundles are
 * registered first and then reached through addresses or names, and the call counts show what was
 * really loaded.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { figureAt } from '../../engine/animation/figures.ts';
import { type AssetKind, registerAssets } from '../../engine/assets/assets.ts';
import { bundle } from '../../engine/assets/bundles.ts';
import { files } from '../../engine/assets/files.ts';
import { missingAssets } from '../../engine/assets/missingAssets.ts';
import { log } from '../../engine/log.ts';
import { Node } from '../../engine/Node.ts';
import type { Picture } from '../../engine/Picture.ts';
import { hub } from '../../hub.ts';
import { AssetHelper } from './AssetHelper.ts';
import { DovImageCache } from './DovImageCache.ts';

const picture = (url: string): Picture => ({ address: url, width: 1, height: 1, source: url });
const layout = { place: {}, build: () => {} };

let helper: AssetHelper;
let logged: unknown[][];
beforeEach(() => {
  helper = new AssetHelper();
  hub.dovImageCache = new DovImageCache();
  logged = [];
  vi.spyOn(log, 'write').mockImplementation((_level, parts) => void logged.push(parts));
  // Vitest runs the returned function after the test, so spies on the shared `files` and `log`
  // don't leak into the next one.
  return () => vi.restoreAllMocks();
});

test('a bundle is loaded once, at the first request, and without parts that aren’t needed', async () => {
  const hall = vi.fn(async () =>
    registerAssets('prefab', { 'test_ui://prefab/a': layout, 'test_ui://prefab/b': layout }),
  );
  const table = vi.fn(async () => registerAssets('prefab', { 'test_ui://sichuan/prefab/c': layout }));

  bundle('test_ui', hall);
  bundle('test_ui://sichuan', table);

  // Still true while the requests are made, so a callback run directly inside `then` would be
  // caught.
  let isSync = true;
  const loads = ['a', 'b', 'none'].map((name) => helper.load_res(`test_ui://prefab/${name}`, 'prefab'));

  loads[0]!.then(() => expect(isSync).toBe(false));
  isSync = false;
  expect(await Promise.all(loads)).toEqual([layout, layout, null]);
  expect([hall.mock.calls.length, table.mock.calls.length]).toEqual([1, 0]);
  expect(await helper.load_res('test_ui://sichuan/prefab/c', 'prefab')).toBe(layout);
  // An asset its bundle doesn't have gives null and is noted as kind, space, address.
  expect([...missingAssets]).toContain('prefab test_ui://prefab/none');
});

test('a bundle that failed to load is tried again at the next request', async () => {
  // Only the first call fails; the second request succeeds only if the failure wasn't kept.
  const load = vi.fn().mockRejectedValueOnce(new Error('offline')).mockResolvedValue(undefined);
  bundle('test_later', load);
  expect(await helper.getBundle('test_later')).toBeNull();
  expect(logged[0]!.slice(0, 2)).toEqual(['[AssetHelper] getBundle() - name: ', 'test_later']);
  expect(await helper.getBundle('test_later')).toEqual({ name: 'test_later' });
});

// Columns: address, kind, expected asset, URLs read. Text and JSON share one `.txt` file, and a
// bare word without a scheme gives null without a read.
test.each<[string, AssetKind, unknown, unknown]>([
  ['resources://notes', 'text', '{"a":1}', ['/resources/notes.txt']],
  ['resources://notes', 'json', { a: 1 }, ['/resources/notes.txt']],
  ['resources://none', 'text', null, ['/resources/none.txt']],
  ['word', 'text', null, []],
  ['test_nobody://figure', 'skeleton', figureAt('test_nobody://figure'), []],
])('loading %s as %s returns the expected asset and reads no other file', async (address, kind, asset, readUrls) => {
  const read = vi.spyOn(files, 'text').mockImplementation(async (url) => {
    if (url.includes('none')) throw new Error('404');
    return '{"a":1}';
  });
  expect(await helper.load_res(address, kind as AssetKind)).toEqual(asset);
  expect(read.mock.calls.flat()).toEqual(readUrls);
});

test('a node that requests several web pictures only receives the one requested last, even if an older one arrives later', async () => {
  // Keeps the resolver of each URL, so that the test can let B arrive before A.
  const resolvers: Record<string, (picture: Picture) => void> = {};
  vi.spyOn(files, 'photo').mockImplementation((url) => new Promise((done) => (resolvers[url] = done)));

  const [node, other] = [new Node(), new Node()];
  const received: string[] = [];
  const requestPicture = (url: string, to: Node) =>
    helper.load_remote_img(url, { ext: '.png' }, to).then((image) => received.push(image?.address ?? 'nothing'));

  void requestPicture('A', node);
  void requestPicture('B', node);
  void requestPicture('C', other);
  void requestPicture('', other);
  // B is the latest for `node`, so the late A is dropped. C is dropped because the empty URL
  // replaced it on `other`, which had already received null.
  for (const url of ['B', 'A', 'C']) resolvers[url]!(picture(url));
  // A timer fires after pending promise callbacks, so a wrongly delivered A or C would be in the
  // list by now.
  await new Promise((done) => setTimeout(done));
  expect(received).toEqual(['nothing', 'B']);
});

test('a portrait that was loaded once isn’t loaded again', async () => {
  const load = vi.spyOn(files, 'photo').mockImplementation(async (url) => picture(url));
  const first = await helper.load_remote_img('http://x/face.png');
  // The mock makes a new object per call, so `toBe` holds only for the stored picture.
  expect(await helper.load_remote_img('http://x/face.png')).toBe(first);
  expect(load).toHaveBeenCalledOnce();
});

test('the promise for a web picture that can’t be loaded rejects with null', async () => {
  vi.spyOn(files, 'photo').mockRejectedValue(new Error('404'));
  // Unlike `load_res`, which resolves with null on failure, this call rejects, so callers need a
  // catch.
  await expect(helper.load_remote_img('http://x/a.png')).rejects.toBeNull();
});
