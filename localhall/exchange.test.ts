/*
 * Exchanges prizes through a real hall server and a signed-in test client, then checks the error
 * ids, the prize list and the player's items. The tests share one player whose vouchers, fragments
 * and exchanged prizes carry over, so their order matters. Only the last test needs no server,
 * because it reads the award table directly.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { Hall } from '../src/core/wire/hallMessages.ts';
import { request } from '../src/net/request.ts';
import { TestClient } from '../testing/testClient.ts';
import { HallServer } from './HallServer.ts';
import { addItems, countOf } from './handlers/bagItems.ts';
import { COINS } from './items.ts';
import { awardList } from './tables/awardList.ts';
import { ExchangeError } from './tables/exchangeErrors.ts';

const [VOUCHERS, FRAGMENTS] = [10011, 10042];
const [RICE, CUP, TEASET, CLOTH, PHONE] = [303, 301, 304, 10101, 103];
const address = { name: '李小红', phone: 13812345678, location: '110000,-1,110101', address: '东街1号' };
const hall = new HallServer();
let client: TestClient;

/**
 * A function, because `client` is only assigned in `beforeAll`, after this line has run.
 */
const player = () => hall.players.find(client.uid)!;
/**
 * `more` is spread last, so a test can add an address or a `multiple` to the default fields.
 */
const exchange = async (prize_id: number, more = {}) =>
  (await request(Hall.exchangePrize, { prize_id, fromType: 0, window_flag: 1, ...more }))!.err_id;
const entryOf = async (prize: number) => {
  const reply = (await request(Hall.getPrizes))!;
  const { remain_stock, current_ex_count, can_ex } = reply.award_list.find(({ prize_id }) => prize_id === prize)!;
  return [remain_stock, current_ex_count, can_ex];
};

beforeAll(async () => {
  await hall.start();
  client = await TestClient.start(hall);
  // The items can only be added after the client has started, because the player is looked up by
  // its `uid`.
  addItems(hall, player(), [
    { prop_id: VOUCHERS, prop_num: 500 },
    { prop_id: FRAGMENTS, prop_num: 1000 },
  ]);
});
afterAll(async () => {
  client.stop();
  await hall.stop();
});

test('a delivered prize needs an address, counts toward the player’s limit and reduces the stock', async () => {
  expect(await entryOf(CUP)).toEqual([36, 0, 1]);
  expect(await exchange(CUP)).toBe(ExchangeError.NO_ADDRESS);
  expect(await exchange(CUP, { address })).toBe(0);
  expect(await exchange(CUP, { address })).toBe(ExchangeError.AT_LIMIT);
  // One cup costs 8 vouchers: 500 become 492, although two more requests were refused. This exact
  // count needs the test to run before others that spend vouchers.
  expect([await entryOf(CUP), countOf(player(), VOUCHERS)]).toEqual([[35, 1, 0], 492]);
  expect((await request(Hall.getPrizes))!.default_addr).toEqual(address);
});

test.each([
  ['a prize that is sold out is refused and costs nothing', RICE, { address }, ExchangeError.OUT_OF_STOCK],
  ['a prize for players of a higher level is refused and costs nothing', TEASET, { address }, ExchangeError.LOCKED],
  ['two copies of a skin are refused and cost nothing', CLOTH, { multiple: 2 }, ExchangeError.OWNED],
  ['more prizes than the limit allows are refused and cost nothing', PHONE, { multiple: 4 }, ExchangeError.AT_LIMIT],
  ['a request for zero prizes is refused and costs nothing', PHONE, { multiple: 0 }, ExchangeError.NO_SUCH_PRIZE],
])('%s', async (_, prize, more, error) => {
  // Compared with the counts after the request, so these cases don't depend on what earlier tests
  // have spent.
  const before = [VOUCHERS, FRAGMENTS].map((item) => countOf(player(), item));
  expect(await exchange(prize, more)).toBe(error);
  expect([VOUCHERS, FRAGMENTS].map((item) => countOf(player(), item))).toEqual(before);
});

test('a skin can only be exchanged once', async () => {
  // The second request is sent only after the first is answered. The first succeeds only if the
  // refused double exchange above left the skin unowned.
  expect([await exchange(CLOTH), await exchange(CLOTH)]).toEqual([0, ExchangeError.OWNED]);
  expect(countOf(player(), FRAGMENTS)).toBe(600);
});

test('players can’t win coins by exchanging them for vouchers and back', () => {
  const exchangeRate = (cost: number, prize: number) => {
    const award = awardList.rows.find(({ cost_item_id, item_id }) => cost_item_id === cost && item_id === prize)!;
    return award.item_num / award.cost_item_num;
  };
  // Multiplying both rates gives the coins left from one coin after a round trip. If 1000 coins
  // came back as 900, the product would be 0.9.
  expect(exchangeRate(COINS, VOUCHERS) * exchangeRate(VOUCHERS, COINS)).toBeLessThan(1);
});
