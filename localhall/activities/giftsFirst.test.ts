/*
 * Checks through the hall's request handlers when the offers for a first payment appear, moving a
 * virtual clock forward instead of waiting for the next day.
 */
import { expect, test } from 'vitest';
import { SCENE_TYPE } from '../../src/core/constants/SCENE_TYPE.ts';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { HallServer } from '../HallServer.ts';
import { handlers } from '../handlers/activities.ts';
import { completeOrder } from '../handlers/orders.ts';
import { goodsOf } from '../handlers/shop.ts';

const PACK = 1003;

test('the first top-up offer opens before the shop only while there is something to buy or to claim in it', () => {
  const time = setClock(new VirtualClock(new Date(2026, 9, 1, 12).getTime()));
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  const request = (name: 'claimActivityReward' | 'getSceneActivities', fields: object): any =>
    (handlers[name] as any)({ hall, player, fields });
  const isOffered = () => request('getSceneActivities', { scene_id: SCENE_TYPE.MISSING_DIAMONDS }).act_list.length > 0;
  const offers = [isOffered()];
  // Emitting the sale directly opens the three-day gift without going through an order.
  hall.emitPlayerEvent('sold', player, goodsOf(50001)!, 1);

  // Each round looks before and after the claim: there is a reward to take, then nothing until the
  // clock has moved on by a day. That gives the last four values of the expected list.
  for (const day_index of [1, 2]) {
    offers.push(isOffered());
    request('claimActivityReward', { act_id: PACK, day_index });
    offers.push(isOffered());
    time.advance(86_400_000);
  }

  expect(offers).toEqual([true, true, false, true, false]);
});

test('next to the hall’s games, there is always one offer, and none for the first top-up once the player has paid', () => {
  // The clock is set before the player is created, so that the registration falls on the virtual
  // day and the newcomer offer comes first.
  const time = setClock(new VirtualClock(new Date(2026, 9, 1, 12).getTime()));
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  const offered = () => {
    const fields = { scene_id: SCENE_TYPE.HALL_TOP_RIGHT };
    return (handlers.getSceneActivities as any)({ hall, player, fields }).act_list.map(({ act_name }: any) => act_name);
  };

  const offers = [offered()];
  time.advance(86_400_000);
  offers.push(offered());
  // The order is put in place by hand as unpaid. Completing it makes the player count as having
  // topped up, which rules out both offers for a first payment.
  player.more.orders = { diamonds: { goods_id: 101, other_data: '', isPaid: false } };
  completeOrder(hall, player, 'diamonds');
  offers.push(offered());
  expect(offers).toEqual([['首充礼包'], ['首充豪礼'], ['月下好礼']]);
});
