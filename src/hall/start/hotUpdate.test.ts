/*
 * Runs the update check of the hall from start to end against a simulated shell, disk and server,
 * and compares the calls that reach the update screen. A test sets the state of the server or the
 * disk, calls `start` once for each launch of the client, and then looks at storage. Disk and
 * storage survive between the launches of one test, which is how it can show what a later launch
 * makes of an earlier one. They are replaced before the next test.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { AppConfig } from '../../core/config/AppConfig.ts';
import { abandonUpdates, applySearchPaths } from '../../core/config/searchPaths.ts';
import { env } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';
import { MemoryStore, setStorage, storage } from '../../engine/storage.ts';
import { hub } from '../../hub.ts';
import { ControlData } from './ControlData.ts';
import { type AssetsManager, isFileName, type Manifest, type ShellUpdates } from './shellUpdates.ts';
import { UpdaterHelper } from './UpdaterHelper.ts';

/** Files and search paths on the test device, and the package that the server offers. */
let disk: Map<string, string>;
let paths: string[];
/**
 * `failingPasses` is the number of download passes that still have to fail; each pass counts it
 * down.
 */
let server: { version: string; files: string[]; failingPasses: number };

/** Simulates the native shell's own update component. */
function manager(
  folder: string,
  newer: (local: string, remote: string) => boolean,
  accept: (name: string) => boolean,
): AssetsManager {
  let local: Manifest;
  let onEvent: Parameters<AssetsManager['check']>[0] = () => {};
  const download = () => {
    // The comparison uses the value from before the decrement: with 3, passes one to three fail
    // and the fourth sees 0 and succeeds.
    const isFailing = server.failingPasses-- > 0;
    const isStored = (name: string) => !isFailing && accept(name);
    // A file's content is just the server's version. In a failing pass nothing is stored.
    for (const name of server.files.filter(isStored)) disk.set(`${folder}/${name}`, server.version);
    onEvent({ kind: 'progress', percent: 0.5, downloadedFiles: 1, downloadedBytes: 10 });

    // A name that `accept` refuses lands here in each pass, so retries can't help it.
    const failed = server.files.filter((name) => !isStored(name));
    for (const file of failed) onEvent({ kind: 'fileFailed', file, message: '' });
    if (failed.length) {
      // The updater calls `retry` from inside this event, so the next pass runs nested in this
      // call. Without the return, the failed pass would go on to write a manifest and report
      // success too.
      onEvent({ kind: 'passFailed' });
      return;
    }

    const assets = Object.fromEntries(server.files.map((name) => [name, {}]));
    // Written only after the files, so its presence means that a download was completed. The
    // updater relies on this to tell whether there are downloads.
    disk.set(`${folder}/project.manifest`, JSON.stringify({ version: server.version, assets }));
    onEvent({ kind: 'finished' });
  };

  return {
    loadLocal: (manifest) => {
      // Without a downloaded manifest, the version is undefined and becomes NaN. The comparison is
      // then false, and the manifest that was passed in is used.
      const downloaded: Partial<Manifest> = JSON.parse(disk.get(`${folder}/project.manifest`) ?? '{}');
      const isDownloadNewer = Number(downloaded.version) >= Number(manifest.version);
      local = isDownloadNewer ? (downloaded as Manifest) : manifest;
    },
    check: (listener) => {
      // The download folder comes first as soon as a check runs, even if there is nothing to
      // download.
      paths = [folder, 'app'];
      if (newer(local.version, server.version)) listener({ kind: 'newVersion', totalFiles: 2, totalBytes: 20 });
      else listener({ kind: 'upToDate' });
    },
    update: (listener) => {
      // The download runs to its end before `update` returns, so its events arrive in a fixed
      // order.
      onEvent = listener;
      download();
    },
    retry: download,
    release: () => {
      onEvent = () => {};
    },
  };
}

const shell: ShellUpdates = {
  writablePath: 'own/',
  exists: (path) => disk.has(path),
  readText: (path) => disk.get(path) ?? '',
  writeText: (path, text) => disk.set(path, text),
  searchPaths: () => paths,
  // Records the folders under a key of their own, which lets tests tell paths applied at once from
  // paths only stored for the next start.
  setSearchPaths: (folders) => disk.set('applied', folders.join()),
  manager,
};

/** Simulates one start of the client. Returns the calls that its update screen received. */
async function start(settings?: number | Record<string, unknown>): Promise<unknown[]> {
  const calls: unknown[] = [];
  // An empty detail is still appended, which explains the space at the end of 'no config '.
  const addCall = (name: string) => (detail?: unknown) =>
    void calls.push(detail === undefined ? name : `${name} ${detail}`);
  const helper = new UpdaterHelper('hall', {
    onGetConfigFailed: addCall('no config'),
    onServerMaintain: addCall('maintenance'),
    onForceUpdate: () => addCall('force')(),
    onStartUpdate: () => addCall('start')(),
    updateProgress: ({ percent, totalBytes }) => addCall('progress')(`${percent} of ${totalBytes}`),
    onUpdateFailed: addCall('failed'),
    onUpdateSuccess: addCall('success'),
    onUpdateOver: addCall('restart:'),
  });
  // A number is short for a control file that only announces this version of the hall. Without
  // settings, no preset is passed.
  await helper.start(typeof settings === 'number' ? { hall: settings } : settings);

  return calls;
}

const versions = () => JSON.parse(storage.get('MODULE_VERSION')!);
const progress = 'progress 0.5 of 20';

beforeEach(() => {
  vi.restoreAllMocks();
  setStorage(new MemoryStore());
  log.write = () => {};
  disk = new Map([['src/hot-update/hall.json', JSON.stringify({ version: '30', assets: {}, searchPaths: [] })]]);
  paths = ['app'];
  // The two dots inside `a..b.png` are part of a valid name. If the name check refused them, the
  // ordinary downloads below would fail.
  server = { version: '40', files: ['main.js', 'res/a..b.png'], failingPasses: 0 };
  Object.assign(globalThis, { fsUtils: shell });
  Object.assign(env, { native: true, os: 'android' });
  AppConfig.CDN_PROJ = 'https://files.test';
  Object.assign(hub, {
    GControl: new ControlData(),
    GSdkHelper: { getNetType: async () => ({ networktype: '1' }) },
    httpHelper: { getJsonFile: async () => null },
  });
});

// The records combine several settings to show which one wins: exclusion before maintenance,
// maintenance before a new package, and a new package before a download.
test.each([
  [
    'a module that the operators exclude from updates starts as it is, even during maintenance',
    { hall: null, h5_ser_err: 2 },
    null,
    ['restart: false'],
  ],
  [
    'during maintenance, the player sees the maintenance page and no update starts',
    { h5_ser_err: 2, update: 99, hall: 40 },
    {},
    ['maintenance https://files.test/h5/zh-CN/settings/ser-error-2.html'],
  ],
  [
    'an outdated app package has to be replaced',
    { update: 99, hall: 40 },
    { url: 'https://files.test/app' },
    ['force'],
  ],
  [
    'an outdated app package starts after a warning if there is no description of the new one',
    { update: 99 },
    null,
    ['no config !', 'restart: false'],
  ],
  [
    'the oldest app package that is still accepted starts as it is',
    { update: AppConfig.versionCode },
    {},
    ['restart: false'],
  ],
])('%s', async (_, record, description, calls) => {
  hub.httpHelper.getJsonFile = async () => description;
  expect(await start(record)).toEqual(calls);
});

test.each([
  ['a missing network connection stops the update check', { networktype: '0' }, {}],
  ['a failed request stops the update check', { networktype: '1' }, null],
])('%s', async (_, network, reply) => {
  Object.assign(hub, {
    GSdkHelper: { getNetType: async () => network },
    httpHelper: { getJsonFile: async () => reply },
  });
  // The empty suffix means that the start has stopped, so no 'restart:' entry may follow.
  expect(await start()).toEqual(['no config ']);
});

test('a new version of the hall is downloaded only once, and from then on its files are used first', async () => {
  expect(await start(40)).toEqual(['start', progress, 'success', 'restart: true']);
  expect([versions(), storage.get('SEARCH_PATH'), disk.get('applied')]).toEqual([
    { hall: 40 },
    '["own/remote-hall","app"]',
    'own/remote-hall,app',
  ]);

  // The stored version 40 already equals the announced one, so the updater isn't asked to compare
  // files.
  expect(await start(40)).toEqual(['restart: false']);
  // The player has cleared part of the app's data.
  disk.delete('own/remote-hall/project.manifest');
  // Without the downloaded manifest, the stored version falls back to the package's 30, which is
  // below 40 and triggers the download again.
  expect(await start(40)).toContain('success');
  disk.delete('own/remote-hall/project.manifest');
  // This is the updater's own copy of the manifest. It has to be written again although a version
  // is stored, or reading it would fail.
  disk.delete('own/hall.manifest');
  expect(await start(40)).toContain('success');
});

// The first pass and three retries make four passes, so both cases report progress four times.
// Only the fourth pass decides between version 40 and staying at 30.
test.each([
  [3, 'restart: true', 40],
  [4, 'failed', 30],
])('after %i failed download attempts, the update ends with “%s”', async (failingPasses, end, version) => {
  server.failingPasses = failingPasses;
  const calls = await start(40);
  expect([calls.filter((call) => call === progress).length, calls.at(-1), versions().hall]).toEqual([4, end, version]);
});

test('if the server’s files are older than the version that it announces, the client restarts only once', async () => {
  server.version = '30';
  // 30 is below the announced 40, so a check runs, but it finds nothing newer. The restart is
  // remembered for 40, which is why the next start goes on without one.
  expect(await start(40)).toEqual(['restart: true']);
  expect([versions(), storage.get('SEARCH_PATH')]).toEqual([{ hall: 30 }, '["own/remote-hall","app"]']);
  // With nothing downloaded, the paths are stored for the next start but not applied to the
  // running client.
  expect(disk.has('applied')).toBe(false);
  expect(await start(40)).toEqual(['restart: false']);
  // The server now has the version that it announced.
  server.version = '40';
  expect(await start(40)).toContain('success');
});

test('after the installation of a new app package, newer files from before are used again without a download', async () => {
  expect(await start(40)).toContain('success');

  disk.set('src/hot-update/hall.json', JSON.stringify({ version: '35', assets: {}, searchPaths: [] }));
  disk.set('src/hot-update/app.json', JSON.stringify({ time: 2 }));
  applySearchPaths(shell);
  // The download's 40 beats the package's 35, so the check finds nothing newer. A restart is still
  // needed to switch to those files.
  expect(await start(40)).toEqual(['restart: true']);
  // Otherwise, the client would check for files at every start, and tell players in the hall to update.
  expect(versions()).toEqual({ hall: 40 });
});

test('a damaged version is downloaded once more, and after that only a newer one is', async () => {
  const fetchScript = vi.spyOn(globalThis, 'fetch').mockResolvedValue(new Response());
  expect(await start(40)).toContain('success');
  // An ordinary download leaves the web view's copies alone; only the one after an abandoned
  // update fetches scripts again.
  expect(fetchScript).not.toHaveBeenCalled();

  abandonUpdates(shell);
  // The player gets into the game with the package's version first.
  expect(await start(40)).toEqual(['restart: false']);
  expect(await start(40)).toContain('success');
  // The web view may still have a copy of the damaged file.
  expect(fetchScript.mock.calls).toEqual([['/main.js', { cache: 'reload' }]]);

  abandonUpdates(shell);
  // Version 40 has used up its one repetition, so neither this start nor the next downloads it.
  expect(await start(40)).toEqual(['restart: false']);
  expect(await start(40)).toEqual(['restart: false']);

  // The repetition is counted per version: 41 gets one of its own.
  server.version = '41';
  expect(await start(41)).toContain('success');
  abandonUpdates(shell);
  expect(await start(41)).toEqual(['restart: false']);
  expect(await start(41)).toContain('success');
});

test('no file of an update is written outside its folder', async () => {
  server.files = ['main.js', '../../main.js'];
  // `main.js` is accepted, but the other name is refused in all four passes, so the update as a
  // whole fails.
  expect((await start(40)).at(-1)).toBe('failed');
  expect(disk.has('own/remote-hall/../../main.js')).toBe(false);
  // Covers an empty name, absolute paths, drive letters, parent folders with either kind of slash,
  // and a null character.
  const unsafe = ['', '/etc/x', '\\x', 'C:\\x', 'c:x', '..', 'a/../../x', 'a\\..\\x', 'a/..', 'x\0.png'];
  expect(unsafe.filter(isFileName)).toEqual([]);
});
