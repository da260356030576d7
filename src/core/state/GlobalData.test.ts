/*
 * Checks the rules by which the shared session state answers questions about the player, the table
 * and the rooms. `globalData` is a single object that lives through all tests, so `setSession`
 * puts the fields a test depends on into a known state, and values set elsewhere can carry over.
 * Services are replaced by small fakes on `hub`, and configuration tables by literals on `D`.
 * Several tests run a sequence of steps in which each expectation builds on the calls before it.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { setSession } from '../../demo/setSession.ts';
import { clock } from '../../engine/clock.ts';
import { env } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';
import { registerClass } from '../../engine/registry.ts';
import { hub } from '../../hub.ts';
import { AppConfig } from '../config/AppConfig.ts';
import { D } from '../config/D.ts';
import { eventMananger } from '../events/EventMananger.ts';
import { EventName } from '../events/EventName.ts';
import { dovTools } from '../tools/DovTools.ts';
import { globalData } from './GlobalData.ts';

const logged: unknown[][] = [];

beforeEach(() => {
  // These values mean no tournament, no seat of the player's own and no table data; the cases
  // below override only what they need.
  setSession({ matchID: 0, mySite: -1, viewSite: 0, goldSiteID: 0, gameData: undefined });
  vi.spyOn(log, 'write').mockImplementation((_, parts) => logged.push(parts));
  logged.length = 0;
  // Vitest runs a function returned from `beforeEach` after the test, which here gives `log` its
  // real `write` back.
  return () => vi.restoreAllMocks();
});

test('server time follows the last time received, and ignores 0', () => {
  globalData.setServerTime(clock.now() + 5000);
  globalData.setServerTime(0);
  expect([globalData.getServerTime() - clock.now(), globalData.deltatime]).toEqual([5000, 5000]);
  globalData.setInBackground(true);
  expect(globalData.startInBackgroundTime).toBe(clock.now() + 5000);
  globalData.setInBackground(false);
  expect([globalData.isInBackground, globalData.startInBackgroundTime]).toEqual([false, 0]);
});

// `trusteeshipTime` can be passed without its object because it reads the module's state rather
// than `this`. `ownerSite` is a property, so it needs a function that reads it after `setSession`
// has run; otherwise its value would be taken while this table is being built.
test.each<[string, object, () => unknown, unknown]>([
  ['a player has 12 seconds to think in a coin room', {}, globalData.trusteeshipTime, 12],
  ['a player has 8 seconds to think in a tournament', { matchID: 3 }, globalData.trusteeshipTime, 8],
  [
    'a table can set its own time to think',
    { matchID: 3, gameData: { currThinkTime: 5 } },
    globalData.trusteeshipTime,
    5,
  ],
  ['a player sees the table from their own seat', { mySite: 2, viewSite: 1 }, () => globalData.ownerSite, 2],
  ['an onlooker sees the table from the seat that they watch', { viewSite: 1 }, () => globalData.ownerSite, 1],
  [
    'an onlooker who watches no particular seat sees the table from the first one',
    { viewSite: -1 },
    () => globalData.ownerSite,
    0,
  ],
])('%s', (_, fields, read, value) => {
  setSession(fields);
  expect(read()).toBe(value);
});

test('recognizes bots by their ids', () => {
  // Both ends of the range, 100,000 and 499,999, still belong to bots.
  expect([99_999, 100_000, 499_999, 500_000].map(globalData.getIsAIByUid)).toEqual([false, true, true, false]);
});

test('bots get names, and keep their old ones if the request fails', async () => {
  // Player 500001 is outside the bot range, so no name is requested. Bot 100002 gets null as its
  // reply and therefore keeps 'old'.
  const names: Record<number, object | null> = { 100001: { ret: 1, name: '小明' }, 100002: null };
  Object.assign(hub, { userManager: { getAiRandomInfo: async (uid: number) => names[uid] } });
  setSession({ deskPlayers: [500_001, 100_001, 100_002].map((uid, site) => ({ uid, site, score: 0, nick: 'old' })) });
  await globalData.setAIInfo();
  expect(globalData.deskPlayers.map((player) => player.nick)).toEqual(['old', '小明', 'old']);
});

test('creates the configuration of a game only once, as soon as the game has registered a class for it', () => {
  // A failed lookup isn't remembered, so the same call succeeds once the class is registered.
  // After `init_game`, the call without an argument falls back to the selected game and must
  // return the identical object.
  expect(globalData.getMjconfig(6001)).toBeUndefined();
  expect(logged).toEqual([['未获取到mjconfig_miniGame_Config_6001配置,返回默认sdk mjconfig']]);
  class Config {}
  registerClass('miniGame_Config_6001')(Config);

  const config = globalData.getMjconfig(6001);
  globalData.init_game(6001);
  expect(config).toBeInstanceOf(Config);
  expect(globalData.getMjconfig()).toBe(config);
});

test('configuration tables define the second currency and how its amounts are shown', () => {
  D.Client_Config = {};
  expect([globalData.secondGoldID, globalData.ratio, globalData.bgbjgGoldID]).toEqual([16, 1, 36]);
  // Entry 11 sets the ratio and entry 12 the id of the second currency. An amount of 5 of item 18
  // is thus shown as 5 × 10 = 50, while item 16, the default id, is no longer converted.
  D.Client_Config = { 11: { globalInt32: 10 }, 12: { globalInt32: 18 } };
  expect([dovTools.formatItemNum(18, 5), dovTools.formatItemNum(16, 5)]).toEqual(['50', '5']);
});

// Hour 0 is a real hour, so [0, 0] counts as a limit; -1, null or a missing hour doesn't.
test.each([
  [[8, 22], true],
  [[0, 0], true],
  [[-1, -1], false],
  [[8, null], false],
  [[8], false],
  [undefined, false],
])('a room with the opening hours %j is limited in time: %s', (hours, limited) => {
  expect(globalData.isTimeLlimitRoom(hours)).toBe(limited);
});

test.each([
  [
    'the divine-beast room is open if the server lists it as active',
    { ret: 1, data: { 7: { active: 1 }, 6: { active: 0 } } },
    true,
  ],
  [
    'the divine-beast room is closed if the server’s list doesn’t contain it',
    { ret: 1, data: { 6: { active: 1 } } },
    false,
  ],
  ['the divine-beast room is closed if the request for the list fails', null, false],
])('%s', async (_, reply, active) => {
  D.godBeastItem = { 1001: { lootItemId: 5 } };
  // Site 1001 leads to item 5, which is the key of rooms 6 and 7 but not of 8. The expected
  // results depend on room 7: in the second case room 6 is active, and the answer is still false.
  D.godBeastRoom = { 1: { roomid: 6, keyItemId: 5 }, 2: { roomid: 7, keyItemId: 5 }, 3: { roomid: 8, keyItemId: 4 } };
  Object.assign(hub, { shenshouService: { getShenshouRoomList: async () => reply } });

  const [table, next]: any[] = [{ start_currgod_active: null }, {}];
  // With `goldSiteID` at 0 the answer is false, and the table's own field must stay untouched.
  setSession({ gameData: table });
  expect(await globalData.get_shenshou_active()).toBe(false);
  expect(table.start_currgod_active).toBeNull();

  setSession({ goldSiteID: 1001 });

  // The table is replaced while the request is under way. The result belongs to the table that was
  // current at the call, so `next` must stay empty.
  const pending = globalData.get_shenshou_active();
  setSession({ gameData: next });
  expect(await pending).toBe(active);
  expect([table, next]).toEqual([{ start_currgod_active: active }, {}]);
});

test('announces a new promotion code, and requests it again once it has expired', () => {
  const listener = vi.fn();
  eventMananger.AddListener(EventName.ExchangeData_Update, listener);

  const helper = { initExchange: false, requestExchangeData: vi.fn() };
  Object.assign(hub, { guidehelper: helper });

  // Taking the recorded calls out of the mock makes each count cover only the latest update.
  const countRequests = () => {
    globalData.updateExchangeCode();
    return helper.requestExchangeData.mock.calls.splice(0).length;
  };

  // `expired` is in seconds, but server time is in milliseconds.
  const now = globalData.getServerTime() / 1000;
  const record = { exchange_code: 'A1', expired: now + 1 };

  expect(countRequests()).toBe(0);
  setSession({ exchangeCodeActived: true });
  expect(countRequests()).toBe(1);
  helper.initExchange = true;
  expect(countRequests()).toBe(0);
  globalData.currExchangeData = record;
  // A record without a code is ignored: the earlier one stays, and the listener isn't called. That
  // leaves two announcements, for `record` and for null.
  globalData.currExchangeData = { exchange_code: '', expired: 0 };
  expect([globalData.currExchangeData, globalData.hasExchangeCode, countRequests()]).toEqual([record, true, 0]);
  record.expired = now - 1;
  expect(countRequests()).toBe(1);

  globalData.currExchangeData = null;
  expect(listener.mock.calls).toEqual([[[record]], [[null]]]);
});

test('a replay goes on until the table of the next room opens', () => {
  globalData.chooseRoom({ replayInfo: {} as any });
  // Choosing a room isn't enough to end the replay; only `prepareDesk` does that.
  globalData.chooseRoom({ matchID: 7 });
  expect(globalData.IsReplaying).toBe(true);

  globalData.prepareDesk({ matchID: 7 }, { score: 0 });
  expect(globalData.IsReplaying).toBe(false);
});

test('a player who signs in inherits nothing from another account', () => {
  globalData.signIn(500_001);
  // The values of a fresh sign-in are kept for comparison, so the test needn't repeat the
  // defaults. Signing in again with the same id must preserve the changes made below, while
  // another id must restore these values and also leave the room.
  const { isSendCreateMessgae, card_ID, enterGoldMainParms } = globalData;
  globalData.store({ isSendCreateMessgae: true });
  globalData.returnToLobby({ rule_ids: [1] });
  globalData.store({ card_ID: '1', card_Name: '王' });
  globalData.chooseRoom({ bfID: 7 });
  globalData.enterCoinRoom(1001);
  expect(globalData.signIn(500_001)).toBe(false);
  expect(globalData).toMatchObject({ isSendCreateMessgae: true, card_ID: '1' });

  expect(globalData.signIn(500_002)).toBe(true);
  expect(globalData).toMatchObject({ isSendCreateMessgae, card_ID, enterGoldMainParms, goldSiteID: -1 });
  expect(globalData.entergame).toBeUndefined();
});

// The iOS model needs all three conditions: this skin, iOS, and a version below 2003. Each of the
// other rows breaks just one of them.
test.each([
  ['desk_Node_jijia', 'ios', 2002, 'desk_Node_jijia_ios'],
  ['desk_Node_jijia', 'ios', 2003, 'desk_Node_jijia'],
  ['desk_Node_jijia', 'android', 2002, 'desk_Node_jijia'],
  ['desk_Node_default', 'ios', 2002, 'desk_Node_default'],
] as const)('the desk skin %s on %s with package version %d uses the 3D model %s', (desk, os, version, model) => {
  // `beforeEach` doesn't reset these shared settings, so the test puts them back itself.
  const before = [env.os, AppConfig.versionCode] as const;
  [env.os, AppConfig.versionCode] = [os, version];
  expect(globalData.adapt_desk(desk)).toBe(model);
  [env.os, AppConfig.versionCode] = before;
});
