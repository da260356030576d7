/*
 * Checks refills from the client's side: a real hall server and a test client run for the whole
 * file, and requests go through the client while the tests set balances directly on the server's
 * player object. Both tests use the same player, so cards left by the first are still there in the
 * second.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { Hall } from '../src/core/wire/hallMessages.ts';
import { request } from '../src/net/request.ts';
import { TestClient } from '../testing/testClient.ts';
import { HallServer } from './HallServer.ts';
import { addItems, countOf } from './handlers/bagItems.ts';
import { COINS } from './items.ts';

const [REFILLS, REFILL, CARD, LARGE_CARD] = [1916, 116001, 951, 952];
const hall = new HallServer();
let client: TestClient;

beforeAll(async () => {
  await hall.start();
  client = await TestClient.start(hall);
});
afterAll(async () => {
  client.stop();
  await hall.stop();
});

test('a bought refill tops up the player’s coins each time they are low, but not while there are enough', async () => {
  const player = hall.players.find(client.uid)!;
  const balances = () => [countOf(player, COINS), countOf(player, CARD)];

  player.user.gold_bean = 0;
  expect((await request(Hall.buyGoods, { goods_id: REFILL }))!.err_id).toBe(0);

  const { act_data } = (await request(Hall.getActivityDetail, { act_id: REFILLS, room_lv: '1' }))!;
  expect(JSON.parse(act_data)).toMatchObject({
    add_prop: [{ prop_id: COINS, prop_num: 20_000 }],
    enjoy_data: [{ shop_id: REFILL, use_count: 1 }],
  });
  expect(balances()).toEqual([20_000, 4]);

  const requestRefill = async () => (await request(Hall.refillBalance, { ruletype: 0, type: 0 }))!;
  expect(await requestRefill()).toMatchObject({ count: 4, reward: [] });
  // The top-up is the gap to 20,000, not a fixed amount: 20,000 - 500 = 19,500. It uses one card,
  // whereas the request before it, made at a full balance, used none.
  player.user.gold_bean = 500;
  expect(await requestRefill()).toMatchObject({ count: 3, reward: [{ prop_id: COINS, prop_num: 19_500 }] });
  expect(balances()).toEqual([20_000, 3]);
});

test('a player with two kinds of refills gets the higher amount, even if the balance is enough for the other kind', async () => {
  const player = hall.players.find(client.uid)!;
  // 30,000 is above the 20,000 of the smaller kind, which alone would give nothing. The expected
  // 20,000 coins therefore come from the large card, which fills up to 50,000 and is used up.
  player.user.gold_bean = 30_000;
  addItems(hall, player, [
    { prop_id: CARD, prop_num: 1 },
    { prop_id: LARGE_CARD, prop_num: 1 },
  ]);

  const reply = await request(Hall.refillBalance, { ruletype: 0, type: 0 });
  expect(reply!.reward).toEqual([{ prop_id: COINS, prop_num: 20_000 }]);
  expect(countOf(player, LARGE_CARD)).toBe(0);
});
