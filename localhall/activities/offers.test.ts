import { expect, test } from 'vitest';
import { SCENE_TYPE } from '../../src/core/constants/SCENE_TYPE.ts';
import { useClock, VirtualClock } from '../../src/engine/clock.ts';
import { HallServer } from '../HallServer.ts';
import { handlers } from '../handlers/activities.ts';
import { COINS, CRYSTALS } from '../items.ts';

const [RELIEF, CHEAP_COINS] = [1074, 1004];

test.each([
  ['coins', 80_000, COINS, 79_000, [CHEAP_COINS]],
  ['more coins than the offer has', 80_000, COINS, 220_000, []],
  ['coins, and has hardly any', 100, COINS, 220_000, [RELIEF]],
  ['another currency', 100, CRYSTALS, 60, []],
])('before a room who lacks %s is offered what helps him', (_, coins, prop_id, prop_num, expected) => {
  useClock(new VirtualClock());
  const hall = new HallServer();
  const player = hall.players.make('guest', 'a');
  player.user.gold_bean = coins;
  const parameters = { prop_id: String(prop_id), prop_num: String(prop_num) };
  const fields = { scene_id: SCENE_TYPE.TYPE_1, parameters };
  const { act_list } = (handlers[108021] as any)({ hall, player, fields });
  expect(act_list.map(({ act_id }: { act_id: number }) => act_id)).toEqual(expected);
});
