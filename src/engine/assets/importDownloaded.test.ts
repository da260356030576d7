/*
 * Checks when scripts are requested if some are needed now and others are only downloaded ahead,
 * and how failed or stopped downloads are repeated. The stubbed `fetch` records each URL and
 * leaves its request open until the test calls `answer[url]`. The module's map of downloads
 * outlives a test, so each test needs script names of its own.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { flushPromises } from '../clock.ts';
import { downloadAhead, importDownloaded } from './importDownloaded.ts';

let requested: string[];
/** Ends the download of a script with this status. */
let answer: Record<string, (status?: number) => void>;

beforeEach(() => {
  requested = [];
  answer = {};
  vi.stubGlobal('fetch', (url: string, options?: RequestInit) => {
    requested.push(url);
    return new Promise((done, fail) => {
      answer[url] = (status = 200) => done(new Response(null, { status }));
      options?.signal?.addEventListener('abort', fail);
    });
  });
});
afterEach(() => {
  vi.unstubAllGlobals();
});

test('scripts that are downloaded ahead wait for others that are needed now, and load at once and only once when they are needed themselves', async () => {
  const run = vi.fn(async () => 'table');
  const openTable = () => importDownloaded(run, ['3d.js', 'table.js', 'tiles.js']);

  const window = importDownloaded(async () => {}, ['shop.js']);
  const download = downloadAhead(openTable);
  await flushPromises();
  expect(requested).toEqual(['/shop.js']);

  answer['/shop.js']!();
  await window;
  await flushPromises();
  expect(requested).toEqual(['/shop.js', '/3d.js']);

  // The download ahead has only reached 3d.js, whose request is shared. The other two are
  // requested at once, without waiting for it.
  const table = openTable();
  expect(requested).toEqual(['/shop.js', '/3d.js', '/table.js', '/tiles.js']);
  expect(run).not.toHaveBeenCalled();
  // Answering /shop.js again has no effect, because its promise is already settled.
  for (const url of requested) answer[url]!();
  expect(await table).toBe('table');
  await download;
  expect(requested).toHaveLength(4);
});

test('a script that could not be downloaded ahead is requested again when it is needed', async () => {
  const openRules = () => importDownloaded(async () => 'rules', ['rules.js']);
  const download = downloadAhead(openRules);
  await flushPromises();
  answer['/rules.js']!(404);
  await expect(download).rejects.toThrow('404');

  const rules = openRules();
  answer['/rules.js']!();
  expect(await rules).toBe('rules');
  expect(requested).toEqual(['/rules.js', '/rules.js']);
});

test('a table that waits for a script requests it again when its download ahead is stopped', async () => {
  const openTable = () => importDownloaded(async () => 'table', ['chess.js']);
  const abort = new AbortController();
  const download = downloadAhead(openTable, abort.signal);
  await flushPromises();
  const table = openTable();
  abort.abort();
  await expect(download).rejects.toThrow();
  // The abort also rejects the request that the table shares. Its entry leaves the map first, so
  // the table's second attempt calls `fetch` again, this time without the signal.
  await flushPromises();
  expect(requested).toEqual(['/chess.js', '/chess.js']);

  answer['/chess.js']!();
  expect(await table).toBe('table');
});
