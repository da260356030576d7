import { expect, test } from 'vitest';
import { SCENE_TYPE } from '../../src/core/constants/SCENE_TYPE.ts';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { HallServer } from '../HallServer.ts';
import { handlers } from '../handlers/activities.ts';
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
  hall.emitPlayerEvent('sold', player, goodsOf(50001)!, 1);

  for (const day_index of [1, 2]) {
    offers.push(isOffered());
    request('claimActivityReward', { act_id: PACK, day_index });
    offers.push(isOffered());
    time.advance(86_400_000);
  }

  expect(offers).toEqual([true, true, false, true, false]);
});
