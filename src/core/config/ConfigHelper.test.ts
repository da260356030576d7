/*
 * Checks the path of a configuration table from the text of its file through `parse_json` into
 * `D`, and the lookups that then read `D`. A stub in `hub` stands for the server, and `log.write`
 * collects the messages, so that a test can tell an accepted file from a rejected one. `D` isn't
 * reset between tests, so each test assigns the tables it needs.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { ConfigHelper } from './ConfigHelper.ts';
import { D, rowsOf } from './D.ts';

const helper = new ConfigHelper();
const logged: unknown[][] = [];

beforeEach(() => {
  logged.length = 0;
  log.write = (_level, parts) => logged.push(parts);
});
afterEach(() => void vi.restoreAllMocks());

describe('parsing a table file', () => {
  // `JSON.stringify` leaves out undefined values, so the override `id: undefined` produces a file
  // without an id column.
  const file = (overrides: object) =>
    JSON.stringify({
      id: 'roomid',
      key: ['roomid', 'name'],
      value: [
        [2, 'b'],
        [1, 'a'],
      ],
      ...overrides,
    });
  // The first row has the higher id, which shows that position decides here, not the id.
  const first = { roomid: 2, name: 'b' };

  it.each([
    ['returns rows by id', file({}), { 1: { roomid: 1, name: 'a' }, 2: first }],
    [
      'keeps the later of two rows with the same id',
      file({
        value: [
          [1, 'a'],
          [1, 'b'],
        ],
      }),
      { 1: { roomid: 1, name: 'b' } },
    ],
    ['returns the first row if there is no id column', file({ id: undefined }), first],
    ['returns the first row if the id column is unknown', file({ id: 'room' }), first],
    ['returns an empty table if there are no rows', file({ value: [], id: '' }), {}],
    ['returns a plain list unchanged', '[3,{"a":1}]', [3, { a: 1 }]],
    ['returns a plain record unchanged', '{"key":"a","value":2}', { key: 'a', value: 2 }],
    ['returns an empty table for null', 'null', {}],
    [
      'ignores columns that are named like inherited properties',
      file({ key: ['roomid', '__proto__'], value: [[1, { a: 1 }]] }),
      { 1: { roomid: 1 } },
    ],
    ['ignores ids that are named like inherited properties', file({ value: [['constructor', 'a']] }), {}],
  ])('%s', (_name, text, table) => {
    expect(helper.parse_json(text)).toEqual(table);
    expect(logged).toEqual([]);
  });

  // `toEqual` doesn't compare prototypes, so the cases above would also pass with ordinary
  // objects, where `constructor` is found.
  it('the parsed table contains no inherited properties', () => {
    expect(helper.parse_json(file({})).constructor).toBeUndefined();
    expect(helper.parse_json('{}').toString).toBeUndefined();
  });

  // The first text fails in the JSON parser. The second is valid JSON, but reading a cell of its
  // null row throws. One `try` covers both steps, so both end in the same log entry.
  it.each(['<html>', '{"key":["a"],"value":[null]}'])('returns an empty table for the invalid text %s', (text) => {
    expect(helper.parse_json(text)).toEqual({});
    expect(logged).toEqual([['parse config error! :', expect.any(Error), text]]);
  });
});

describe('loading', () => {
  it('loads all tables in parallel and counts missing files, except for a table that servers may leave out', async () => {
    expect(Object.keys(D)).toHaveLength(165);

    const requestedUrls: string[] = [];
    // Three of the 94 files exist, so 91 are missing. One of these belongs to a table that may be
    // left out, which gives the 90 failures below. 'no table' can't be parsed but counts as
    // loaded, because its download succeeded.
    const files: Record<string, string> = {
      'ab_config://roomRule_401': '{"id":"id","key":["id","mincoins"],"value":[[9,50],[8,20]]}',
      'ab_config://vipGrowTAvo': '{"1":{"vipValue":10}}',
      'ab_config://videoConfig_401': 'no table',
    };

    Object.assign(hub, {
      remoteAssetsHelper: {
        load_res: async (address: string) => {
          requestedUrls.push(address);
          return files[address] ?? null;
        },
        // An empty address means that the server doesn't have the file; otherwise a missing
        // optional table would count as a failed download.
        load_url: async () => '',
      },
    });

    const steps: number[] = [];
    const done = vi.fn();
    const loading = helper.load_bundle_config(401, (finished, total) => steps.push(finished / total), done);

    expect(await loading).toBe(true);
    expect(new Set(requestedUrls).size).toBe(94 + 1);

    expect([steps.length, steps.at(-1)]).toEqual([94, 1]);
    expect(done.mock.calls).toEqual([[90]]);
    expect(rowsOf(D.roomRule).map((row) => row.mincoins)).toEqual([20, 50]);
    expect([D.vipGrow[1]?.vipValue, D.vipGrowTAvo, D.adConfig, D.gameList]).toEqual([10, {}, {}, undefined]);

    // If the server has one file with all tables, only the tables that are missing in it are fetched separately.
    files['ab_config://all_401'] = '{"roomRule_401":{"id":"id","key":["id","mincoins"],"value":[[9,70]]}}';
    requestedUrls.length = 0;
    await helper.load_bundle_config(401, () => {}, done);
    // The 94 requests are the common file and 93 separate ones, without `roomRule`. Its new rows
    // replace the old table instead of being merged into it.
    expect([rowsOf(D.roomRule).map((row) => row.mincoins), requestedUrls.length]).toEqual([[70], 94]);
  });
});

describe('choosing the advertisement or the shared picture for a scene', () => {
  it('finds the advertisement by package and scene', () => {
    // The row's id is 1000 * 201 + 15, from the package id and the scene.
    D.adConfig = { 201015: { scene_type: 15, ad_id: 'x', ad_scene: '1' } };
    expect(helper.getAdConfig(15)?.ad_id).toBe('x');
    expect(helper.getAdConfig(16)).toBeNull();
    expect(logged).toEqual([['ad config is null, id:', 201016]]);
  });

  // The index is the random digit modulo the 3 pictures: 0.25 gives 2 and thus picture 3, and 0.95
  // gives 9 % 3 = 0. For 0.45 the index is 1, but picture 2 has no row.
  it.each([
    [0.05, 'a'],
    [0.25, 'c'],
    [0.95, 'a'],
    [0.45, null],
  ])('picks one of the scene’s pictures for sharing by the random number %d', (chance, url) => {
    vi.spyOn(Math, 'random').mockReturnValue(chance);
    D.wxImgScene = { 201003: { ids: [1, 2, 3] } };
    D.wxImg = { 1: { img_url: 'a', img_id: '1' }, 3: { img_url: 'c', img_id: '3' } };
    expect(helper.getWxImgConfig(3)?.img_url ?? null).toBe(url);
  });

  it('returns null for a scene without pictures', () => {
    // With no ids, the remainder is NaN and picture 0 is looked up, which doesn't exist. Scene 5
    // has no row at all.
    D.wxImgScene = { 201004: { ids: [] } };
    expect([4, 5].map((scene) => helper.getWxImgConfig(scene))).toEqual([null, null]);
  });
});
