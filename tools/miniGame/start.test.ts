/*
 * Runs the loader in a new context and plays the platform's part: each call of `loadSubpackage` is
 * recorded in `downloads`, and the tests decide when it progresses, succeeds or fails. A fake
 * `game.js` part hands out the loader's own `load` and `loadPackage`. Parts have to be added to
 * `parts` by hand, as a package's script would do, before the loader runs them.
 */
import { readFileSync } from 'node:fs';
import { runInNewContext } from 'node:vm';
import { beforeEach, expect, test, vi } from 'vitest';

interface Download {
  name: string;
  success(): void;
  fail(error: unknown): void;
  progress(event: { progress: number }): void;
}
type Part = (load: (file: string, packageName: string) => any, module: unknown, exports: any, loadPackage: any) => void;

const SCRIPT = readFileSync('tools/miniGame/start.js', 'utf8');
let downloads: Download[];
let parts: Record<string, Part>;
let loadPackage: (name: string, onProgress?: (share: number) => void) => Promise<void>;
let load: Parameters<Part>[0];

/** Runs the first lines of the game, with a client that only stores the functions it gets. */
beforeEach(async () => {
  vi.useFakeTimers();
  downloads = [];
  const wx = {
    loadSubpackage: (options: Download) => {
      downloads.push(options);
      return { onProgressUpdate: (listener: Download['progress']) => Object.assign(options, { progress: listener }) };
    },
  };
  const game: any = { firstPicture: Promise.resolve() };
  // The script gets the timers as they are now, so `useFakeTimers` has to come first.
  runInNewContext(SCRIPT, { wx, GameGlobal: game, setInterval, clearInterval });
  parts = game.parts;
  // The script creates `parts`, and `start` runs this part, so it is added between the two.
  parts['game.js'] = (...tools) => {
    [load, , , loadPackage] = tools;
  };
  await game.start();
});

test('code of the tables loads after that of the hall, and runs only once', async () => {
  const run = vi.fn();
  const table = load('table.js', 'tables');
  expect(downloads.map(({ name }) => name)).toEqual(['hall']);

  parts['hall.js'] = (_load, _module, exports) => Object.assign(exports, { name: 'hall' });
  downloads[0]!.success();
  // The second download is requested only after the promise of the first has resolved, which takes
  // a moment even after `success`.
  await vi.waitFor(() => expect(downloads.map(({ name }) => name)).toEqual(['hall', 'tables']));

  parts['table.js'] = (load, _module, exports) => {
    run();
    // The part is already there, so `load` returns its exports directly instead of a promise.
    exports.below = load('hall.js', 'hall').name;
  };
  downloads[1]!.success();
  expect((await table).below).toBe('hall');
  expect(load('table.js', 'tables')).toBe(await table);
  expect(run).toHaveBeenCalledOnce();
});

test('everybody who waits for a package sees its progress', async () => {
  const progress: number[] = [];
  const first = loadPackage('hall');
  const second = loadPackage('hall', (share) => progress.push(share));
  downloads[0]!.progress({ progress: 40 });
  downloads[0]!.success();
  await Promise.all([first, second]);
  // The second call joins the running download. Its listener gets 40 percent as 0.4, and the final
  // 1 from `success`.
  expect([downloads.length, progress]).toEqual([1, [0.4, 1]]);
});

test.each([
  ['fails', () => downloads[0]!.fail(new Error('no network'))],
  ['makes no progress for a while', () => vi.advanceTimersByTime(20_000)],
])('a download that %s is started again by the next call', async (_case, interrupt) => {
  const progress: number[] = [];
  const failed = expect(loadPackage('hall', (share) => progress.push(share))).rejects.toThrow();
  // Twice 15 seconds exceed the limit of 20, but the progress between them restarts the count, so
  // the download is still alive when `interrupt` is called.
  vi.advanceTimersByTime(15_000);
  downloads[0]!.progress({ progress: 10 });
  vi.advanceTimersByTime(15_000);
  interrupt();
  await failed;
  // A failed download has no listeners left, so this late report must not add 0.2.
  downloads[0]!.progress({ progress: 20 });
  expect(progress).toEqual([0.1]);

  const repeated = loadPackage('hall');
  expect(downloads).toHaveLength(2);
  downloads[1]!.success();
  await repeated;
});
