/*
 * Checks how a long absence is recognized and what it restarts, by moving a virtual clock and
 * emitting the events of a visit. An `entered` event has to follow each jump in time, since
 * absence is measured between visits. Results are read through the same handlers that answer the
 * client's requests.
 */
import { expect, test } from 'vitest';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { HallServer } from '../HallServer.ts';
import { handlers } from '../handlers/activities.ts';
import { TaskRequirement } from '../taskRequirement.ts';

const DAY = 86_400_000;

test('only players who were away for a week see the activity that welcomes them back, and only for a week', () => {
  const time = setClock(new VirtualClock(new Date(2026, 9, 1, 12).getTime()));
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  const isWelcomed = () => {
    hall.emitPlayerEvent('entered', player);
    const { act_list } = (handlers.getSceneActivities as any)({ hall, player, fields: { scene_id: 5 } });
    return act_list.some(({ act_name }: { act_name: string }) => act_name === '欢迎回来');
  };

  // The numbers are gaps between visits, which fall on days 0, 1, 7, 14, 20 and 21. Only the gap
  // of 7 before day 14 is long enough. Day 20 is 6 days after that return and still counts, day 21
  // is 7 days after it and doesn't.
  const days = [0, 1, 6, 7, 6, 1].map((later) => {
    time.advance(later * DAY);
    return isWelcomed();
  });
  expect(days).toEqual([false, false, false, true, true, false]);
});

test('the tasks for returning players start again with each return, without the hands played before', () => {
  const time = setClock(new VirtualClock(new Date(2026, 9, 1, 12).getTime()));
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  const request = (name: 'claimActivityReward' | 'getActivityDetail', fields: object = {}) =>
    (handlers[name] as any)({ hall, player, fields: { act_id: 1083, ...fields } });
  const states = () => JSON.parse(request('getActivityDetail').act_data).task_list.map(({ status }: any) => status);

  for (let visit = 0; visit < 2; visit++) {
    time.advance(7 * DAY);
    hall.emitPlayerEvent('entered', player);
    // The first round has no earlier return to forget. In the second, the claimed task must be
    // claimable again and the two hands must be gone, although the first round ended with [[2],
    // [1, 0]].
    if (visit) expect(states()).toEqual([[1], [0, 0]]);
    hall.emitPlayerEvent('counted', player, { [TaskRequirement.hands]: 2 });
    request('claimActivityReward', { task_id: 31 });
    expect(states()).toEqual([[2], [1, 0]]);
  }
});
