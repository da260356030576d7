/*
 * Checks how long a hand waits for a player without coins, on a virtual clock that the tests
 * advance by hand. One test builds `OutOfCoins` around a purse that stays at 0, the other uses the
 * instance of an opened desk and reports shop visits through the hall's handler. Both call
 * `register` before `wait`, because `wait` copies the broke seats once, when it starts.
 */
import { expect, test, vi } from 'vitest';
import { Hall } from '../../src/core/wire/hallMessages.ts';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { localDesk } from '../../testing/localDesk.ts';
import { deskOf } from '../Desk.ts';
import { HallServer } from '../HallServer.ts';
import { handlers } from '../handlers/activities.ts';
import { openDesk } from '../handlers/coinDesks.ts';
import { OutOfCoins } from './OutOfCoins.ts';

const AT_TABLE = 1000;
const BLOOD_BATTLE = 1001;

test('a player without coins who requests the offer of new coins again is told how long the other players still wait', () => {
  const time = setClock(new VirtualClock());
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  const desk = localDesk({ gameId: 401, players: [player.user_id] }, hall);
  // `goods_time` is a point in time in seconds, so the clock's milliseconds are converted before
  // subtracting.
  const secondsLeft = () => {
    const reply = (handlers.getActivityDetail as any)({ hall, player, fields: { act_id: AT_TABLE } });
    return JSON.parse(reply.act_data).goods_time - time.now() / 1000;
  };

  let isOver = false;
  const broke = new OutOfCoins(desk, { coinsOf: () => 0, eliminate: () => {} });

  broke.register(0);
  broke.wait(() => {
    isOver = true;
  });

  expect(secondsLeft()).toBe(55);
  time.advance(40_000);
  expect([secondsLeft(), isOver]).toEqual([15, false]);
  // After 40 + 15 = 55 seconds the default answer ends the wait and deletes its end time, so the
  // next request counts a full 55 seconds from now.
  time.advance(15_000);
  expect([secondsLeft(), isOver]).toEqual([55, true]);
});

// The end only moves if less than 30 seconds remain: max(55 - 0, 30) = 55, but max(55 - 50, 30) =
// 30.
test.each([
  ['right away', 0, 55],
  ['shortly before their time is over', 50, 30],
])(
  'the hand waits as long as announced for a player without coins who goes to the shop %s',
  (_, delay, secondsLeft) => {
    const time = setClock(new VirtualClock());
    const hall = new HallServer();
    const player = hall.players.createPlayer('guest', 'a');
    openDesk(hall, BLOOD_BATTLE, [player]);

    const desk = deskOf(hall, player)!;
    const push = vi.spyOn(hall, 'push');
    const isOut = () => push.mock.calls.some(([, message]) => message === Hall.playerOutOfCoins);
    // Has to precede `register`, which ignores seats that still have coins.
    player.user.gold_bean = 0;

    const { outOfCoins } = desk.game as any;
    outOfCoins.register(desk.players.indexOf(player.user_id));
    outOfCoins.wait(() => {});
    time.advance(1000 * delay);
    (hall.handlers.reportShopVisit as any)({ hall, player, fields: { desk_id: desk.id } });

    const wait_to = time.now() / 1000 + secondsLeft;
    expect(push).toHaveBeenCalledWith(player.user_id, Hall.deskPlayerWentShopping, { wait_to });
    time.advance(1000 * secondsLeft - 1);
    // Another visit doesn't make the others wait again.
    (hall.handlers.reportShopVisit as any)({ hall, player, fields: { desk_id: desk.id } });
    expect(isOut()).toBe(false);
    time.advance(1);
    expect(isOut()).toBe(true);
    desk.stop();
  },
);
