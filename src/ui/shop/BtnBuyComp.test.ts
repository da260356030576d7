/*
 * Builds a real buy button in the scene and checks the texts it shows for various goods and what a
 * tap passes on to the purchase. Before each test, the goods table and the services in `hub` are
 * replaced by small fakes, so neither a server nor pictures are needed. The fake `buy` and the
 * recorded callbacks both write to `sent`, whose order therefore shows that a callback follows its
 * purchase.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { D } from '../../core/config/D.ts';
import { app } from '../../engine/app.ts';
import { flushPromises } from '../../engine/clock.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { hub } from '../../hub.ts';
import { buildNode } from '../kit/layout.ts';
import { BtnBuyComp, type ForSale } from './BtnBuyComp.ts';
import { buyBtn } from './buyBtn.ts';
import type { GoodsRow } from './goods.ts';

let button: BtnBuyComp;
/** The purchases that the button has started, and the names of the callbacks that were called. */
let sent: unknown[];

const [DIAMOND, COIN, ACTIVITY, SHARE, AD, MONEY, FREE, TICKET] = [1, 2, 99995, 99997, 99998, 99999, 0, 3050];
/**
 * The cast allows rows without the columns that these tests don't use, such as `goods_nums`.
 */
const goods = (id: number, row: Partial<GoodsRow>) => ({
  [id]: { goods_id: id, goods_name: '礼包', ...row } as GoodsRow,
});

beforeEach(() => {
  sent = [];
  D.shopGoods = {
    ...goods(1, { currency: DIAMOND, goods_price: 60, goods_info: '特惠' }),
    ...goods(2, { currency: DIAMOND, goods_price: 0, dash_price: 80 }),
    ...goods(3, { currency: MONEY, goods_price: 600, dash_price: 1200 }),
    ...goods(4, { currency: AD }),
    ...goods(5, { currency: SHARE }),
    ...goods(6, { currency: FREE }),
    ...goods(7, { currency: COIN, goods_price: 9 }),
    ...goods(8, { currency: ACTIVITY }),
    ...goods(9, { currency: MONEY, goods_price: 3000 }),
    ...goods(10, { currency: TICKET, goods_price: 120_000 }),
  };

  // Goods 3 are answered without a reply, like a payment whose result is still to come, and goods
  // 6 are refused. The other goods are bought at once.
  const buy = async (goodsId: number, options: object) => {
    sent.push([goodsId, options]);
    if (goodsId === 3) return { is: 'bought' };
    return goodsId === 6 ? { is: 'refused', reply: { ret: 0 } } : { is: 'bought', reply: { ret: 1 } };
  };

  hub.shopManager = { buy } as never;
  hub.util_ui = { setStatic: async () => false } as never;
  button = buildNode(buyBtn(), 'buy', app.scene.canvas).component(BtnBuyComp)!;

  // Vitest calls the returned function after each test, so no button stays on the canvas for the
  // next one.
  return () => app.scene.canvas.removeChildren();
});

/**
 * Hidden labels must be left out, because the button also writes texts into hidden parts: with a
 * price of 0, goods 2 still get "0购买" on an inactive node.
 */
const texts = () =>
  button.node
    .componentsBelow(Label)
    .filter((label) => label.text && label.node.activeInTree)
    .map((label) => label.text);

// Money is in hundredths, so 600 becomes "6元". An empty `btnStr` drops the "购买" after it, whereas
// a missing one doesn't.
test.each<[ForSale, string[]]>([
  [{ goodsid: 1 }, ['60购买', '特惠']],
  [{ goodsid: 1, price: 30 }, ['30购买', '特惠']],
  [{ goodsid: 2 }, ['原价:80']],
  [{ goodsid: 3, btnStr: '' }, ['6元', '原价:12元']],
  [{ goodsid: 9, dash_price: -1 }, ['30元购买']],
  [{ goodsid: 4 }, ['广告获取']],
  [{ goodsid: 5 }, ['分享获取']],
  [{ goodsid: 6 }, ['免费获取']],
  [{ goodsid: 7 }, ['9购买']],
  [{ goodsid: 8 }, []],
  [{ goodsid: 10, dash_price: 200_000 }, ['12万购买', '原价:20万']],
  [{ goodsid: 404 }, []],
])('a buy button for %o shows %j, whatever it showed before', (purchase, shown) => {
  // These goods fill different parts first: two prices, an offer, then a price with a tip. A part
  // that `setData` failed to reset would appear among the texts.
  for (const goodsid of [3, 4, 1]) button.setData({ goodsid });
  button.setData(purchase);
  expect(texts()).toEqual(shown);
  expect(button.node.child('bg')!.active).toBe(shown.length > 0);
});

test.each<[string, ForSale, unknown[]]>([
  [
    'a buy button passes all options that its window has set to the purchase',
    { goodsid: 1, window_flag: 0, autobuy: false, act_id: 3, act_type: 4, zen_ving_id: 5, payparam: { from: 'vip' } },
    [
      [
        1,
        {
          window_flag: 0,
          autobuy: false,
          activity: { act_id: 3, act_type: 4 },
          zen_ving_id: 5,
          payparam: { from: 'vip' },
        },
      ],
      'bought',
    ],
  ],
  [
    'a buy button uses the advertisement that its window has set',
    { goodsid: 4, adSceneType: 41 },
    [[4, { advert: { scene: 41 } }], 'bought'],
  ],
  ['a buy button reports a refused purchase to its window', { goodsid: 6 }, [[6, {}], 'refused']],
  ['a buy button doesn’t report a payment to its window, because a push message does', { goodsid: 3 }, [[3, {}]]],
  [
    'a buy button does nothing if the goods are earned by inviting friends and its window hasn’t set how to invite them',
    { goodsid: 5 },
    [],
  ],
  ['a buy button buys goods that cost coins', { goodsid: 7 }, [[7, {}], 'bought']],
  ['a buy button doesn’t buy goods of an activity', { goodsid: 8 }, []],
  ['a buy button buys nothing if its window’s `checkFunc` returns false', { goodsid: 3, checkFunc: () => false }, []],
])('%s', async (_, purchase, expected) => {
  // Records just the name of the callback and ignores the reply that it receives.
  const record = (word: string) => () => void sent.push(word);
  button.setData({ ...purchase, successCallBack: record('bought'), errorCallBack: record('refused') });
  void button.onClick_Buy(purchase.goodsid);
  await flushPromises();
  // Options that a case doesn't list may differ: the button also adds an `activity` with zeros and
  // an `advert` with its owner, yet `{}` matches.
  expect(sent).toMatchObject(expected);
  // An additional entry fails the test, for example a callback after the payment for goods 3.
  expect(sent).toHaveLength(expected.length);
});

test('a buy button for goods that are earned by inviting friends stays visible where this isn’t possible, and says so', async () => {
  const toasts: string[] = [];
  hub.UiToast = { showToast: (text: string) => toasts.push(text) } as never;
  // Even an empty `share` counts as a way to invite friends, so the tap gets past the silent
  // return for goods 5 and reaches the message.
  button.setData({ goodsid: 5, share: {} });
  expect(texts()).toEqual(['分享获取']);

  await button.onClick_Buy(5);
  expect([sent, toasts]).toEqual([[], ['当前平台暂不支持分享']]);
});

test('the result of a purchase calls the callback that was set when the purchase started, even if the button sells other goods by then', async () => {
  const [first, second] = [vi.fn(), vi.fn()];
  button.setData({ goodsid: 1, successCallBack: first });
  // Not awaited, so that the button gets other goods while the purchase is still running.
  // `onClick_Buy` has read its callbacks before it first waits.
  void button.onClick_Buy(1);
  button.setData({ goodsid: 3, successCallBack: second });
  await flushPromises();
  expect([first.mock.calls.length, second.mock.calls.length]).toEqual([1, 0]);
});
