/*
 * Checks how stored update folders are used, discarded and abandoned at the start, with an
 * in-memory store and a fake shell in place of the device. Each table row fills the storage, runs
 * `applySearchPaths` once, and compares the folders passed to the shell and the three stored
 * values. The remaining tests cover logging, running outside the native shell, and
 * `abandonUpdates`. Storage, `env` and `log` are shared by the tests, so they are set anew before
 * each one.
 */
import { beforeEach, expect, it } from 'vitest';
import { env } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';
import { MemoryStore, setStorage, storage } from '../../engine/storage.ts';
import { abandonUpdates, applySearchPaths } from './searchPaths.ts';

const STORED_PATHS = '["/updates/hall","/package"]';
/**
 * Stays undefined unless `setSearchPaths` is called, which is how a row expects the package's own
 * files to be used.
 */
let folders: string[] | undefined;
/**
 * `null` stands for a package without a description: `exists` is then false for any path, and
 * `applyStoredPaths` returns before it would call `readText`.
 */
const shell = (description: string | null) => ({
  writablePath: '/updates/',
  writeText: () => {},
  exists: () => description !== null,
  readText: () => description!,
  setSearchPaths: (list: string[]) => {
    folders = list;
  },
});

beforeEach(() => {
  setStorage(new MemoryStore());
  // The test for running outside the native shell sets this to false, and the change would
  // otherwise last into the next test.
  env.native = true;
  folders = undefined;
  log.write = () => {};
});

/**
 * Values of `BUILD_TIME`, `SEARCH_PATH` and `MODULE_VERSION`, in this order, after
 * `discardUpdates`. Rows that expect `{"hall":3}` instead prove that no reset took place, even
 * when an error ended the function early.
 */
const AFTER_RESET = ['1700', null, '{}'];
it.each([
  // description, stored build time, stored paths → paths in use, what is stored afterwards
  ['the first start uses the files of the installed package', '{"time":1700}', null, null, undefined, AFTER_RESET],
  [
    'a newly installed package discards the stored list of update folders, which belongs to the old package',
    '{"time":1700}',
    '1600',
    STORED_PATHS,
    undefined,
    AFTER_RESET,
  ],
  [
    'a package that was started before uses the stored list of update folders',
    '{"time":1700,"debug":true}',
    '1700 beta',
    STORED_PATHS,
    JSON.parse(STORED_PATHS),
    ['1700 beta', STORED_PATHS, '{"hall":3}'],
  ],
  [
    'a package without updates uses its own files',
    '{"time":1700}',
    '1700',
    '[]',
    undefined,
    ['1700', '[]', '{"hall":3}'],
  ],
  [
    'if the stored list of update folders isn’t valid JSON, the files of the installed package are used',
    '{"time":1700}',
    '1700',
    '["/upd',
    undefined,
    ['1700', '["/upd', '{"hall":3}'],
  ],
  [
    'if the stored list of update folders contains anything but text, the files of the installed package are used',
    '{"time":1700}',
    '1700',
    '[1]',
    undefined,
    ['1700', '[1]', '{"hall":3}'],
  ],
  [
    'if the description of the installed package isn’t valid JSON, the files of that package are used',
    '{"time":',
    '1600',
    STORED_PATHS,
    undefined,
    ['1600', STORED_PATHS, '{"hall":3}'],
  ],
  [
    'if the installed package has no description, its own files are used',
    null,
    '1600',
    STORED_PATHS,
    undefined,
    ['1600', STORED_PATHS, '{"hall":3}'],
  ],
])('%s', (_name, description, buildTime, paths, used, stored) => {
  storage.set('MODULE_VERSION', '{"hall":3}');
  // A null leaves the key unset. `parseInt` then gives NaN, which differs from 1700, so the
  // package counts as new; "1700 beta" gives 1700 and counts as known.
  if (buildTime) storage.set('BUILD_TIME', buildTime);
  if (paths) storage.set('SEARCH_PATH', paths);
  applySearchPaths(shell(description));
  expect(folders).toEqual(used);
  expect(['BUILD_TIME', 'SEARCH_PATH', 'MODULE_VERSION'].map((key) => storage.get(key))).toEqual(stored);
});

it('a package with `debug` in its description logs at the default log level whether updates are used', () => {
  const lines: unknown[] = [];
  log.write = (_level, parts) => lines.push(parts[0]);
  applySearchPaths(shell('{"time":1700}'));
  expect(lines).toEqual([]);
  // The call before has stored the build time 1700, so this one takes the path for a known package
  // and ends with the line about the hot update.
  applySearchPaths(shell('{"time":1700,"debug":true}'));
  expect(lines.at(-1)).toBe('[application] hot update');
});

it('outside the native shell, stored update folders are neither used nor changed', () => {
  env.native = false;
  storage.set('SEARCH_PATH', STORED_PATHS);
  applySearchPaths(shell('{"time":1700}'));
  // With `env.native` true, the missing build time would cause a reset, which removes this key and
  // adds `BUILD_TIME` and `MODULE_VERSION`.
  expect(storage.keys()).toEqual(['SEARCH_PATH']);
});

it('only updates are abandoned, so a script that can’t be loaded doesn’t restart the app again and again', () => {
  storage.set('SEARCH_PATH', STORED_PATHS);
  expect(abandonUpdates(shell(null))).toBe(true);
  // Only "/updates/hall" begins with the shell's `writablePath`. With "/package" alone left, the
  // second call finds nothing to abandon and returns false.
  expect(storage.get('SEARCH_PATH')).toBe('["/package"]');
  expect(abandonUpdates(shell(null))).toBe(false);
});
