/*
 * Checks how hands, logins, used items and claims change a player's task progress, claim status
 * and red dot. Requests go straight to the handlers, while logins, new days and used items are
 * emitted as player events. The first test is one long sequence on a virtual clock, so each
 * expectation depends on all the steps before it.
 */
import { expect, test } from 'vitest';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { c10_prop_id } from '../../src/puzzles/maketen/c10_prop_id.ts';
import { STAMINA } from '../../src/puzzles/shared/propIds.ts';
import { trackRedDot } from '../../testing/pushedDot.ts';
import { ChangeReason } from '../changeReasons.ts';
import { deskOf, games } from '../Desk.ts';
import { HallServer } from '../HallServer.ts';
import { COINS } from '../items.ts';
import { seconds } from '../Players.ts';
import { resetDots } from '../redDots.ts';
import { sendTaskDots } from '../taskDots.ts';
import { tasksOf } from '../taskStates.ts';
import { openDesk } from './coinDesks.ts';
import { handlers as privacy } from './privacy.ts';
import { handlers } from './tasks.ts';

const DAY = 86_400_000;
const [CHEAPEST_ROOM, BLOOD] = [1001, 4041];
const [LOGIN, COIN_HANDS, FRIENDS_HANDS, COINS_WON] = [101, 102, 104, 105];
const [WEEK_LOGINS, WEEK_HANDS, TEN_HANDS] = [201, 202, 301];
const [TEN_GAMES, TEN_PROPS] = [802, 803];
/** The `type` of a request for the records of a player's items. */
const ITEM_RECORDS = 2;

test('hands advance the tasks, claimed daily tasks start again the next day, and the red dot shows how many can be claimed', () => {
  // A Friday, so Monday is three days later.
  const time = setClock(new VirtualClock(new Date(2026, 9, 9, 12).getTime()));
  // The stub needs no rules, because `play` ends every hand itself with a fixed score.
  games[BLOOD] = () => ({ handleRequest: () => {} });

  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  const dot = trackRedDot(hall, 'task_day');
  const request = (name: 'getTasks' | 'claimTask', fields: object): any =>
    (handlers[name] as any)({ hall, player, fields });
  // Maps task ids to progress and status: 0 is unfinished, 1 claimable, 2 claimed. Tasks without
  // progress are dropped, so they read as undefined below.
  const tasks = () =>
    Object.fromEntries(
      [1, 2, 3]
        .flatMap((task_type) => request('getTasks', { task_type }).task_list)
        .filter(({ progress }) => progress)
        .map(({ id, progress, status }) => [id, [progress, status]]),
    );

  const play = (score: number) => {
    openDesk(hall, CHEAPEST_ROOM, [player]);
    const desk = deskOf(hall, player)!;
    desk.endHand(desk.players.map((uid) => (uid === player.user_id ? score : 0)));
  };

  hall.emitPlayerEvent('entered', player);
  resetDots(hall, player);
  sendTaskDots(hall, player);
  expect([tasks(), dot()]).toMatchObject([{ [LOGIN]: [1, 1], [WEEK_LOGINS]: [1, 0] }, 1]);

  // Only winnings count towards `COINS_WON`: 700 + 0 + 300 = 1000, as the loss adds nothing.
  for (const score of [700, -500, 300]) play(score);
  expect(tasks()).toMatchObject({
    [LOGIN]: [1, 1],
    [COIN_HANDS]: [3, 1],
    [COINS_WON]: [1000, 0],
    [WEEK_LOGINS]: [1, 0],
    [WEEK_HANDS]: [3, 0],
    [TEN_HANDS]: [3, 0],
  });
  expect(tasks()[FRIENDS_HANDS]).toBeUndefined();
  // The login task and the task for three hands can now be claimed.
  expect(dot()).toBe(2);

  const coins = player.user.gold_bean;
  // Claims twice: the second request is refused because the task is already claimed, so 3000 coins
  // are paid once.
  for (const _ of 'ab') request('claimTask', { task_id: COIN_HANDS });
  expect([player.user.gold_bean - coins, tasks()[COIN_HANDS], dot()]).toEqual([3000, [3, 2], 1]);

  request('claimTask', { task_id: LOGIN });

  // Must be read before the clock moves, since the new day makes the login task claimable again.
  const left = dot();
  time.advance(DAY);
  hall.emitPlayerEvent('newDay', player);
  expect([left, dot()]).toEqual([0, 1]);
  // Saturday is in the same week, so the weekly counts go on.
  expect(tasks()).toMatchObject({ [LOGIN]: [1, 1], [WEEK_LOGINS]: [2, 0], [WEEK_HANDS]: [3, 0], [TEN_HANDS]: [3, 0] });
  expect([tasks()[COIN_HANDS], dot()]).toEqual([undefined, 1]);
  for (let hand = 0; hand < 3; hand++) play(0);
  expect([tasks()[COIN_HANDS], dot()]).toEqual([[3, 1], 2]);

  // From Saturday to Monday, a new week. No event is emitted here: `getTasks` itself starts the
  // new period and counts the login. `TEN_HANDS` isn't reset and keeps 3 + 3 hands.
  time.advance(2 * DAY);
  expect([tasks()[WEEK_LOGINS], tasks()[WEEK_HANDS], tasks()[TEN_HANDS]]).toEqual([[1, 0], undefined, [6, 0]]);
});

test('the stamina that a make-ten game costs doesn’t count as a used item', () => {
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  // One entry of six stamina is one game, because entries are counted, not amounts. For other
  // make-ten items, the amounts are added up.
  hall.emitPlayerEvent('used', player, [{ prop_id: STAMINA, prop_num: 6 }]);
  hall.emitPlayerEvent('used', player, [{ prop_id: c10_prop_id.tip, prop_num: 1 }]);
  const { progress } = tasksOf(player);
  expect([progress[TEN_GAMES], progress[TEN_PROPS]]).toEqual([1, 1]);
});

test('the reward for a task is listed in the player’s item records', () => {
  const time = setClock(new VirtualClock());
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  handlers.claimTask!({ hall, player, fields: { task_id: LOGIN } } as never);

  time.advance(1000);
  const fields = { type: ITEM_RECORDS, begin_time: 0, end_time: seconds(), count: 5 };
  const { values } = privacy.getPrivacyRecords!({ hall, player, fields } as never) as { values: unknown[][] };
  expect(values.map(([_time, ...details]) => details)).toEqual([[ChangeReason.TASK, COINS, 1000]]);
});
