/*
 * Checks that the relief coins announced by the activity's details are the ones a claim pays out,
 * with and without a VIP bonus.
 */
import { expect, test } from 'vitest';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { HallServer } from '../HallServer.ts';
import { handlers } from '../handlers/activities.ts';

const RELIEF = 1074;

test.each([0, 2])(
  'a player of VIP level %i gets as many relief coins as announced, including the VIP bonus',
  (level) => {
    setClock(new VirtualClock());

    const hall = new HallServer();
    const player = hall.players.createPlayer('guest', 'a');
    // With 3000 coins or more the claim would be refused, so the player starts with none.
    Object.assign(player.user, { gold_bean: 0, vip_level: level });

    const request = (name: 'getActivityDetail' | 'claimActivityReward', fields: object): any =>
      (handlers[name] as any)({ hall, player, fields });
    const { receive_num, vip_value, multiple } = JSON.parse(request('getActivityDetail', { act_id: RELIEF }).act_data);

    expect([receive_num, vip_value]).toEqual([3000 + 500 * level, 500 * level]);
    request('claimActivityReward', { act_id: RELIEF, advert: 1 });
    // At level 2, 3000 + 1000 = 4000 coins are announced, and the advertisement doubles them to
    // 8000.
    expect(player.user.gold_bean).toBe(receive_num * multiple);
  },
);
