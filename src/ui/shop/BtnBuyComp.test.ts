import { beforeEach, expect, test, vi } from 'vitest';
import { D } from '../../core/config/D.ts';
import { app } from '../../engine/app.ts';
import { settle } from '../../engine/clock.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { hub } from '../../hub.ts';
import { make } from '../kit/layout.ts';
import { BtnBuyComp, type Purchase } from './BtnBuyComp.ts';
import { buyBtn } from './buyBtn.ts';
import type { GoodsRow } from './goods.ts';

let button: BtnBuyComp;
/** Everything that leaves the button, in order. */
let sent: unknown[];
/** What the neighbours answer. */
let enough: boolean;
let advert: number;
let reply: { ret: number } | null;

const [DIAMOND, COIN, ACTIVITY, SHARE, AD, MONEY, FREE] = [1, 2, 99995, 99997, 99998, 99999, 0];
const goods = (id: number, row: Partial<GoodsRow>) => ({
  [id]: { goods_id: id, goods_name: '礼包', ...row } as GoodsRow,
});

beforeEach(() => {
  sent = [];
  enough = true;
  advert = 2;
  reply = { ret: 1 };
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
  };
  const tell =
    (name: string) =>
    (...args: unknown[]) =>
      void sent.push([name, ...args]);
  Object.assign(hub, {
    shopService: {
      buyItem: async (request: object) => {
        sent.push(['buyItem', request]);
        return reply;
      },
    },
    shopPayHelper: { callPay: tell('callPay') },
    PropHelper: {
      DiamondBuy_v2: (request: object, topUp: (goods: GoodsRow, act: object) => void, spend: () => void) => {
        sent.push(['diamonds', request]);
        if (enough) spend();
        else topUp(D.shopGoods[9]!, { act_id: 71, act_type: 7 });
      },
    },
    adHelper: {
      playAd: (scene: number, done: (result: number) => void) => {
        sent.push(['ad', scene]);
        done(advert);
      },
    },
    UiWaiting: { showWaiting: tell('wait'), hideWaiting: tell('go on') },
    UiToast: { showToast: tell('toast') },
  });
  button = make(buyBtn(), 'buy', app.scene.canvas).component(BtnBuyComp)!;
  return () => app.scene.canvas.removeChildren();
});

const texts = () =>
  button.node
    .componentsBelow(Label)
    .filter((label) => label.text && label.node.activeInTree)
    .map((label) => label.text);

test.each<[Purchase, string[]]>([
  [{ goodsid: 1 }, ['60购买', '特惠']],
  [{ goodsid: 2 }, ['原价:80']],
  [{ goodsid: 3, btnStr: '' }, ['6元', '原价:12元']],
  [{ goodsid: 4 }, ['广告获取']],
  [{ goodsid: 5 }, ['分享获取']],
  [{ goodsid: 6 }, ['免费获取']],
  [{ goodsid: 7 }, []],
  [{ goodsid: 404 }, []],
])('%o shows %j, whatever it showed before', (purchase, shown) => {
  for (const goodsid of [3, 4, 1]) button.setData({ goodsid });
  button.setData(purchase);
  expect(texts()).toEqual(shown);
});

const request = { zen_ving_id: 0, act_id: 0, act_type: 0 };
const question = {
  goods_id: 1,
  desc: '购买<color=#94B668>礼包</c>',
  desc2: '充值后将自动购买当前商品，剩余钻石计入余额中',
};

test.each<[string, Purchase, () => void, unknown[]]>([
  ['free', { goodsid: 6 }, () => {}, [['buyItem', { ...request, goods_id: 6 }], 'bought']],
  [
    'refused, with a window of its own for the reward',
    { goodsid: 6, window_flag: 0, act_id: 3, act_type: 4, zen_ving_id: 5 },
    () => {
      reply = { ret: 0 };
    },
    [['buyItem', { zen_ving_id: 5, goods_id: 6, act_id: 3, act_type: 4, window_flag: 0 }], 'refused'],
  ],
  [
    'enough diamonds',
    { goodsid: 1 },
    () => {},
    [['diamonds', question], ['buyItem', { ...request, goods_id: 1 }], 'bought'],
  ],
  [
    'too few diamonds: what is bought after the payment goes with it',
    { goodsid: 1, act_id: 3, payparam: { from: 'vip' } },
    () => {
      enough = false;
    },
    [
      ['diamonds', question],
      [
        'callPay',
        {
          goods_id: 9,
          other_data: { real_price: 3000 },
          act_id: 71,
          act_type: 7,
          param: { from: 'vip', act_id: 3, act_type: 0, window_flag: 1, zen_ving_id: 0, new_target_id: 1 },
        },
        2,
      ],
    ],
  ],
  [
    'money',
    { goodsid: 3, act_id: 3, payparam: { act_id: 3 } },
    () => {},
    [['callPay', { goods_id: 3, other_data: { real_price: 600 }, act_id: 3, act_type: 0, param: { act_id: 3 } }]],
  ],
  [
    'an advertisement to its end',
    { goodsid: 4, adSceneType: 41 },
    () => {},
    [['wait', '加载中'], ['ad', 41], ['go on'], ['buyItem', { ...request, goods_id: 4 }], 'bought'],
  ],
  [
    'an advertisement closed early',
    { goodsid: 4 },
    () => {
      advert = 1;
    },
    [['wait', '加载中'], ['ad', 9], ['go on'], ['toast', '您已跳过广告，无法获得奖励']],
  ],
  ['to be shared', { goodsid: 5 }, () => {}, []],
  ['not now', { goodsid: 3, checkFunc: () => false }, () => {}, []],
])('%s', async (_, purchase, prepare, expected) => {
  prepare();
  const told = (word: string) => () => void sent.push(word);
  button.setData({ ...purchase, successCallBack: told('bought'), errorCallBack: told('refused') });
  button.onClick_Buy(purchase.goodsid);
  await settle();
  expect(sent).toEqual(expected);
});

test('a purchase is told to who started it, also when the cell sells something else by then', async () => {
  const [first, second] = [vi.fn(), vi.fn()];
  button.setData({ goodsid: 6, successCallBack: first });
  button.onClick_Buy(6);
  button.setData({ goodsid: 3, successCallBack: second });
  await settle();
  expect([first.mock.calls.length, second.mock.calls.length]).toEqual([1, 0]);
});
