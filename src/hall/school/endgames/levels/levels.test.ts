/*
 * Tests the endgame manager against a puzzle service simulated in memory. The manager's own code
 * runs, but auchorStage is replaced by respond, which reads and changes stages, logs each call in
 * sent and returns null for the calls named in unanswered. Before each test the stages, both lists
 * and the services are set up again. The clock is virtual, so the pauses between attempts only end
 * when a test moves the time forward.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { FakeHall } from '../../../../../testing/fakeHall.ts';
import { eventMananger } from '../../../../core/events/EventMananger.ts';
import { EventName } from '../../../../core/events/EventName.ts';
import { setClock, VirtualClock } from '../../../../engine/clock.ts';
import { MemoryStore, setStorage } from '../../../../engine/storage.ts';
import { hub } from '../../../../hub.ts';
import { createPuzzleServices } from '../puzzles.ts';
import type { Params } from '../service/CanjuHttp.ts';
import { createLevel } from './endgameData.ts';

const time = setClock(new VirtualClock());
let hall: FakeHall;
let stages: Record<number, string>;
/**
 * Requests to which the simulated puzzle service doesn't respond: all of one kind, such as `set`, or only those for one
 * level, such as `get 3`.
 */
let unanswered: string[];
let sent: string[];
const manager = () => hub.endgameManager;

beforeEach(() => {
  const storage = setStorage(new MemoryStore());
  // Marks the upload as done, so that levels stored on the device play no part. The upload test
  // replaces this storage with one that lacks the flag.
  storage.set('isUploadLocalData500001', 'true');
  // The gaps make index and position differ: the level with index 10 is at position 2 and has
  // number 3.
  [stages, unanswered, sent] = [{ 1: stageOf(11), 3: stageOf(13), 10: stageOf(15) }, [], []];
  hall = new FakeHall();
  Object.assign(hub, createPuzzleServices(), { UiWaiting: { showWaiting: vi.fn(() => () => {}) } });
  Object.assign(hub.canjuService, { auchorStage: async (params: Params) => respond(params) });

  return hub.endgameManager.wake();
});

const stageOf = (...tiles: number[]) => JSON.stringify({ m: tiles, f: tiles.map(() => -1) });

function respond({ way, idx = 0, stage = '' }: Params) {
  const call = `${way} ${idx}`;
  sent.push(call);
  if (unanswered.includes(String(way)) || unanswered.includes(call)) return null;
  if (way === 'set') stages[Number(idx)] = String(stage);
  if (way === 'del') delete stages[Number(idx)];
  // Object.keys gives strings in ascending order, so the list arrives as 10, 3, 1. The manager has
  // to convert them to numbers and sort them; sorted as text, 10 would come before 3.
  return { status: 0, data: way === 'list' ? Object.keys(stages).reverse() : stages[Number(idx)] };
}

test('a streamer’s levels are numbered by position, and a new one comes after all others', async () => {
  expect(await manager().getIdxList()).toEqual([1, 3, 10]);
  expect(await manager().delIdxData(3)).toBe(true);
  // The new index is the highest one plus 1, so 10 + 1 = 11. The index 3 that has just become free
  // isn't used again.
  expect((await manager().newSaveData())!.idx).toBe(11);
  expect(manager().canjuIdxArr).toEqual([1, 10, 11]);
  // Number 3 is valid while the list is [1, 10, 11]. Once 11 is deleted only two levels remain,
  // and the getter falls back to 0.
  manager().selectMissionID = 3;
  await manager().delIdxData(11);
  expect([
    manager().selectMissionID,
    await manager().setLevelPokerData(1),
    await manager().setLevelPokerData(2),
  ]).toEqual([0, true, false]);
  // Position 1 is the level with index 10, whose hand is [15]. The failed call for position 2
  // leaves that choice in place.
  expect([manager().getLevelPokerData()!.endgameData.myPoker, hall.toasts]).toEqual([[15], ['无关卡信息']]);
});

test.each<[string, string[], () => Promise<unknown>]>([
  ['listing', ['list'], () => manager().getIdxList()],
  ['creating a level although the list can’t be loaded', ['list'], () => manager().newSaveData()],
  ['creating', ['set'], () => manager().newSaveData()],
  ['saving', ['set'], () => manager().setIdxData(createLevel(1))],
  ['emptying', ['set'], () => manager().clearData(1)],
  ['deleting', ['del'], () => manager().delIdxData(1)],
])('%s changes no stored level if the puzzle service doesn’t respond', async (_, calls, act) => {
  await manager().getIdxList();
  await manager().getIdxData(1);

  const before = { ...stages };
  unanswered = calls;
  expect(await act()).toBeFalsy();
  unanswered = [];
  // Level 1 was loaded before the failure, so this reads the manager's cached record and shows
  // that the failed call didn't change it either.
  expect([stages, manager().canjuIdxArr, (await manager().getIdxData(1))!.myPoker]).toEqual([before, [1, 3, 10], [11]]);
});

test('a request for several puzzle levels returns either all of them or none', async () => {
  unanswered = ['get 3'];

  const loading = manager().getIdArrData([1, 3, 10]);
  // The first attempt has loaded levels 1 and 10, and 300 ms is still within the 500 ms pause
  // before the second one.
  await time.pass(300);
  expect(hub.UiWaiting.showWaiting).toHaveBeenCalledWith('2/3\n加载中...');
  unanswered = [];
  await time.pass(500);
  expect((await loading)!.map(({ myPoker }) => myPoker)).toEqual([[11], [13], [15]]);
  // The second attempt took level 1 from the cache and only had to request level 3 again.
  expect(sent.filter((call) => call === 'get 1').length).toBe(1);
  stages[12] = '{';

  const failing = manager().getIdArrData([1, 12]);
  // Three attempts have two pauses of 500 ms between them, so 3000 ms is more than enough for the
  // last one to fail.
  await time.pass(3000);
  expect([await failing, hall.toasts]).toEqual([null, ['关卡加载失败，请稍后重试']]);
});

test('levels stored on the device are uploaded once, and never replace those of the puzzle service', async () => {
  const storage = setStorage(new MemoryStore());
  storage.set(
    'endgame5000010',
    JSON.stringify([{ myPoker: [1] }, null, { myPoker: [2] }, { myPoker: [4] }, { myPoker: [5] }]),
  );

  stages = { 3: stageOf(13) };
  unanswered = ['set 5'];
  // Entry 2 is null and is skipped, 3 is already on the service, 1 and 4 are uploaded, and 5
  // fails. The flag therefore stays unset.
  expect(await manager().getIdxList()).toEqual([1, 3, 4]);
  expect(hub.UiWaiting.showWaiting).toHaveBeenCalledWith('1/5\n同步配置中...');
  expect(storage.get('isUploadLocalData500001')).toBeNull();
  // The upload of 5 fails again here, but its index stays reserved for the level on the device:
  // max(4, 5) + 1 = 6.
  expect((await manager().newSaveData())!.idx).toBe(6);
  unanswered = [];
  expect(await manager().getIdxList()).toEqual([1, 3, 4, 5, 6]);
  expect([stages[3], storage.get('isUploadLocalData500001')]).toEqual([stageOf(13), 'true']);
  await manager().delIdxData(5);
  // Level 5 is still stored on the device, but the flag is set by now, so it isn't uploaded again
  // after its deletion.
  expect(await manager().getIdxList()).toEqual([1, 3, 4, 6]);
});

test('changing the account while a level is being created cancels its upload and clears the loaded levels', async () => {
  await manager().getIdxList();
  await manager().setLevelPokerData(0);
  sent = [];

  const creating = manager().newSaveData();
  eventMananger.sendEvent(EventName.on_account_change, 1, 2);
  // The list request had already been sent when the account changed. Its response is discarded, so
  // no `set` follows.
  expect([await creating, sent]).toEqual([null, ['list 0']]);
  expect([manager().canjuIdxArr, manager().getLevelPokerData(), manager().selectMissionID]).toEqual([null, null, 0]);
});
