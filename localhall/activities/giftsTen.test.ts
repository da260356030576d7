/*
 * Buys the week card through the hall's own purchase handler, then moves a virtual clock across
 * the card's end.
 */
import { expect, test } from 'vitest';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { DAY } from '../days.ts';
import { HallServer } from '../HallServer.ts';
import { hasFreeStamina } from '../handlers/bagItems.ts';

test('the weekly card gives unlimited stamina for seven days', async () => {
  const time = setClock(new VirtualClock());
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  hall.handlers.buyGoods!({ hall, player, fields: { goods_id: 121001 } } as never);

  // Stops one second before the end; the 2000 ms below lead one second past it.
  await time.pass(1000 * (7 * DAY - 1));
  expect(hasFreeStamina(player)).toBe(true);
  await time.pass(2000);
  expect(hasFreeStamina(player)).toBe(false);
});
