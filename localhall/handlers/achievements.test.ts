/*
 * Ends one winning hand on a virtual clock and checks, through a spy on the hall's pushes, which
 * achievements the player was told about.
 */
import { expect, test, vi } from 'vitest';
import { Hall } from '../../src/core/wire/hallMessages.ts';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { deskOf, games } from '../Desk.ts';
import { HallServer } from '../HallServer.ts';
import { openDesk } from './coinDesks.ts';

const [CHEAPEST_ROOM, BLOOD] = [1001, 4041];
const [FIRST_HAND, FIRST_WIN] = [411, 421];

test('achievements are announced after the hand that earned them, not after the next one', async () => {
  const time = setClock(new VirtualClock());
  games[BLOOD] = () => ({ handleRequest: () => {} });

  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  const push = vi.spyOn(hall, 'push');
  openDesk(hall, CHEAPEST_ROOM, [player]);

  const desk = deskOf(hall, player)!;
  desk.endHand(desk.players.map((uid) => (uid === player.user_id ? 300 : 0)));
  // The end of the hand only queues the check with `clock.after(0, …)`, so virtual time has to
  // pass before it runs.
  await time.pass(1);

  const announced = push.mock.calls.flatMap(([, message, content]) =>
    message === Hall.tasksCompleted ? (content as any).task_list : [],
  );
  // Other achievements may be announced as well, but these two must be among them.
  expect(announced).toEqual(expect.arrayContaining([{ id: FIRST_HAND }, { id: FIRST_WIN }]));
});
