/*
 * Tests where the hall's game buttons lead. Small tables replace the game's configuration, and
 * fake managers append each room, window or tip message to `destinations` instead of opening it.
 * Each case sets the last room, the guide state and the level, presses one button and compares the
 * whole list, so an additional destination would also fail the test.
 */
import { beforeEach, expect, test } from 'vitest';
import { FakeHall } from '../../../testing/fakeHall.ts';
import { D } from '../../core/config/D.ts';
import { onOffManager } from '../../core/config/OnOffManager.ts';
import { setSession } from '../../demo/setSession.ts';
import { flushPromises } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { enterGame } from './enterGame.ts';
import { countedRules } from './gameEntries.ts';

const MATCH = 3;
let destinations: string[];

beforeEach(() => {
  new FakeHall();
  destinations = [];
  // One entry per route through `enterGame`: 1 opens its target, 2 has several rule sets, 3 has to
  // be unlocked, and 4 leads to the lobby of the battle rooms.
  D.btnEntry = {
    1: { goto: 1, systemid: 0 },
    2: { goto: 0, systemid: 0, lastruleid: [401, 402] },
    3: { goto: 3, systemid: MATCH },
    4: { goto: 4, systemid: 0 },
  };

  // The 0 in the rule ids of row 1 is filtered out. That leaves one rule set, 401, which is the
  // condition for sending a new player directly to a room.
  D.systemUI = {
    1: { uiName: 'Lobby', args: [{ rule_ids: [401, 0] }] },
    3: { uiName: 'Matches' },
    4: { uiName: 'UiGoldMain_other' },
    41: { uiName: 'First', args: [{ rule_ids: [401] }] },
    42: { uiName: 'Second', args: [{ rule_ids: [402] }] },
  };
  D.gameRule = { 401: { goto: 41 }, 402: { goto: 42 }, 500: { goto: 1 } } as any;

  const row = (roomid: number, playId: number, gameid = 4041) => ({ roomid, playId, gameid });
  // For rule set 401 the search runs from the end: 14 is dropped because of its game id 7, 13
  // because it can't be joined, so 12 is chosen. Room 21 belongs to 402.
  D.roomRule = { 11: row(11, 401), 12: row(12, 401), 13: row(13, 401), 14: row(14, 401, 7), 21: row(21, 402) } as any;
  // The rule set of this room, 500, isn't among those of button 2, so having played here last must
  // lead back to the first one, 401.
  D.roomRule[51] = row(51, 500) as any;
  D.accountLevel = { 1: { level: 1 }, 2: { level: 2, funcUnlock: [MATCH] } };
  Object.assign(hub, {
    deskManager: {
      last_roomid: 0,
      isCanJoinByRoomId: (room: number) => room !== 13,
      checkAndEnterGameByRoomId: (room: number) => destinations.push(`room ${room}`),
      getFastRoomInfo_bgbjg: () => ({ room_id: 9 }),
      enter_bgbjgGame: ({ room_id }: { room_id: number }) => destinations.push(`battle ${room_id}`),
    },
    userManager: { getLocalUserData: () => ({ account_level: 1 }) },
    uiManager: {
      isWindowName: () => true,
      // The name is added in `preShow`, after a promise, and therefore not yet when `enterGame`
      // returns.
      getUiFrmPromise: async (name: string) => ({ preShow: () => destinations.push(name) }),
      // Runs the callback at once, so the message of the tip for a locked feature ends up in
      // `destinations`.
      getUiFrm: (_: string, use: (tip: object) => void) =>
        use({
          show: () => {},
          setTitle: () => {},
          setMessage: (text: string) => destinations.push(text),
          setBtnText: () => {},
          setCloseBtnShow: () => {},
        }),
    },
  });
  setSession({ isFirstGuide: false });
});

test.each<[entry: number, state: { lastRoom?: number; guide?: boolean; level?: number }, to: string]>([
  [1, {}, 'Lobby'],
  // While choosing their first game, a new player goes directly to the last room that they may join.
  [1, { guide: true }, 'room 12'],
  [2, {}, 'First'],
  [2, { lastRoom: 21 }, 'Second'],
  [2, { lastRoom: 51 }, 'First'],
  [3, {}, '该功能将在2级解锁'],
  [3, { level: 2 }, 'Matches'],
  [4, {}, 'UiGoldMain_other'],
  [4, { guide: true }, 'battle 9'],
])(
  'the hall’s button for game %i, in the state %j, leads to %s',
  async (entry, { lastRoom = 0, guide = false, level = 1 }, to) => {
    hub.deskManager.last_roomid = lastRoom;
    // The battle rooms read the guide state from `globalData`, while the other games use the
    // argument of `enterGame`, so both get the same value.
    setSession({ isFirstGuide: guide });
    hub.userManager.getLocalUserData = () => ({ account_level: level }) as any;
    enterGame(`btn_game_${entry}`, guide);
    // Windows open asynchronously; without this, the list would still be empty for them.
    await flushPromises();
    expect(destinations).toEqual([to]);
    if (to === 'Matches') expect(onOffManager.getRecord(MATCH)).toBe(true);
  },
);

test('a game’s button in the hall only counts the players of the rule set that it leads to', () => {
  expect([0, 21, 51].map((room) => countedRules(D.btnEntry[2]!, room))).toEqual([[401], [402], [401]]);
  // Entry 3 has no `lastruleid`, so there is no rule set to count, whatever the last room was.
  expect(countedRules(D.btnEntry[3]!, 21)).toEqual([]);
});
