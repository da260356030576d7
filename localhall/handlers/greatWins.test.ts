/*
 * Plays hands on a real hall under a virtual clock and reads the announcements from a spy on
 * `push`. One test ends hands with chosen patterns and scores, moving between table, hall and
 * pause; the other lets a story hand play itself out.
 */
import { expect, test, vi } from 'vitest';
import { SCENE_TYPE } from '../../src/core/constants/SCENE_TYPE.ts';
import { Hall } from '../../src/core/wire/hallMessages.ts';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { STORY_ROOM } from '../../src/services/rooms/storyRoom.ts';
import { deskOf } from '../Desk.ts';
import { HallServer } from '../HallServer.ts';
import type { Player } from '../Players.ts';
import { openDesk } from './coinDesks.ts';
import { winsOf } from './hands.ts';

const BLOOD_BATTLE = 1001;

test('everybody hears of a great win once: players in the hall at once, and those at the table when they return', async () => {
  const time = setClock(new VirtualClock());
  const hall = new HallServer();
  const [one, other, third] = ['a', 'b', 'c'].map((account) => hall.players.createPlayer('guest', account));
  const push = vi.spyOn(hall, 'push');
  // Emptying the recorded calls with `splice(0)` makes each check see just the pushes since the
  // previous one.
  const announcements = () =>
    push.mock.calls.splice(0).flatMap(([uid, message, content]) => {
      return message === Hall.announcementReceived ? [[uid, (content as { attr: unknown[] }).attr]] : [];
    });

  const playHand = (pattern: string) => {
    openDesk(hall, BLOOD_BATTLE, [one!, other!]);
    const desk = deskOf(hall, one!)!;
    const seat = desk.players.indexOf(other!.user_id);
    // The first name matches no great pattern, so the second one decides whether the win is
    // announced.
    desk.wins.set(seat, { times: 4, tiles: '', names: ['自摸', pattern] });
    desk.endHand(desk.players.map((_, index) => (index === seat ? 900 : -300)));
  };
  const returnToHall = async () => {
    const fields = { scene_id: SCENE_TYPE.HALL };
    for (const player of [one, other, third])
      await hall.handlers.getSceneActivities!({ hall, player, fields } as never);
  };

  const win = [other!.user.name, 4041, '清一色', 900];
  playHand('平胡');
  expect(announcements()).toEqual([]);
  // The plain win before this started no pause, so this one is announced although no virtual time
  // has passed.
  playHand('清一色');
  expect(announcements()).toEqual([[third!.user_id, win]]);
  await returnToHall();
  // The first return removed both players from `unheard`, so this second one must add nothing to
  // the list below.
  await returnToHall();
  expect(announcements()).toEqual([one, other].map((player) => [player!.user_id, win]));

  // Soon afterwards, another win isn't announced.
  playHand('七对');
  await returnToHall();
  expect(announcements()).toEqual([]);
  // Longer than the pause of 180,000 ms. The next win then reaches just the third player at once.
  time.advance(600_000);
  playHand('七对');
  expect(announcements()).toHaveLength(1);
});

test('the great hand that every new player wins in the story isn’t announced', () => {
  const time = setClock(new VirtualClock());
  const hall = new HallServer();
  const [newPlayer] = ['a', 'b'].map((account) => hall.players.createPlayer('guest', account)) as [Player, Player];
  const push = vi.spyOn(hall, 'push');

  hall.handlers.startStoryHand!({ hall, player: newPlayer, fields: { room_id: STORY_ROOM } } as never);
  time.advance(600_000);
  // Without a won hand, the missing announcement would prove nothing.
  expect(winsOf(newPlayer)).toBe(1);
  expect(push.mock.calls.map(([, message]) => message)).not.toContain(Hall.announcementReceived);
});
