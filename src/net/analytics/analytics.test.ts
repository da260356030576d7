/*
 * Runs the analytics classes end to end: events enter through the event manager or direct calls,
 * pass through `ThinkingHelper`, its reporter and the outbox, and come out at a mocked request
 * that collects the batches. A virtual clock and a memory store are set up before each test, so
 * send delays pass without real waiting, and a restart is played by waking a new helper over the
 * same store. Nothing is reported before `init`, and clicks find their table rows only after
 * `on_load_bundle_ok`.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AppConfig } from '../../core/config/AppConfig.ts';
import { D } from '../../core/config/D.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName, EventUIBase } from '../../core/events/EventName.ts';
import { setSession } from '../../demo/setSession.ts';
import { app } from '../../engine/app.ts';
import { type Stop, setClock, VirtualClock } from '../../engine/clock.ts';
import { env } from '../../engine/env.ts';
import { MemoryStore, setStorage, storage } from '../../engine/storage.ts';
import { hub } from '../../hub.ts';
import { http } from '../http/http.ts';
import { ExceptionReport } from './ExceptionReport.ts';
import { ThinkingHelper } from './ThinkingHelper.ts';

const { on_custom_shushu, on_useronce_shushu, on_uibase_event, on_load_bundle_ok } = EventName;
const { on_ui_open, on_ui_click } = EventUIBase;
const plainEnv = { ...env };
let time: VirtualClock;
/**
 * One inner array for each request that the pretended server accepted.
 */
let batches: any[][];
let online: boolean;
let thinking: ThinkingHelper;
let stop: Stop;

beforeEach(() => {
  time = setClock(new VirtualClock());
  setStorage(new MemoryStore());
  Object.assign(AppConfig, { HTTPDOT: 'https://dot.cn', DOTAPPID: 'app', deviceName: 'phone' });
  // Clicks are looked up as kind, window and button joined by underscores, so only `buy` in
  // `UiShop` finds this row.
  D.shushu = { 1: { id: 1, clientevent: 'on_ui_click_UiShop_buy', eventname: 'c_buy', data: { page: 2 } } };
  [batches, online] = [[], true];
  vi.spyOn(http, 'request').mockImplementation(async (_method, url, options) => {
    const { app_id, events } = JSON.parse(options!.params as string);
    expect([url, app_id]).toEqual(['https://dot.cn', 'app']);
    if (online) batches.push(events);
    // Status 0 makes the outbox keep its reports and retry after 30 seconds; 204 lets it drop
    // them.
    return { ok: online ? 1 : 0, status: online ? 204 : 0, statusText: '' };
  });
  start();
});
afterEach(() => {
  stop();
  Object.assign(env, plainEnv);
  vi.restoreAllMocks();
});

function start(): void {
  thinking = new ThinkingHelper();
  stop = thinking.wake();
}

/** Names and properties of the reports that the server received, except those sent at every start. */
async function reports(): Promise<any[]> {
  // Long enough for batches 3, 6 and 9 seconds after the first report. `splice` then empties the
  // list, so a later call returns only newer reports.
  await time.pass(10_000);
  const events = batches.splice(0).flat();
  return events.filter(({ name }) => !/^device_/.test(name)).map(({ name, properties }) => [name, properties]);
}

test('reports contain the account’s ID after the login, and the device’s ID stays the same after a restart', async () => {
  // Dropped rather than queued, as there is no reporter yet. The batch expected below would
  // otherwise hold a fourth report.
  eventMananger.sendEvent(on_custom_shushu, 'too early', {});
  expect(thinking.getShushuDistinctId()).toBe('');
  thinking.init();
  setSession({ myUid: 500001 });
  thinking.login();
  eventMananger.sendEvent(on_useronce_shushu, { channel: '7' });
  await time.pass(3000);

  const id = thinking.getShushuDistinctId();
  // The account is copied into a report when it is added, so the two device reports keep an empty
  // one although the batch leaves after the login.
  expect(batches).toMatchObject([
    [
      { type: 'track', name: 'device_launch', properties: { apk_id: 201, deviceName: 'phone' }, account_id: '' },
      { type: 'track_first', name: 'device_first', first_check_id: id, properties: { device_id: id } },
      { type: 'user_set_once', properties: { channel: '7' }, distinct_id: id, account_id: '500001' },
    ],
  ]);

  stop();
  start();
  thinking.init();
  expect(thinking.getShushuDistinctId()).toBe(id);
});

/**
 * The click's context gives only `act_id`; the other fields are filled with defaults.
 */
const activity = { act_id: 5, act_type: 0, act_scene_id: 0, '#ops_receipt_properties': {} };

test.each([
  ['reports analytics events sent by any part of the client', on_custom_shushu, ['c_x', { a: 1 }], ['c_x', { a: 1 }]],
  [
    'reports a click that the configuration table lists',
    on_uibase_event,
    [on_ui_click, 'UiShop', 'buy'],
    ['c_buy', { id: 1, data: { page: 2 } }],
  ],
  [
    'reports the activity to which a click belongs',
    on_uibase_event,
    [on_ui_click, 'UiShop', 'buy', { act_id: 5 }],
    ['c_buy', activity],
  ],
  [
    'doesn’t report a click that the configuration table doesn’t list',
    on_uibase_event,
    [on_ui_click, 'UiShop', 'sell'],
    undefined,
  ],
  [
    'doesn’t report that a window has opened if the configuration table only lists its clicks',
    on_uibase_event,
    [on_ui_open, 'UiShop'],
    undefined,
  ],
])('%s', async (_, event, args, expected) => {
  thinking.init();
  eventMananger.sendEvent(on_load_bundle_ok);
  eventMananger.sendEvent(event, ...(args as [string]));
  const [report] = await reports();
  if (expected) expect(report).toMatchObject(expected);
  else expect(report).toBeUndefined();
});

test('reports that couldn’t be sent are sent later in batches, even after a restart', async () => {
  online = false;
  thinking.init();
  // With the two device reports these make 60: one full batch of 50, and 10 more.
  for (let i = 0; i < 58; i++) eventMananger.sendEvent(on_custom_shushu, 'c_x', { i });
  await time.pass(3000);
  expect(storage.keys()).toContain('UNSENT_REPORTS');
  online = true;
  // The first attempt failed at 3 seconds, so the retry is due at 33. This stops at 32.
  await time.pass(29_000);
  expect(batches).toEqual([]);
  // Up to 36 seconds: 50 reports go at 33, the other 10 three seconds later.
  await time.pass(4000);
  expect(batches.map((batch) => batch.length)).toEqual([50, 10]);
  expect(storage.keys()).not.toContain('UNSENT_REPORTS');

  online = false;
  eventMananger.sendEvent(on_custom_shushu, 'c_last');
  await time.pass(3000);
  // A retry is already scheduled after the failure, so hiding the game only stores both reports.
  eventMananger.sendEvent(on_custom_shushu, 'c_left');
  app.hidden.emit();
  stop();
  batches = [];
  online = true;
  // The old outbox's retry hangs on the old clock, which no longer advances, so only the new
  // outbox can send.
  time = setClock(new VirtualClock());
  start();
  thinking.init();
  expect((await reports()).map(([name]) => name)).toEqual(['c_last', 'c_left']);
});

test('the last reports are sent at once when the player leaves, even if the page is closed, and not sent again', async () => {
  thinking.init();
  app.hidden.emit();
  // No time has passed: `flush` cancels the scheduled batch and makes the request within the same
  // call.
  expect(batches.flat().map(({ name }) => name)).toEqual(['device_launch', 'device_first']);
  expect(vi.mocked(http.request).mock.lastCall![2]).toMatchObject({ keepalive: true });
  expect(storage.keys()).not.toContain('UNSENT_REPORTS');
  await time.pass(60_000);
  expect(batches.length).toBe(1);
});

test('on the mini-game platform the device’s speed is reported', async () => {
  // Set before `init`, which reads `scanchannel` from the launch options only on this platform.
  // Reports then also leave through the platform's own `request`.
  env.miniGame = true;

  const request = vi.fn((options) => {
    batches.push(JSON.parse(options.data).events);
    options.success({ statusCode: 200 });
  });
  vi.stubGlobal('wx', { request });

  const getSystemInfo = (options: any) => options.success({ benchmarkLevel: 30 });
  hub.miniGame = { getSystemInfo, getLaunchOptionsSync: () => ({ query: { scanchannel: '9' } }) } as any;
  thinking.init();
  eventMananger.sendEvent(on_load_bundle_ok);
  expect(await reports()).toMatchObject([['minigame_launch', { benchmarkLevel: 30, scanchannel: '9' }]]);
  vi.unstubAllGlobals();
});

test('a failing address is reported only once', async () => {
  const report = new ExceptionReport();
  thinking.init();
  for (const url of ['a', 'a', 'b']) report.TRACKBACK('ERROR_HTTP', { url, status: 0, statusText: '', body: '' });

  const login = { channel: 'x', reason: 'y', params: '' };
  for (let i = 0; i < 2; i++) report.TRACKBACK('ERROR_LOGIN', login);

  // Login errors have no `url`, so their event name stands in. Both remain, because only
  // `ERROR_HTTP` is checked for repeats.
  const errors = (await reports()).map(([name, { errorMsg }]) => errorMsg.url ?? name);
  expect(errors).toEqual(['a', 'b', 'ERROR_LOGIN', 'ERROR_LOGIN']);
});
