/*
 * Checks that the limit on buying the seven-day pass follows the player's own cycle and not the
 * calendar week.
 */
import { expect, test } from 'vitest';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { HallServer } from '../HallServer.ts';
import { completeOrder } from '../handlers/orders.ts';
import { ShopError } from '../tables/shopErrors.ts';

const DAY = 86_400_000;
const UNLOCK_GOODS = 9811;

test('the paid bags of the seven-day pass can be unlocked once in each cycle, even twice in a calendar week', () => {
  // A Wednesday.
  const time = setClock(new VirtualClock(new Date(2026, 9, 7, 12).getTime()));
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  const order = () => (hall.handlers.placeOrder as any)({ hall, player, fields: { goods_id: UNLOCK_GOODS } });
  // The cycle has to start on this Wednesday. If it started with Monday's order, the pass would
  // still be sold out at the end.
  hall.emitPlayerEvent('entered', player);

  // Monday, the sixth day of the cycle.
  time.advance(5 * DAY);
  completeOrder(hall, player, JSON.parse(order().data).order_id);
  expect(order()).toMatchObject({ ret: 0, err_id: ShopError.SOLD_OUT });

  // Day 5 + 2 = 7 begins a new cycle, on the Wednesday after Monday's purchase.
  time.advance(2 * DAY);
  expect(order()).toHaveProperty('data');
});
