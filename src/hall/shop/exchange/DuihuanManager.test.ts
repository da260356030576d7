/*
 * Tests DuihuanManager against a fake hall with preset replies. Rewards and the two window events
 * are written to `received` in the order they occur, so one comparison checks both content and
 * sequence, while toasts are collected by the fake hall.
 */
import { beforeEach, expect, test } from 'vitest';
import { FakeHall } from '../../../../testing/fakeHall.ts';
import { D } from '../../../core/config/D.ts';
import { combineStops } from '../../../core/events/combineStops.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { hub } from '../../../hub.ts';
import type { AwardRow } from './awards.ts';
import { DuihuanManager } from './DuihuanManager.ts';

const [COINS, CUP, SUMMON] = [1, 2, 3];
const address = { name: '李小红', phone: 13812345678, location: '110000,-1,110101', address: '东街1号' };

let hall: FakeHall;
let manager: DuihuanManager;
/**
 * Read anew for each exchange request, so a test can replace it after the setup.
 */
let response: object;
let received: string[];

beforeEach(() => {
  response = { ret: 1, err_id: 0, reward: [{ prop_id: 2, prop_num: 60000 }] };
  received = [];
  // Prize 99 has no row in the award list below, so the manager has to leave it out of its pages.
  hall = new FakeHall({
    getPrizes: { ret: 1, err_id: 0, award_list: [COINS, CUP, SUMMON, 99].map((prize_id) => ({ prize_id })) },
    exchangePrize: () => response,
    saveAddress: { ret: 1, err_id: 0 },
  });

  // Item IDs differ from prize IDs by 30, so mixing them up would be noticed: the cup is prize 2
  // but item 32.
  const row = (prize_id: number, page_id: number, prize_type = 1) =>
    ({ prize_id, page_id, prize_type, item_id: prize_id + 30, item_num: 1 }) as AwardRow;
  D.awardList = { [COINS]: row(COINS, 1), [CUP]: row(CUP, 1, 2), [SUMMON]: row(SUMMON, 101) };
  D.errorCode = { 7: { errorInfo: '奖品补货中' } } as never;
  hub.UiPropRewards = {
    showProp: (data: { props: object[] }, style = 'normal') => received.push(style, JSON.stringify(data.props)),
  } as never;
  manager = new DuihuanManager();

  // Vitest calls the returned function after each test, which removes the listeners before the
  // next setup adds new ones.
  return combineStops(
    manager.wake(),
    eventMananger.AddListener(EventName.duihuan_address_close, () => received.push('close')),
    eventMananger.AddListener(EventName.duihuan_layer_update, () => received.push('update')),
  );
});

test('prizes are grouped by page and cleared when the account changes', async () => {
  await manager.getDuihuanShopList();
  expect([...manager.duihuanMap].map(([page, prizes]) => [page, ...prizes.keys()])).toEqual([
    [1, COINS, CUP],
    [101, SUMMON],
  ]);

  eventMananger.sendEvent(EventName.on_account_change, 1, 2);
  expect(manager.duihuanMap.size).toBe(0);
});

test.each([
  ['a prize that is credited at once', COINS, null, ['normal', '[{"prop_id":2,"prop_num":60000}]']],
  ['a prize that is sent by post', CUP, address, ['realReward', '[{"prop_id":32,"prop_num":1}]']],
])(
  'a double tap on the exchange button exchanges %s only once, and the prize is shown',
  async (_, prize_id, recipient, shown) => {
    // Both calls start before either finishes. The first is already busy with its request when the
    // second checks, so the second returns without sending events.
    await Promise.all([manager.opDuihuan(recipient, { prize_id }), manager.opDuihuan(recipient, { prize_id })]);
    // The address window closes before the prizes are reloaded, and the update follows the reload.
    // A credited prize shows the server's reward, a posted one the item from the award list.
    expect(received).toEqual([...shown, 'close', 'update']);

    const [exchange, ...others] = hall.sent.filter(({ request }) => request === 'exchangePrize');
    expect([exchange, others]).toEqual([
      expect.objectContaining({
        prize_id,
        fromType: 0,
        window_flag: 0,
        multiple: 1,
        ...(recipient && { address: recipient }),
      }),
      [],
    ]);
  },
);

// Code 7 has a text in the error table. Code 8 has none, so the general message appears instead.
test.each([
  [7, '奖品补货中'],
  [8, '换购已达上限'],
])('an exchange refused with error %i shows a single message', async (err_id, message) => {
  response = { ret: 0, err_id };
  await manager.opDuihuan(null, { prize_id: COINS });
  expect([hall.toasts, received]).toEqual([[message], ['close', 'update']]);
});
