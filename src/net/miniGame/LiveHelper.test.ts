/*
 * Runs `LiveHelper` against stubbed hub services and a virtual clock, and compares the actions it
 * reports with an expected list. A test calls `change` to announce that a stream starts or ends,
 * while `isLive` tells the helper whether one is already running. Reports are recorded in
 * `actions` before their response is taken from `responses`, so a repeated attempt shows up as a
 * repeated entry. Each test calls `live.wake()` itself, after preparing the state that the helper
 * reads.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ActiveType } from '../../core/constants/ActiveType.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { setSession } from '../../demo/setSession.ts';
import { type Stop, setClock, VirtualClock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { LiveHelper } from './LiveHelper.ts';

const START = 10;
const MINUTE = 11;
const TABLE = 12;
const activity = { act_id: 5, act_type: ActiveType.ActTypeLiveReward };
let time: VirtualClock;
let live: LiveHelper;
let stop: Stop;
/**
 * The helper hands this over through `onGameLiveStateChange`, so `wake` has to run before a test
 * can call it.
 */
let change: (change: { state: string }) => void;
let isLive: boolean;
let activities: object[];
let actions: unknown[][];
/** Responses to the next reports about the stream, in order. Once none are left, every report is accepted. */
let responses: (() => Promise<unknown>)[];

beforeEach(() => {
  time = setClock(new VirtualClock());
  setSession({ loginState: true, netState: true, mySite: 0, gameID: 4041 });
  [isLive, activities, actions, responses] = [false, [activity], [], []];
  Object.assign(hub, {
    miniGame: {
      checkGameLiveEnabled: ({ success }: any) => success({ isEnabled: true }),
      onGameLiveStateChange: (handler: typeof change) => {
        change = handler;
      },
      offGameLiveStateChange: () => {},
      getGameLiveState: () => ({ isLive }),
    },
    activityManager: { getActiveInfoByScence: async () => null },
    activityService: {
      getActivityCenterList: async () => ({ ret: 1, lists: [{ page: 2, act_list: activities }] }),
      reportActionDone: (_id: number, action: number, fields?: object) => {
        actions.push(fields ? [action, fields] : [action]);
        return responses.shift()?.() ?? Promise.resolve({ ret: 1 });
      },
    },
  });
  live = new LiveHelper();
});
afterEach(() => stop());

test('reports when a live stream starts, each full minute of it and each table played during it', async () => {
  stop = live.wake();
  change({ state: 'start' });
  // Counted from the start of the stream, the minutes are reported at 60 and 120 seconds and the
  // table at 90. The second desk event is left out because `mySite` is -1 by then.
  await time.pass(90_000);
  eventMananger.sendEvent(EventName.on_game_desk_init);
  setSession({ mySite: -1 });
  eventMananger.sendEvent(EventName.on_game_desk_init);
  await time.pass(35_000);
  expect(live.isLiveing).toBe(true);
  change({ state: 'end' });
  await time.pass(120_000);
  expect(live.isLiveing).toBe(false);
  expect(actions).toEqual([[START], [MINUTE], [TABLE, { game_id: 4041 }], [MINUTE]]);
});

test('a live stream that is already running is reported as soon as the player has signed in', async () => {
  isLive = true;
  setSession({ loginState: false });
  stop = live.wake();
  await time.pass(5000);
  // The running stream is noticed while the player is signed out, but its start is reported only
  // after the login.
  expect([live.isLiveing, actions]).toEqual([true, []]);
  setSession({ loginState: true });
  await time.pass(5000);
  expect(actions).toEqual([[START]]);
});

const unanswered = async () => undefined;
/**
 * `null` means refused and `undefined` means no response; only the latter leads to another
 * attempt.
 */
const refused = async () => null;
/** The connection drops before the response, and is restored a second later. */
async function dropped(): Promise<void> {
  setSession({ netState: false });
  void time.after(1000, () => setSession({ netState: true }));
}

test.each([
  ['the report of a live stream’s start is sent again if there is no response', unanswered, 2],
  ['the report of a live stream’s start is sent again if the connection drops', dropped, 2],
  ['the report of a live stream’s start isn’t sent again if it was refused', refused, 1],
])('%s', async (_, response, count) => {
  // Just the first report gets this response. A second one is accepted, which ends the attempts at
  // two, and 20 seconds are too short for a minute report.
  responses = [response];
  stop = live.wake();
  change({ state: 'start' });
  await time.pass(20_000);
  expect(actions).toEqual(Array(count).fill([START]));
});

test('without the activity that rewards streaming, nothing is reported about a live stream', async () => {
  activities = [];

  const lists = vi.spyOn(hub.activityService, 'getActivityCenterList');
  stop = live.wake();
  change({ state: 'start' });
  // Long enough for five minute reports. The single call shows that the empty list isn't requested
  // again for each of them.
  await time.pass(300_000);
  expect(actions).toEqual([]);
  expect(lists).toHaveBeenCalledTimes(1);
});
