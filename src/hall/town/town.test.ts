/*
 * Checks how the town manager stores, refreshes and announces a town, and how the rules for
 * prices, entry and daily tasks decide. The manager is driven from outside: a test sets a reply or
 * pushes a message through the fake hall, then compares the manager's data and the events
 * collected in `received`. The rule functions are called directly with small tables of cases.
 * Before each test the configuration tables are filled, and the hall, the manager and the event
 * list are created anew.
 */
import { beforeEach, expect, test } from 'vitest';
import { buildList } from '../../../localhall/tables/buildList.ts';
import { cityList } from '../../../localhall/tables/cityList.ts';
import { FakeHall } from '../../../testing/fakeHall.ts';
import { D } from '../../core/config/D.ts';
import { combineStops } from '../../core/events/combineStops.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { Building } from '../../core/wire/hall/town.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { clock, flushPromises, type VirtualClock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { cheapestWork } from './rules/costs.ts';
import { entryRefusal } from './rules/entry.ts';
import { EVENT_TOWN, TownAction } from './rules/kinds.ts';
import { taskStatusOf } from './rules/tasks.ts';
import { TownBaseManager } from './service/TownBaseManager.ts';

/**
 * Gives the rows the shape of the tables in `D`, which are looked up by id. If two rows share an
 * `Id`, the later one wins.
 */
const byId = <Row extends { Id: number }>(rows: Row[]) => Object.fromEntries(rows.map((row) => [row.Id, row]));
const building = (building_id: number, building_grade: number, building_state: number): Building => ({
  building_id,
  building_grade,
  building_state,
});
/**
 * The old state is fixed at 1, and so is the new one by default. `change(101, 2, 3)` therefore
 * raises only the grade, while `change(101, 2, 2, 2)` keeps grade 2 and changes only the state.
 */
const change = (building_id: number, from: number, to: number, state = 1) => ({
  building_id,
  old_building_grade: from,
  new_building_grade: to,
  old_building_state: 1,
  new_building_state: state,
});

let hall: FakeHall;
let manager: TownBaseManager;
let received: unknown[][];

beforeEach(() => {
  D.cityList = byId(cityList.rows);
  D.buildList = byId(buildList.rows);
  received = [];

  const target_name = '阿福';
  hall = new FakeHall({
    getOtherTown: { ret: 1, err_id: 0, target_name, city_grade: 2, building_info: [], can_fish: 1 },
  });

  manager = new TownBaseManager();
  hub.townBaseManager = manager;

  // Vitest calls the function returned here after each test. Without that, listeners of earlier
  // tests would stay registered and push into the current `received` too, so that one event would
  // be counted several times.
  return combineStops(
    manager.wake(),
    eventMananger.AddListener(EventName.on_town_event, (...news) => received.push(news)),
  );
});

test('a player who has completed the last street of the town keeps seeing that street, and a failed request leaves the town unchanged', async () => {
  const town = { city_grade: 7, user_grade: 25, total_grade: 25, building_info: [], user_star: 95 };
  hall.replies.getOwnTown = { ret: 1, err_id: 0, ...town };

  const loaded = await manager.townInfo(0);
  // The reply names street 7 and lists no buildings. The manager is expected to go back to street
  // 6 and fill in its five houses itself, each with grade 5 and state 1.
  const top = [601, 602, 603, 604, 605].map((id) => building(id, 5, 1));

  expect(loaded).toMatchObject({
    uid: globalData.myUid,
    city_grade: 6,
    user_grade: 25,
    total_grade: 25,
    user_star: 95,
  });

  expect(loaded.building_info).toEqual(top);
  // An age of 0 forces a new request, so this failure really reaches the manager. The call must
  // still resolve with the buildings from before.
  hall.replies.getOwnTown = { ret: 0, err_id: 7 };
  expect((await manager.townInfo(0)).building_info).toEqual(top);
});

test('several callers share one request for the town, and a known town is fetched again only if its data is too old', async () => {
  hall.replies.getOwnTown = { ret: 1, city_grade: 1, building_info: [] };
  // Both calls start before a reply has arrived, so even the one with age 0 joins the running
  // request. Afterwards, no argument accepts stored data of any age, 60 accepts it while it is
  // recent, and 0 never does.
  await Promise.all([manager.townInfo(), manager.townInfo(0)]);
  await manager.townInfo();
  await manager.townInfo(60);
  expect(hall.sent).toHaveLength(1);
  await manager.townInfo(0);
  expect(hall.sent).toHaveLength(2);

  // The device's clock is set back by an hour.
  (clock as VirtualClock).advance(-3_600_000);
  // The data now seems to come from an hour in the future, so its age is negative. A mere check
  // for an age above 60 would keep it until the clock had caught up.
  await manager.townInfo(60);
  expect(hall.sent).toHaveLength(3);
});

test.each([
  ['after a reconnect, because the player may have missed attacks', EventName.on_sys_login],
  ['after midnight, because there are new defense cards', EventName.on_new_day],
] as const)('the player’s town is fetched again when it is next opened %s', async (_, event) => {
  hall.replies.getOwnTown = { ret: 1, city_grade: 1, building_info: [], defense_card: 0 };
  await manager.townInfo();
  hall.replies.getOwnTown = { ret: 1, city_grade: 1, building_info: [], defense_card: 1 };
  // Without this event, `townInfo()` would return the stored town with `defense_card` 0, since it
  // accepts data of any age.
  eventMananger.sendEvent(event);
  expect((await manager.townInfo()).defense_card).toBe(1);
});

// Each case lists the change type, the changed buildings and the expected events with their `ani`
// flag. In the last case three changes lead to only two events, because the two upgrades are
// covered by the one for the street.
test.each([
  [
    'an attack on a building is reported to the town’s screens',
    0,
    [change(101, 2, 2, 2)],
    [[EVENT_TOWN.TOWN_BUILD_CHANGE, false]],
  ],
  [
    'work on a building is reported to the town’s screens as an improvement',
    0,
    [change(101, 2, 3)],
    [[EVENT_TOWN.TOWN_BUILD_CHANGE, true]],
  ],
  [
    'if one push message reports both an attack and a completed street, the town’s screens are notified of the attack first, then once of the street',
    1,
    [change(101, 2, 2, 2), change(102, 2, 3), change(103, 2, 3)],
    [
      [EVENT_TOWN.TOWN_BUILD_CHANGE, false],
      [EVENT_TOWN.TOWN_CITY_CHANGE, true],
    ],
  ],
])('%s', (_, change_type, building_change, news) => {
  // This must be the manager's own object, not a copy: the test fills it here and reads the
  // effects of the push from it below.
  const town = manager.getLocalTownData(globalData.myUid);
  Object.assign(town, { total_grade: 15, building_info: [building(101, 2, 1), building(102, 2, 1)] });
  hall.push(Hall.buildingsChanged, { change_type, new_user_grade: 9, building_change });
  expect(received.map(([kind, { ani }]: any) => [kind, ani])).toEqual(news);
  // A completed street (type 1) sets the grade to the town's `total_grade`, 15, and the pushed 9
  // is ignored. For type 0 the pushed 9 counts.
  expect(town.user_grade).toBe(change_type ? 15 : 9);

  const [{ new_building_grade, new_building_state }] = building_change as [ReturnType<typeof change>];
  expect(town.building_info[0]).toEqual(building(101, new_building_grade, new_building_state));
});

test('new town notices are added only after the list has been fetched, and the list keeps the newest ten', async () => {
  const push = (op_uid: number) =>
    hall.push(Hall.townNoticeAdded, { op_uid, op_type: 3, op_time: 1, p_int1: 0, p_int2: 0 });
  push(1);
  // The push is only fully handled after pending promises have settled, so the list can't be
  // compared before.
  await flushPromises();
  // The event is sent even though the list stays empty.
  expect([manager.noticeLst, received]).toEqual([[], [[EVENT_TOWN.TONW_NOTICE_CHANGE, 3]]]);
  manager.isReqNotice = true;
  // Pushes twelve notices, 2 to 13. The newest comes first, so 13 is at index 0 and the two oldest
  // are dropped.
  for (let uid = 2; uid < 14; uid++) push(uid);
  await flushPromises();
  expect([manager.noticeLst.length, manager.noticeLst[0]]).toEqual([
    10,
    expect.objectContaining({ op_uid: 13, op_name: '阿福' }),
  ]);

  // The flag has to be reset along with the list. Otherwise notices for the new account would be
  // added to a list that was never fetched for it.
  eventMananger.sendEvent(EventName.on_account_change, 1, 2);
  expect([manager.noticeLst, manager.isReqNotice]).toEqual([[], false]);
});

test.each([
  [
    'the lowest price for building or repairing in the town ignores finished buildings',
    [building(101, 3, 1), building(102, 1, 1)],
    6,
  ],
  ['the price of a repair depends on the building’s current grade', [building(101, 3, 2), building(102, 2, 1)], 5],
  ['rebuilding a destroyed house costs as much as its first grade', [building(102, 0, 3)], 3],
  [
    'there is no lowest price for building or repairing if every building in the town is finished',
    [building(101, 3, 1)],
    null,
  ],
  ['rebuilding a ruin that has kept its highest grade costs nothing', [building(101, 3, 3)], 0],
])('%s', (_, buildings, hammers) => {
  // `toBe` keeps 0 and null apart: 0 means that there is work which costs nothing, null that there
  // is no work at all.
  expect(cheapestWork(buildings)).toBe(hammers);
});

const standing = [building(101, 1, 1)];
// In these cases `can_fish` is 1 for a vault that can be emptied, 0 for one that isn't full and -1
// once the player has taken from it too often.
test.each([
  {
    behaviour: 'a player without items can look around in another town',
    action: TownAction.LOOK,
    town: { can_fish: 0 },
    items: 0,
    visits: 0,
    refusal: '',
  },
  {
    behaviour: 'a player without bombs can’t raid a town',
    action: TownAction.RAID,
    town: { can_fish: 1 },
    items: 0,
    refusal: '没有突袭炸弹，您可以去打牌获取',
  },
  {
    behaviour: 'a player with a missile can attack a town with a building',
    action: TownAction.ATTACK,
    town: { building_info: standing },
    refusal: '',
  },
  {
    behaviour: 'a town without buildings can’t be attacked',
    action: TownAction.ATTACK,
    town: { building_info: [building(101, 0, 0)] },
    refusal: 'TA的小镇还没有可以拆的房子',
  },
  {
    behaviour: 'a player who has used up the visits of the day can’t take coins from a vault',
    action: TownAction.VISIT,
    town: { can_fish: 1 },
    visits: 0,
    refusal: '今日次数已用完，请明天再来！',
  },
  {
    behaviour: 'coins can’t be taken from a vault that isn’t full',
    action: TownAction.VISIT,
    town: { can_fish: 0 },
    refusal: 'TA的金库还没存满，等会儿再试吧！',
  },
  {
    behaviour: 'coins can’t be taken from the same vault too often in a day',
    action: TownAction.VISIT,
    town: { can_fish: -1 },
    refusal: '你今天已经对TA捞太多次了，明天再来吧！',
  },
])('$behaviour', ({ action, town, items = 1, visits = 5, refusal }) => {
  // Cases name only the values they depend on; the rest default to one item of every kind and five
  // visits. The cast is needed because the towns are incomplete.
  expect(entryRefusal(action, town as never, { visits, count: () => items })).toBe(refusal);
});

test('the town’s daily tasks are finished if each was done today, and their reward can be claimed once a day', () => {
  // The stamps are in seconds, whereas the clock counts milliseconds.
  const now = clock.now() / 1000;
  const stamps = (t5: number) => ({ t1: now, t2: now, t3: now, t4: now, t5 });
  const reply = (t5: number, recive_tm: number) => ({ ret: 1, task_info: stamps(t5), recive_tm });

  // All five tasks were done today, so only the time of the last claim matters: today gives 2, a
  // day (86400 seconds) earlier gives 1. A missing reply gives -1.
  expect([reply(now, now), reply(now, now - 86400), null].map((response) => taskStatusOf(response))).toEqual([
    2, 1, -1,
  ]);
  // While a task is still open, the result is the record of stamps instead of a number, so callers
  // must handle both.
  expect(taskStatusOf(reply(0, 0))).toEqual(stamps(0));
  // Some servers leave out records that contain only zeros.
  expect(taskStatusOf({ ret: 1, recive_tm: 0 })).toEqual({ t1: 0, t2: 0, t3: 0, t4: 0, t5: 0 });
});
