/*
 * Checks that monthly activities reset when the month changes. Each test starts at noon on 31
 * October 2026, makes some progress or a purchase, and moves the virtual clock one day ahead.
 * Player events and handlers then run in November, and the tests compare the activity's data, the
 * player's mails or the result of a second purchase.
 */
import { expect, test } from 'vitest';
import { GetType } from '../../src/core/constants/miniGames.ts';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { ClaimScope } from '../../src/hall/activities/minigames/ladder/ladder.ts';
import { ClaimType } from '../../src/hall/activities/minigames/wheels/lottery.ts';
import { HallServer } from '../HallServer.ts';
import { completeOrder } from '../handlers/orders.ts';
import { playerData } from '../Players.ts';
import { TaskRequirement } from '../taskRequirement.ts';

const DAY = 86_400_000;
const LADDER = 2123;
const UNLOCK_GOODS = 2401;

/** A player who opens an activity on the last day of a month. */
function openActivity(act_id: number) {
  // `Date` counts months from 0, so 9 is October. Noon leaves a wide margin to both midnights, so
  // one `DAY` later is 1 November in any time zone.
  const time = setClock(new VirtualClock(new Date(2026, 9, 31, 12).getTime()));
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  const send = (name: 'getActivityDetail' | 'claimActivityReward', fields: object) =>
    hall.handlers[name]!({ hall, player, fields: { act_id, ...fields } } as never);
  const state = () => (send('getActivityDetail', {}) as { act_data: string }).act_data;
  return { time, hall, player, send, state };
}

test.each([
  ['集福', 2059, { seven_type: 1, seven_task_id: 1 }],
  ['对局奖励', LADDER, { receive_type: ClaimScope.ALL }],
  ['挖宝箱', 2134, { take_type: GetType.FREE }],
  ['花灯节', 1009, { task_id: 21, grade: 0 }],
  ['每日转盘', 2072, { reward_type: ClaimType.SPIN }],
])('%s starts over on the first day of the next month', (_, activity, fields) => {
  const { time, hall, player, send, state } = openActivity(activity);
  const before = state();
  hall.emitPlayerEvent('counted', player, { [TaskRequirement.hands]: 1 });
  send('claimActivityReward', fields);
  // Proves that the event and the claim changed something. Otherwise the last comparison would
  // succeed even without a reset.
  expect(state()).not.toBe(before);

  time.advance(DAY);
  // Without counts, this event adds no new progress that could make the state differ from
  // `before`.
  hall.emitPlayerEvent('counted', player, {});
  expect(state()).toBe(before);
});

test('rewards of 对局奖励 that the player has paid for, but not claimed, arrive by mail after the end of the month', () => {
  const { time, hall, player } = openActivity(LADDER);
  hall.emitPlayerEvent('counted', player, { [TaskRequirement.hands]: 1 });
  hall.emitPlayerEvent('sold', player, { goods_id: UNLOCK_GOODS } as never, 1);

  time.advance(DAY);
  // The second event would expose a duplicate mail, since the expected array must match in length.
  for (let event = 0; event < 2; event++) hall.emitPlayerEvent('counted', player, {});
  const mails = playerData<{ title: string; prop_info: object[] }[]>(player, 'mails', () => []);
  expect(mails.filter(({ title }) => title === '对局奖励')).toMatchObject([
    {
      prop_info: [
        { prop_id: 2, prop_num: 4000 },
        { prop_id: 901, prop_num: 1 },
      ],
    },
  ]);
});

test('players can unlock the superior rewards of 对局奖励 again in the next month', () => {
  const { time, hall, player } = openActivity(LADDER);
  const pay = () => {
    const reply = hall.handlers.placeOrder!({ hall, player, fields: { goods_id: UNLOCK_GOODS } } as never);
    const { data } = reply as { data?: string };
    return !!data && completeOrder(hall, player, JSON.parse(data).order_id);
  };
  // The second payment fails because the unlock is limited to one per month.
  expect([pay(), pay()]).toEqual([true, false]);

  time.advance(DAY);
  expect(pay()).toBe(true);
});
