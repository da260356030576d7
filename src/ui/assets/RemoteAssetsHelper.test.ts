/*
 * Runs the helper against an in-memory server. `respond` stands in for the text and picture
 * loaders: it looks up the exact address in `responses`, fails for an address without a value, and
 * notes each request in `requested`. The tests judge the helper both by its results and by which
 * addresses it asked for. A virtual clock decides the minute in the addresses and when the version
 * map expires. The helper keeps what it has read, so each test starts with a new one.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { AppConfig } from '../../core/config/AppConfig.ts';
import { GClipboard } from '../../core/config/GClipboard.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { files } from '../../engine/assets/files.ts';
import { clock, flushPromises, setClock, VirtualClock } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { RemoteAssetsHelper } from './RemoteAssetsHelper.ts';

let responses: Record<string, unknown>;
let requested: string[];
/** Files that the browser may use again without asking the server. */
let browserCache: Map<string, unknown>;
let helper: RemoteAssetsHelper;

/**
 * A request is noted before its outcome is known, so failed ones are listed too. With 'no-cache'
 * the stored copy is skipped, but the new answer is still stored.
 */
const respond = async (url: string, cache?: RequestCache) => {
  requested.push(url);
  await Promise.resolve();
  const cached = cache === 'no-cache' ? undefined : browserCache.get(url);
  const found = cached ?? responses[url];
  if (found === undefined) throw new Error('404');
  browserCache.set(url, found);
  return found as any;
};

beforeEach(() => {
  // Five minutes in milliseconds, so the helper computes minute 5 and asks for `check?t=5`.
  setClock(new VirtualClock(60_000 * 5));
  Object.assign(AppConfig, { CHECK_VER: 'check', REMOTE_RES: 'res/', ENV: 0, VERSION: '28' });
  vi.spyOn(log, 'write').mockImplementation(() => {});
  vi.spyOn(files, 'text').mockImplementation(respond);
  vi.spyOn(files, 'picture').mockImplementation((url) => respond(url));
  // Each file leads to the next: `cfg_0` is 4, so `ver4.json` is read; it gives `test_vip` version
  // 12, whose list gives picture 3 the hash a1b2. `test_rule` has a version but no list.
  responses = {
    'check?t=5': '{"ver":"28","beta":"","cfg_0":"4"}',
    'res/ver4.json': '{"test_vip":12,"test_rule":1}',
    'res/test_vip/test_vip.12': '{"3":"a1b2","rows":"ff"}',
    'res/test_vip/3.a1b2.png': { address: 'picture of level 3' },
    'res/test_vip/rows.ff.json': '[1,2]',
  };

  requested = [];
  browserCache = new Map();
  helper = new RemoteAssetsHelper();

  // Vitest calls the returned function after each test. The developer switch is shared by all
  // tests, so it must be reset here.
  return () => {
    vi.restoreAllMocks();
    GClipboard._table.STATICVER = undefined;
  };
});

test('an asset on the resource server is found by version map and hash, and loaded only once for simultaneous requests', async () => {
  const both = await Promise.all([helper.load_res('test_vip://3', '.png'), helper.load_res('test_vip://3', '.png')]);
  expect(both).toEqual([responses['res/test_vip/3.a1b2.png'], responses['res/test_vip/3.a1b2.png']]);
  // The requested files are the version map, the hashes of the bundle, and the asset itself.
  expect(requested.filter((url) => url.startsWith('res/'))).toHaveLength(3);
  // Reuses the version map and the hashes from above; only the file with the rows is still to be
  // read.
  expect(await helper.load_res('test_vip://rows', '.json')).toEqual([1, 2]);
  expect(await helper.load_url('test_vip://3', '.png')).toBe('res/test_vip/3.a1b2.png');
});

// The addresses fail at successive steps: no separator, no hash for the path, no version for the
// bundle, and a bundle whose list of hashes can't be loaded.
test.each([['word'], ['test_vip://4'], ['test_none://3'], ['test_rule://word']])(
  'returns null for an asset whose address is invalid or unknown: %s',
  async (address) => {
    expect(await helper.load_res(address, '.txt')).toBeNull();
    expect(await helper.load_url(address, '.txt')).toBe('');
  },
);

test('the version map of the resource server is fetched again after ten minutes; if that fails, the result is null, and the old one stays stored', async () => {
  const first = await helper.getConfig();
  await (clock as VirtualClock).pass(9 * 60_000);
  expect(await helper.getConfig()).toBe(first);
  // The map was read at minute 5 and lasts until minute 15. Minute 14 still reuses the same
  // object; minute 16 doesn't. The number stays 4, so only the 'no-cache' request keeps the
  // browser's old copy from being returned.
  await (clock as VirtualClock).pass(2 * 60_000);
  responses['res/ver4.json'] = '{"test_vip":13}';
  expect(await helper.getConfig()).toEqual({ test_vip: 13 });
  await (clock as VirtualClock).pass(11 * 60_000);
  responses['res/ver4.json'] = undefined;
  expect(await helper.getConfig()).toBeNull();
  expect(helper.cfg_main).toEqual({ test_vip: 13 });
});

test.each([
  [
    'a developer can choose the version map of the remote files',
    () => (GClipboard._table.STATICVER = '7'),
    'res/ver7.json',
  ],
  [
    'without a version file, the newest version map of the remote files is used',
    () => (responses['check?t=5'] = undefined),
    'res/ver.json?t=5',
  ],
  [
    'the number of the version map can be 0',
    () => (responses['check?t=5'] = '{"ver":"28","beta":"","cfg_0":0}'),
    'res/ver0.json',
  ],
])('%s', async (_, prepare, url) => {
  prepare();
  await helper.getConfig();
  // The server has none of these files, so `getConfig` gives null; only the address requested last
  // matters.
  expect(requested.at(-1)).toBe(url);
});

test('if two version files that are read at the same time differ, the newer one is announced', async () => {
  const onNewVersion = vi.fn();
  eventMananger.AddListener(EventName.on_new_version, onNewVersion);

  const first = helper.getConfigVer();
  // This answer is delayed so that the first call stores its file before this one arrives. The
  // second call then finds version 28 and number 4 stored, and compares them with 29 and 5.
  vi.mocked(files.text).mockReturnValueOnce(flushPromises().then(() => '{"ver":"29","beta":"","cfg_0":"5"}'));
  await Promise.all([first, helper.getConfigVer()]);
  // Answered from the stored file, so nothing is compared and the event isn't sent a second time.
  await helper.getConfigVer();
  eventMananger.RemoveListener(EventName.on_new_version, onNewVersion);
  expect(onNewVersion.mock.calls).toEqual([[{ new_version: true, new_config: true }]]);
});
