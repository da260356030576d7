/*
 * Runs the friend room services against a `FakeHall`, which answers requests from `hall.replies`
 * and records them in `hall.sent`. `beforeEach` creates new services and puts small fakes of the
 * other managers on `hub`. The fakes read `scene`, `canEnter` and `query` when they are called, so
 * a test steers them by assigning these variables, even after the setup. Whatever would be shared
 * with friends lands in `shared`. The player's current room is kept in `globalData`, where many of
 * the tests look for the result.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { FakeHall } from '../../../testing/fakeHall.ts';
import { D } from '../../core/config/D.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { DeskPlayer } from '../../core/state/tableRecords.ts';
import type { RequestName } from '../../core/wire/hallMessages.ts';
import { setSession } from '../../demo/setSession.ts';
import { flushPromises, type Stop } from '../../engine/clock.ts';
import { env } from '../../engine/env.ts';
import { registerClass } from '../../engine/registry.ts';
import { hub } from '../../hub.ts';
import { createFriendsServices } from './friends.ts';

/**
 * The room number ends in 0, so it also covers messages from the friends list, which lose that
 * digit.
 */
const ROOM = { ret: 1, bf_id: 70, bf_pwd: 123450, game_id: 4010, rule: [1], user_num: 4, state: 0, owner_id: 3 };
const GONE = { ret: 0, err_id: 1160250 };
const INVITATION = 3;
const REPLAY = 13;

// Makes game 4010 known to the client. Game 1, which `hideGame` uses, has no such class here and
// counts as a game that doesn't exist.
registerClass(`mjConfig_${ROOM.game_id}`)(class {});

let hall: FakeHall;
let stops: Stop[];
let scene: string;
/** Whether the table exists and can be entered. */
let canEnter: boolean;
/**
 * `FastEnterHelper` recognizes an invitation that it has followed by the identity of this object.
 * Assigning an equal but new object therefore counts as a new invitation.
 */
let query: object;
let shared: any[];
let { stateRoomManger: manager, stateRoomService: service, fastEnterHelper } = createFriendsServices();

const requestsOf = (name: RequestName) => hall.sent.filter(({ request }) => request === name);

beforeEach(() => {
  hall = new FakeHall({
    joinFriendRoom: { ret: 1, bf_id: 70, game_id: 4010, rule: [1], user_state: 0 },
    getFriendRoom: { ...ROOM },
  });

  D.errorCode = { [GONE.err_id]: { type: 1, errorInfo: '房间不存在' } };
  [scene, canEnter, query, shared] = ['hall', true, {}, []];
  ({ stateRoomManger: manager, stateRoomService: service, fastEnterHelper } = createFriendsServices());
  // `globalData` is shared by all tests, so the room of the previous one has to be dropped.
  manager.clearbfData();
  Object.assign(env, { miniGame: true });
  Object.assign(hub, {
    stateRoomManger: manager,
    deskManager: {
      // Fills in the desk from `entergame`, which has to be set by then, and reports whether the
      // table could be entered.
      enter_game_scene: () => {
        globalData.prepareDesk(globalData.entergame!, { score: 0 });
        return canEnter;
      },
    },
    scenceManager: {
      getCurScence: () => scene,
      isInHall: () => scene === 'hall',
      isInGamesceen: () => scene !== 'hall',
    },
    miniGame: {
      getStartQuery: () => ({ query }),
      // Calls `complete` at once, so code that waits for the menu before it shares can go on.
      updateShareMenu: (options: any) => [shared.push(options), options.complete()],
      share: (card: object) => shared.push(card),
    },
    shareHelper: {
      getShareConfig: (point: number, fields: object, title: string) => ({ title, query: { ...fields, point } }),
      doShare: (...share: unknown[]) => shared.push(share),
    },
    httpHelper: { getForm: (com: number, task: number) => ({ com, task }), request: async () => null },
  });

  // The services react to events only from here on. Without the matching stops in `afterEach`, the
  // helpers of earlier tests would also answer `on_sys_show` and follow the same invitation again.
  stops = [manager.wake(), fastEnterHelper.wake()];
});
afterEach(() => {
  for (const stop of stops) stop();
  env.miniGame = false;
});

describe('the player’s current friend room', () => {
  test.each([
    [0, 1],
    [10, 2],
    [90, 3],
  ])('joining a friend room with the `state` %i sets the player’s `bfStatus` to %i', async (state, status) => {
    // The reply to the join request contains no `state`; `bfStatus` follows from the room that is
    // fetched afterwards.
    hall.replies.getFriendRoom = { ...ROOM, state };
    await manager.joinRoom('123450');
    expect(globalData).toMatchObject({ bfID: 70, bfStatus: status });
    expect(manager.returnBFdata()).toMatchObject({ state });
  });

  test('responses about friend rooms that the player isn’t in don’t change their current room', async () => {
    await manager.joinRoom('123450');
    hall.replies.getFriendRoom = { ...ROOM, bf_id: 71 };
    await service.getStateRoomInfo({ bf_id: 71 });
    hall.replies.getFriendRoom = GONE;
    await service.getStateRoomInfo({ bf_id: 72 });
    expect(manager.returnBFdata()).toMatchObject({ bf_id: 70 });

    // This time the missing room is the player's own one, and it isn't over, so the stored data is
    // cleared.
    await service.getStateRoomInfo({ bf_id: 70 });
    expect([manager.returnBFdata(), globalData.bfID]).toEqual([null, 0]);
  });
});

describe('entering', () => {
  test.each([
    [0, true],
    [1, false],
  ])('a player can join a friend room if the server reports the `user_state` %i', async (user_state, isNormal) => {
    hall.replies.joinFriendRoom = { ret: 1, bf_id: 70, game_id: 4010, rule: [1], user_state };
    expect(await manager.joinRoom('123450')).toBe(true);
    // The room number is typed as text but sent as a number.
    expect(requestsOf('joinFriendRoom')).toMatchObject([{ bf_id: 0, bf_pwd: 123450, enter: 0 }]);
    // `user_num` is missing in the reply to the join request, so it has to come from the fetched
    // room.
    expect(globalData.entergame).toEqual({
      isNormal,
      bfID: 70,
      game_id: 4010,
      rule: [1],
      user_state,
      user_num: 4,
    });
  });

  const hideGame = () => {
    for (const reply of ['joinFriendRoom', 'getFriendRoom'] as const) hall.replies[reply] = { ...ROOM, game_id: 1 };
  };

  test.each<[string, () => void]>([
    ['a player stays in the hall if the friend room no longer exists', () => (hall.replies.getFriendRoom = GONE)],
    ['a player stays in the hall if the game doesn’t exist', () => hideGame()],
  ])('%s', async (_, fail) => {
    fail();
    await manager.stateReConnected({ desk_id: 70 });
    expect(globalData).toMatchObject({ bfID: 0, deskID: 0, bfStatus: 0 });
    // Both ways into a room are tried, by reconnecting and by room number, and neither may leave
    // traces in `globalData`.
    expect(await manager.joinRoom('123450')).toBeFalsy();
    expect(globalData).toMatchObject({ bfID: 0, deskID: 0, bfStatus: 0 });
  });

  test.each([
    ['a table that is still open after a reconnect fetches its current state', ROOM, EventName.on_game_re_coonected],
    [
      'a table that is still open after a reconnect closes if its room no longer exists',
      GONE,
      EventName.on_gamebf__closeroom,
    ],
  ])('%s', async (_, reply, event) => {
    hall.replies.getFriendRoom = reply;
    // The player is at a table already, and the attempt to enter it again is turned down.
    [scene, canEnter] = ['gamemaintj', false];

    const listener = vi.fn();
    eventMananger.AddListener(event, listener);
    await manager.stateReConnected({ desk_id: 70 });
    // Removed before the assertion, because a failing one throws and would leave the listener
    // behind for later tests.
    eventMananger.RemoveListener(event, listener);
    expect(listener).toHaveBeenCalledOnce();
  });
});

describe('invitation links that open the game', () => {
  // A `bf_pwd` of "0" counts as missing, so the message decides. "1.12345" has the kind 1 and the
  // value "12345", which is filled up to six digits as "123450". "2.123456" has another kind, and
  // "x" has no value at all.
  test.each<[string, object, number | null]>([
    ['an invitation with a room number leads to that room', { bf_pwd: '123450' }, 123450],
    [
      'a message from the friends list leads to the room that it names',
      { bf_pwd: '0', shareMessageToFriendScene: '1.12345' },
      123450,
    ],
    [
      'a message from the friends list that isn’t a room invitation leads nowhere',
      { shareMessageToFriendScene: '2.123456' },
      null,
    ],
    ['an unreadable message from the friends list leads nowhere', { shareMessageToFriendScene: 'x' }, null],
    ['a link without an invitation leads nowhere', {}, null],
  ])('%s', async (_, launchQuery, room) => {
    query = launchQuery;
    expect(fastEnterHelper.checkEnterBfGame()).toBe(room !== null);
    // `checkEnterBfGame` returns before the player has joined, so the request is looked for only
    // after pending promises have run.
    await flushPromises();
    expect(requestsOf('joinFriendRoom').map(({ bf_pwd }) => bf_pwd)).toEqual(room ? [room] : []);
  });

  test('an invitation is followed only once, unless the connection dropped on the way', async () => {
    query = { bf_pwd: '123450' };
    // The attempt fails, but the player stays signed in, so the invitation still counts as
    // followed.
    hall.replies.getFriendRoom = GONE;
    eventMananger.sendEvent(EventName.on_sys_show);
    await flushPromises();
    eventMananger.sendEvent(EventName.on_sys_show);
    expect(requestsOf('joinFriendRoom')).toHaveLength(1);

    query = { bf_pwd: '123450' };
    hall.replies.joinFriendRoom = undefined;
    eventMananger.sendEvent(EventName.on_sys_show);
    // The connection has to drop while the join request is waiting for its reply: `join` checks
    // `loginState` only afterwards and then forgets the query.
    setSession({ loginState: false });
    eventMananger.sendEvent(EventName.on_net_disconnect, 1);
    await flushPromises();
    // Signed out, the helper returns before it looks at the query, so the invitation is still open
    // for the next login.
    expect(fastEnterHelper.checkEnterBfGame()).toBe(false);

    setSession({ loginState: true });
    expect(fastEnterHelper.checkEnterBfGame()).toBe(true);
  });

  // Each case breaks a single condition of `canFollowInvitation` and leaves the others met.
  test.each<[string, () => void]>([
    ['an invitation is ignored at a table', () => (scene = 'gamemaintj')],
    ['an invitation is ignored during a replay', () => setSession({ IsReplaying: true })],
    ['an invitation is ignored in a tournament', () => setSession({ matchID: 1 })],
    ['an invitation is ignored in a friend room', () => setSession({ bfID: 1 })],
  ])('%s', (_, prepare) => {
    query = { bf_pwd: '123450' };
    prepare();
    expect(fastEnterHelper.checkEnterBfGame()).toBe(false);
  });

  test('an invitation with a replay code opens the window for friend rooms', () => {
    query = { code: '654321' };
    // Returns false although a window opens, because the player isn't on the way into a room.
    expect(fastEnterHelper.checkEnterBfGame()).toBe(false);
    expect(hall.open).toEqual(['UiBfMain']);
  });
});

test('an invitation shows how many players are missing', async () => {
  await manager.joinRoom('123450');
  // A `uid` of 0 is an empty seat. One of four seats is taken, so the card says that 3 players are
  // missing, and the menu gets the values 1 and 4.
  setSession({ deskPlayers: [5, 0, 0, 0].map((uid, site): DeskPlayer => ({ uid, site, score: 0 })) });
  await manager.shareStateRoom();

  const [menu, card] = shared;
  expect(menu).toMatchObject({ activityId: '', isUpdatableMessage: false });
  expect(menu.templateInfo.parameterList.map(({ value }: { value: string }) => value)).toEqual(['1', '4']);
  expect(card).toEqual({ title: '《天津麻将》4人，1缺3', query: { bf_pwd: '123450', point: INVITATION } });

  // Without a room there is nothing to invite to, so the number of shared items stays at 2.
  manager.clearbfData();
  await manager.shareStateRoom('a');
  expect(shared).toHaveLength(2);
});

test('describes the rules of a friend room as text', () => {
  const row = (txts: string[]) => ({ gameRule: [0, 1], txts });
  // The keys consist of the game and a two-digit position in `rule`: 401011 describes position 11
  // of game 4010.
  D.gameRoomRule = { 401000: row(['a', 'b']), 401010: row(['c', 'd']), 401011: row(['e', 'f']) };
  // Position 0 has the value 1, which selects "b"; position 10 has 0, which selects "c"; position
  // 11 has 1, which selects "f". Positions 1 to 9 have no row and add no text.
  const rule = [1, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 1];
  expect(manager.getRuleTxt(rule, 4010)).toEqual(['b', 'c', 'f']);
  expect(manager.getRuleTxt(null, 4010)).toEqual(['']);
});

test('a hand is saved under a code and can be replayed', async () => {
  const hand = { game_id: 4010, playerNum: 4, bf_pwd: 123450, desk_id: 70, index: 2, end_time: 9, max_jushu: 8 };
  const sent: any[] = [];
  const request = async (_: string, form: object) => {
    sent.push(form);
    return { status: 0, data: { playback_info: JSON.stringify(hand) } };
  };

  Object.assign(hub.httpHelper, { request });
  await manager.setReplayDataCode(hand, () => {});
  // Compares the text itself, so the order of the keys matters too, and it differs from the order
  // in `hand`.
  expect(sent[0].game_info).toBe(
    '{"end_time":9,"index":2,"desk_id":70,"game_id":4010,"max_jushu":8,"playerNum":4,"bf_pwd":123450}',
  );

  expect(await manager.getRecordBfInfoByReplayCode('1')).toEqual(hand);

  manager.enter_replay_by_bfInfo(hand);
  // The room comes from `desk_id` and the hand from `index`. `end_time` is converted from seconds
  // to milliseconds: 9 becomes 9000.
  expect(globalData.entergame).toMatchObject({ bfID: 70, replayInfo: { juidx: 2, endTime: 9000 } });
  expect(globalData.IsReplaying).toBe(true);

  // The player is only told that the code is wrong if the server has refused it.
  Object.assign(hub.httpHelper, { request: async () => ({ status: 1 }) });
  expect(await manager.getRecordBfInfoByReplayCode('1')).toBeNull();
  Object.assign(hub.httpHelper, { request: async () => null });
  // Null means that the server refused the code, undefined that there was no response. Callers
  // have to tell the two apart.
  expect(await manager.getRecordBfInfoByReplayCode('1')).toBeUndefined();
  expect(await service.getIP()).toBe('');
  // One message for each of the three failed calls: the refused code, the missing response and
  // `getIP`.
  expect(hall.toasts).toEqual(['获取失败!', '获取失败!', '获取失败!']);

  manager.shareRecordCode('654321', 'title');
  expect(shared).toEqual([[REPLAY, { code: '654321' }, null, 'title']]);
});
