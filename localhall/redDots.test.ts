import { expect, test, vi } from 'vitest';
import { ActivityAction } from '../src/core/wire/hall/activities.ts';
import { Hall } from '../src/core/wire/hallMessages.ts';
import { setClock, VirtualClock } from '../src/engine/clock.ts';
import { RecordType } from '../src/hall/activities/signIn/sevenDays.ts';
import { deskOf, games } from './Desk.ts';
import { HallServer } from './HallServer.ts';
import { handlers, waitingFor } from './handlers/activities.ts';
import { addItems } from './handlers/bagItems.ts';
import { openDesk } from './handlers/coinDesks.ts';
import { resetDots, sendWaitingDots } from './redDots.ts';

const DAILY_TASKS = 1008;
const LIVE_STREAMS = 2502;
const DICE_GAME = 905;
const DIE = 11102;
const JIGSAW = 2118;
/** The window for returning players, and a sign-in that it lists. */
const WELCOME = 1119;
const WELCOME_SIGN_IN = 1082;

test('the red dots of activities match the waiting rewards after each hand, claim, live stream and move in a game, and in a new month', () => {
  const time = setClock(new VirtualClock(new Date(2026, 9, 9, 12).getTime()));
  games[4041] = () => ({ handleRequest: () => {} });

  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  /** Red-dot counts by activity, added up as the client does. */
  const dots: Record<number, number> = {};
  const add = (activity: number, count: number) => {
    dots[activity] = Math.max(0, (dots[activity] ?? 0) + count);
  };

  vi.spyOn(hall, 'push').mockImplementation((_, message, content) => {
    // The client ignores changes to counts that it hasn't received yet.
    if (message === Hall.collectionTaskCompleted && content.act_id in dots) add(content.act_id, 1);
    const { act_list = [], red_num } = message === Hall.redDotsChanged ? JSON.parse(content.data) : {};
    for (const [at, activity] of act_list.entries()) add(activity, red_num[at]);
  });

  const waiting = () => Object.fromEntries(waitingFor(player).map(({ act_id, count }) => [act_id, count]));
  const play = () => {
    openDesk(hall, 1001, [player]);
    const desk = deskOf(hall, player)!;
    desk.endHand(desk.players.map((uid) => (uid === player.user_id ? 900 : 0)));
  };

  hall.emitPlayerEvent('entered', player);
  resetDots(hall, player);
  sendWaitingDots(hall, player, waitingFor(player));
  const first = waiting();

  for (let hand = 1; hand <= 10; hand++) {
    play();
    expect(dots).toEqual(waiting());
  }

  expect(dots[DAILY_TASKS]).toBeGreaterThan(first[DAILY_TASKS] ?? 0);

  const call = { hall, player } as any;
  const { act_data } = handlers.getActivityDetail!({ ...call, fields: { act_id: DAILY_TASKS } }) as {
    act_data: string;
  };
  const { task_id, status } = JSON.parse(act_data).task_list.find((task: any) => task.status.includes(1));

  handlers.claimActivityReward!({ ...call, fields: { act_id: DAILY_TASKS, task_id, grade: status.indexOf(1) } });
  add(DAILY_TASKS, -1);
  play();
  expect(dots).toEqual(waiting());

  // Rewards in the window for returning players also count for the button that opens it. Three are left after this one.
  const firstDay = { act_id: WELCOME_SIGN_IN, seven_reward_type: RecordType.DAY, new_day_index: 1 };
  handlers.claimActivityReward!({ ...call, fields: firstDay });
  add(WELCOME_SIGN_IN, -1);
  expect([dots[WELCOME], dots]).toEqual([3, waiting()]);

  // A live stream can complete tasks while no hand is played.
  const fields = { act_id: LIVE_STREAMS, action_type: ActivityAction.STREAM_BEGUN };
  for (let streams = 1; streams <= 2; streams++) handlers.reportActivityAction!({ ...call, fields });
  expect([dots[LIVE_STREAMS], dots]).toEqual([1, waiting()]);

  // The dice can also be used in the other dice game.
  addItems(hall, player, [{ prop_id: DIE, prop_num: 2 }]);
  play();
  const roll = { act_id: DICE_GAME, action_type: ActivityAction.ROLL, index: 0 };
  handlers.reportActivityAction!({ ...call, fields: roll });
  expect(dots).toEqual(waiting());

  // Uncovering three parts of the jigsaw brings a reward. After each move, the client computes its count itself.
  for (let puzzle_index = 0; puzzle_index < 3; puzzle_index++) {
    const uncover = { act_id: JIGSAW, action_type: ActivityAction.UNLOCK_PIECE, puzzle_index };
    handlers.reportActivityAction!({ ...call, fields: uncover });
    dots[JIGSAW] = waiting()[JIGSAW]!;
  }
  play();
  expect(dots).toEqual(waiting());

  time.advance(new Date(2026, 10, 1).getTime() - time.now());
  hall.emitPlayerEvent('newDay', player);
  expect(dots).toEqual(waiting());
});
