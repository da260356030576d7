/*
 * Checks how achievements are ordered, what a claim changes, when the red dot is reported and when
 * a completed achievement is announced. Each test gets a new manager and a fake hall with fresh
 * replies. It then changes `hall.replies` or pushes messages, and reads the manager's lists, the
 * recorded `dots`, or the requests, toasts and windows that the hall has noted.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { FakeHall } from '../../../../testing/fakeHall.ts';
import { D } from '../../../core/config/D.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { ClaimState } from '../../../core/wire/ClaimState.ts';
import { Hall } from '../../../core/wire/hallMessages.ts';
import { flushPromises, setClock, VirtualClock } from '../../../engine/clock.ts';
import { hub } from '../../../hub.ts';
import { POPUPS_FINISHED } from '../../../services/player/PopupQueue.ts';
import { AchieveManager } from './AchieveManager.ts';
import { currentRanks, orderAchieve } from './achievements.ts';

let hall: FakeHall;
let manager: AchieveManager;
/** States of the red dot on the hall's button for achievements, in the order in which they were reported. */
let dots: boolean[];

beforeEach(async () => {
  // Achievements 1 and 2 share both types and thus form one series, of which one achievement is
  // listed at a time. Achievement 3 belongs to another series.
  const stage = (id: number, achieveType: number, achieveSType: number) => ({ id, achieveType, achieveSType });
  D.achieveTask = { 1: stage(1, 4, 1), 2: stage(2, 4, 1), 3: stage(3, 6, 2) } as never;
  D.errorCode = { 5: { type: 1, errorInfo: '已领取' } };
  D.achieveRank = { 1: { rankPoint: 10 }, 2: { rankPoint: 30 } } as never;
  // Achievement 99 has no row in `D.achieveTask`, and the lists expected by the tests leave it
  // out.
  hall = new FakeHall({
    getAchievements: {
      ret: 1,
      // The server may leave out fields that are 0.
      achieve_list: [{ id: 1, status: 1, progress: 1 }, { id: 3 }, { id: 99 }],
      achieve_lv: [{ id: 1 }, { id: 2 }],
    },
    claimAchievement: { ret: 1, task_info: { id: 2, status: 0, progress: 1 }, achieve_point: 10 },
  });

  manager = new AchieveManager();
  dots = [];
  const stops = [manager.wake(), eventMananger.AddListener('update_AchieveRed', (on: boolean) => dots.push(on))];

  // Vitest runs the returned function after each test. Without it, managers of earlier tests would
  // keep listening and react to later events.
  return () => {
    for (const stop of stops) stop();
  };
});

const ids = (entries: readonly { id: number }[]) => entries.map(({ id }) => id);

test('the list of achievements starts with those whose reward can be claimed, and ends with claimed ones', () => {
  const achievements = [
    { id: 5, status: ClaimState.CLAIMED },
    { id: 3, status: ClaimState.NOT_YET },
    { id: 9, status: ClaimState.CLAIMABLE },
    { id: 1, status: ClaimState.CLAIMABLE },
  ];
  // Entries with the same state are ordered by id, so 1 comes before 9.
  expect(ids(orderAchieve(achievements))).toEqual([1, 9, 3, 5]);
});

test('the player’s current achievement level is the highest one whose reward was claimed, and the level after it is shown as the next one', () => {
  const levels = [
    { id: 1, status: ClaimState.CLAIMED },
    { id: 2, status: ClaimState.CLAIMED },
    { id: 3, status: ClaimState.CLAIMABLE },
    { id: 4, status: ClaimState.NOT_YET },
  ];
  // `orderAchieve` puts level 3 first and the claimed levels last, so `currentRanks` gets the
  // levels in that order instead of by id.
  expect(currentRanks(orderAchieve(levels))).toMatchObject({ reached: { id: 2 }, next: { id: 3 } });
});

test('after the reward of an achievement is claimed, the next achievement of its series is listed instead, and the points from it can unlock a level reward', async () => {
  await manager.reqAchieveData();
  // Type 4 goes to the first list and type 6 to the third. Achievement 2 isn't listed yet, because
  // 1 comes before it in the series.
  expect(manager.achieve_Curr_All.map(ids)).toEqual([[1], [], [3], []]);
  expect([manager.checkRedPoint(), manager.currPoint]).toEqual([1, 0]);
  await manager.getAchieveAward(1);
  expect(ids(manager.achieve_Curr_All[0]!)).toEqual([2]);
  // The claim brings 10 points, which meets the `rankPoint` of level 1 but not the 30 of level 2.
  expect([manager.achieve_Level[0], manager.checkRedPoint()]).toMatchObject([{ id: 1, status: 1 }, 16]);
});

test.each([
  ['a refused claim shows an error, and the achievements are loaded again', { ret: 0, err_id: 5 }],
  ['a claim without a response shows an error, and the achievements are loaded again', { __retErr: 1 }],
])('%s', async (_, reply) => {
  await manager.reqAchieveData();
  Object.assign(hall.replies, { claimAchievement: reply });
  // Forgets the requests made so far, so that the check below sees just the claim and the reload
  // that follows it.
  hall.sent.length = 0;
  expect(await manager.getAchieveAward(1)).toBeNull();
  // Waits, because the reload may be requested only after `getAchieveAward` has returned.
  await vi.waitFor(() =>
    expect(hall.sent.map(({ request }) => request)).toEqual(['claimAchievement', 'getAchievements']),
  );
  expect(hall.toasts).toHaveLength(1);
});

test('a response about achievements without an error code counts as a success, even if its result code is 0', async () => {
  for (const reply of Object.values(hall.replies)) Object.assign(reply, { ret: 0 });
  hall.replies.claimAchievementLevel = { ret: 0, id: 1, status: ClaimState.CLAIMED };
  await manager.reqAchieveData();
  await manager.getAchieveAward(1);
  await manager.getAchieveLevelAward(1);
  expect(ids(manager.achieve_Curr_All[0]!)).toEqual([2]);
  expect(manager.achieve_Level).toContainEqual({ id: 1, status: ClaimState.CLAIMED });
  expect(hall.toasts).toEqual([]);
});

test('a hall that opens before the achievements are loaded still shows the red dot that the server has reported for them', async () => {
  const push = (achieve: number) =>
    hall.push(Hall.redDotsChanged, { module_id: 703, data: JSON.stringify({ achieve, achieve_lv: 0 }) });
  push(0);
  expect(dots).toEqual([]);
  push(2);
  // Drops what the push itself reported. No achievements were loaded in this test, so the `true`
  // below has to come from the pushed count.
  dots = [];
  manager.checkRedPoint();
  expect(dots).toEqual([true]);
});

test('the red dot stays if the player has completed an achievement while the connection was down, after the achievements were loaded', async () => {
  const { getAchievements: newReply } = hall.replies;
  // Achievement 1 comes without a status here, so the first load finds nothing to claim.
  hall.replies.getAchievements = { ret: 1, achieve_list: [{ id: 1 }] };
  await manager.reqAchieveData();

  hall.replies.getAchievements = newReply;
  hall.push(Hall.redDotsChanged, { module_id: 703, data: '{"achieve":1}' });
  // Lets the load that follows the push finish, so that the check works with the new reply.
  await flushPromises();
  manager.checkRedPoint();
  expect(dots.at(-1)).toBe(true);
});

test('the red dot for a player’s achievements disappears when another player signs in', async () => {
  await manager.reqAchieveData();
  manager.checkRedPoint();
  // The manager still holds the first player's claimable achievement at this point. If it kept it,
  // the second check would report `true` again.
  eventMananger.sendEvent(EventName.on_account_change, 1, 2);
  manager.checkRedPoint();
  expect(dots).toEqual([true, false]);
});

test('a completed achievement is announced after the reward popup has closed, even if the list can’t be loaded again', async () => {
  const time = setClock(new VirtualClock());
  const popups: unknown[] = [() => null];

  // The same array is used on both sides, so `popups.pop()` below also empties the queue in
  // `hub.userManager`.
  hub.userManager = { funcList: popups } as never;
  Object.assign(hub.scenceManager, { isAtEnd: () => false });
  Object.assign(hub.uiManager, { getUIVisible: () => false });
  await manager.reqAchieveData();
  // From here on, loading fails, so the announcement has to work with the achievements loaded
  // before.
  hall.replies.getAchievements = { ret: 0, err_id: 5 };
  hall.push(Hall.tasksCompleted, { task_type: 3, task_list: [{ id: 1 }] });
  // Task type 3 opens nothing, neither now nor later, whereas the push with type 7 leads to the
  // tip.
  expect(hall.open).toEqual([]);
  hall.push(Hall.tasksCompleted, { task_type: 7, task_list: [{ id: 1 }] });
  await time.pass(3000);
  expect(hall.open).toEqual([]);
  // The queue has to be empty before the event is sent. Three seconds alone weren't enough to open
  // the tip while an entry was left.
  popups.pop();
  eventMananger.sendEvent(POPUPS_FINISHED);
  expect(hall.open).toEqual(['uiAchieveTip']);
  expect(await manager.reqAchieveData()).toBeNull();
  // A failed load returns null and leaves the earlier lists in place.
  expect(ids(manager.achieve_Curr_All[0]!)).toEqual([1]);
});
