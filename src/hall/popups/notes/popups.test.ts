/*
 * Tests the quantity rules as plain functions and the popups as real forms on a virtual clock.
 * Before each test, the shared hub gets new UI services with a recorded toast and waiting overlay,
 * and tests then replace the services that their form calls. Forms are opened by name, driven
 * through click handlers and events, and checked after virtual milliseconds have passed.
 * Assertions that follow a request therefore need time.pass first.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { HallServer } from '../../../../localhall/HallServer.ts';
import { D } from '../../../core/config/D.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { setSession } from '../../../demo/setSession.ts';
import { app } from '../../../engine/app.ts';
import { setClock, VirtualClock } from '../../../engine/clock.ts';
import { log } from '../../../engine/log.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import type { BuyOptions } from '../../../services/shop/Buying.ts';
import '../../../ui/common/forms.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { closerOf } from '../../../ui/kit/elements/closeOnTap.ts';
import { createUiServices } from '../../../ui/uiServices.ts';
import './forms.ts';
import { limitQuantity, parseQuantity, type Quantity } from './quantity.ts';

// “0” consists of digits, so it is raised to 1 without a message. “150” is cut to 99 and “1a”
// fails the digit check, and both of these carry a message.
test.each<[string, Quantity]>([
  ['12', { count: 12 }],
  ['0', { count: 1 }],
  ['', { count: 1 }],
  ['150', { count: 99, fault: '达到最大购买数量' }],
  ['1a', { count: 1, fault: '请输入正确的数值!' }],
])('the text “%s” entered as the quantity results in %j', (input, quantity) => {
  expect(parseQuantity(input)).toEqual(quantity);
});

// 5 - 10 gives -5, which is raised to 1. The result has no message, unlike one above the maximum.
test('the buttons that reduce the quantity to buy never make it less than 1', () => {
  expect(limitQuantity(5 - 10)).toEqual({ count: 1 });
});

let time: VirtualClock;
let toasts: string[];
let waiting: boolean;

beforeEach(() => {
  time = setClock(new VirtualClock());
  toasts = [];
  waiting = false;
  Object.assign(hub, createUiServices(), {
    UiToast: { showToast: (text: string) => toasts.push(text) },
    UiWaiting: {
      // Showing the overlay returns the function that ends it, so the flag is true exactly between
      // these two calls.
      showWaiting: () => {
        waiting = true;
        return () => {
          waiting = false;
        };
      },
    },
  });
  vi.spyOn(log, 'write').mockImplementation(() => {});
  const stop = app.run();

  // Vitest runs the function returned by beforeEach after each test. It stops the app, empties the
  // canvas and restores the spies, so that no window or mock reaches the next test.
  return () => {
    stop();
    app.scene.canvas.removeChildren();
    vi.restoreAllMocks();
  };
});

/**
 * Calls the click handler directly with an empty event, so the handler must not read the event. A
 * node without a listener makes the test fail here.
 */
const tap = (node: Node) => node.component(UIEventListener)!.onClick!({} as never);

// ---- feedback

const chosen = { tempFilePath: 'tmp/a.b.png', size: 10 };
const addPicture = async (index: number) => {
  eventMananger.sendEvent(EventName.on_feedback_add_picture, index, [chosen]);
  await time.pass(10);
};

/**
 * Opens the form with a fake file system and HTTP helper. Each request is recorded in sent before
 * replies chooses its answer, so refused requests are counted as well.
 */
async function openFeedback(replies: (form: any) => object | null) {
  const sent: any[] = [];
  const readFile = ({ success }: any) => success({ data: 'AAAA' });

  Object.assign(hub, {
    miniGame: { getFileSystemManager: () => ({ readFile }) },
    httpHelper: {
      getForm: (com: number, task: number) => ({ com, task }),
      request: async (_url: string, form: any) => {
        sent.push(form);
        return replies(form);
      },
    },
  });

  const form = (await hub.uiManager.getUiFrmPromise('UiHallFeedback'))!;
  form.show();
  // A function rather than a value, so that each call reads the slots as they are at that moment.
  const filled = () => form.pictureArr.map(({ isFilled }) => isFilled);

  return { form, sent, filled };
}

test('the feedback form has one empty picture slot until all three are filled, and again after a picture was removed', async () => {
  const { filled } = await openFeedback(() => null);
  const seen = [filled()];
  for (const index of [0, 1, 2]) {
    await addPicture(index);
    seen.push(filled());
  }

  // Removing picture 1 and then picture 0 leaves the filled slots in front and a single empty one
  // at the end, whichever position was removed.
  for (const index of [1, 0]) {
    eventMananger.sendEvent(EventName.on_feedback_remove_picture, index);
    seen.push(filled());
  }

  expect(seen).toEqual([
    [false],
    [true, false],
    [true, true, false],
    [true, true, true],
    [true, true, false],
    [true, false],
  ]);
});

test('the feedback form reports missing input, then sends the text and the pictures, and reports pictures that failed to upload', async () => {
  setSession({ myUid: 7 });

  // Status 0 means success. Only the picture whose name ends in _1 gets 1, so one of two uploads
  // fails. The name is read for task 8 only, because the request with the text has none.
  const { form, sent } = await openFeedback(({ task, img_name }) => ({
    status: task === 8 && img_name.endsWith('_1') ? 1 : 0,
  }));

  // This text has nine characters and fails the length check. The next has exactly ten, so the
  // second tap gets as far as the check for pictures.
  form.inputInfo.text = '九个字九个字九个字';
  tap(form.btn_upload);
  form.inputInfo.text = '十个字的反馈十个字的';
  tap(form.btn_upload);
  expect(toasts).toEqual(['请您至少输入10个字以上，再进行保存', '上传需要携带图片']);
  await addPicture(0);
  await addPicture(1);
  tap(form.btn_upload);
  expect(waiting).toBe(true);
  await time.pass(100);

  // The first request lists the keys of all pictures. A key holds the user id, a number and the
  // picture's index. The path a.b.png yields .png, so the extension starts at the last dot.
  const keys = JSON.parse(sent[0].img_keys);
  expect(keys).toEqual([expect.stringMatching(/^7_\d+_0\.png$/), expect.stringMatching(/^7_\d+_1\.png$/)]);
  expect(sent.map(({ task }) => task)).toEqual([7, 8, 8]);
  expect([waiting, form.toast.active, form.lost.text]).toEqual([false, true, '有1张图片没有上传成功']);
  tap(form.btn_upload);
  await time.pass(100);
  expect(sent, 'the button is still visible below the thanks').toHaveLength(3);
  await time.pass(3500);
  expect(form.node.active).toBe(false);
});

test('feedback includes the game in which it was written, even if the player has left the table and returned to it', async () => {
  setSession({ goldSiteID: 1001, goldShowSiteID: 0, gameID: 4041 });

  const { form, sent } = await openFeedback(() => null);
  form.inputInfo.text = '十个字的反馈十个字的';
  await addPicture(0);
  tap(form.btn_upload);
  await time.pass(100);
  // The session outlives the test because beforeEach doesn't set it, so the table's id is
  // overwritten before the tests that follow.
  setSession({ goldSiteID: -1 });
  expect(sent).toMatchObject([{ source: '1', game_id: '4041' }]);
});

test('the feedback form stays open if the server doesn’t accept the text', async () => {
  const { form, sent } = await openFeedback(() => null);
  form.inputInfo.text = '十个字的反馈十个字的';
  await addPicture(0);
  tap(form.btn_upload);
  await time.pass(100);
  // The picture isn't sent after the text was refused, which is why there is only one request.
  expect([sent.length, waiting, form.node.active, toasts]).toEqual([1, false, true, ['上传失败,请稍后再试']]);
});

test('the local server accepts a picture that was listed with the feedback’s text, but only once', () => {
  const { calls, players } = new HallServer();
  const player = players.createPlayer('guest', 'someone');
  const call = (name: 'sendFeedback' | 'sendFeedbackPicture', fields: object) =>
    calls[name]!({ fields, player } as never).status;
  expect(call('sendFeedback', { content: '好', img_keys: '["7_1_0.png"]' })).toBeUndefined();
  // The picture is named without the extension that its key has in the list, and the same name is
  // the field that holds its data.
  const picture = { img_name: '7_1_0', '7_1_0': 'AAAA' };
  expect([call('sendFeedbackPicture', picture), call('sendFeedbackPicture', picture)]).toEqual([undefined, 1011]);
});

// ---- other popups

test.each([
  [0, false, true, []],
  [3, false, false, ['open UiShop']],
  [3, true, false, []],
])(
  'an advertisement opens target %i after some seconds, unless there is none (0) or the player closes it (%s)',
  async (target, closes, staysFirst, opened) => {
    D.Client_Config = { 4: { globalString: 'art://hall-day', globalInt32: target } as never };
    D.systemUI = { 3: { uiName: 'UiShop', args: [] } as never };

    const form = (await hub.uiManager.getUiFrmPromise('uiAdvertisingPopup'))!;
    const openedWindows: string[] = [];

    vi.spyOn(hub.uiManager, 'isWindowName').mockReturnValue(true);
    // Mocked only after the popup itself was obtained, because from here on every window name
    // gives null.
    vi.spyOn(hub.uiManager, 'getUiFrmPromise').mockImplementation(async (name) => {
      openedWindows.push(`open ${name}`);
      return null;
    });

    form.show();
    // The clock counts milliseconds. 1000 + 4500 = 5500 passes the popup's delay of five seconds,
    // and the player closes it well before that.
    await time.pass(1000);
    if (closes) closerOf(form)!.click();
    await time.pass(4500);
    // Compared before the tap below, because with target 3 the tap would open the target once
    // more.
    expect([form.node.active, openedWindows]).toEqual([staysFirst, opened]);
    tap(form.adv.node);
    expect(form.node.active).toBe(false);
  },
);

test('the window for choosing a quantity buys that many items, and drops the purchase if it is closed while the player tops up their balance', async () => {
  let owned = 0;
  const buy = vi.fn(async (_goods: number, _options: BuyOptions): Promise<object> => ({ is: 'bought' }));

  D.shopGoods = { 5: { goods_id: 5, goods_name: '锄头', goods_price: 10, goods_reward: 7 } as never };
  Object.assign(hub, {
    activityService: { getActiveDetail: async () => ({ act_id: 1, act_type: 2, act_data: '{}' }) },
    userBagManager: { isBagLoaded: true, getValidItemCountById: () => owned },
    shopManager: { buy },
  });

  const form = (await hub.uiManager.getUiFrmPromise('UiMulitBuy'))!;
  form.show({ goodsid: 5, act_id: 1 });
  // The quantity starts at 1, so adding 10 gives the 11 expected in the order.
  tap(form.btn_up_10);
  tap(form.btn_buy);

  // isWanted is separated from the order because it is a function whose answer changes later.
  const [goods, { isWanted, ...order }] = buy.mock.lastCall!;
  expect([goods, order]).toMatchObject([5, { count: 11, activity: { act_id: 1 } }]);

  // Asked while the window is open. The same function must return false after hide, which is how a
  // purchase waiting for a top-up learns that it was dropped.
  const wanted = [isWanted!()];
  // Changed before the event, because the label's new text comes from the count that the bag
  // returns at that time.
  owned = 11;
  eventMananger.sendEvent(EventName.on_bag_itemChange, []);
  expect(form.lb_have.text).toContain('11');
  form.hide();
  expect([...wanted, isWanted!()]).toEqual([true, false]);
});

test('the notice about merged accounts stays open if there is no response, but closes for good after a refusal and shows the reason', async () => {
  D.errorCode = { 9: { type: 1, errorInfo: '已领取' } };

  // The first tap gets no response and the second a refusal with error 9, whose text must be the
  // last toast.
  const replies = [null, { ret: 0, err_id: 9 }];
  setSession({ loginState: true, isMergeUser: true });
  hub.msgHelper = {
    sendMsg: (_key: number, _module: number, _message: unknown, done: (reply: unknown) => void) =>
      done(replies.shift()),
  } as never;

  const form = (await hub.uiManager.getUiFrmPromise('uiMergeNotice'))!;
  form.show();

  const seen: boolean[] = [];
  for (const _try of [1, 2]) {
    tap(form.btn_merge);
    await time.pass(10);
    // Each try adds two values, whether the notice is open and whether the flag is set: true, true
    // after the first, and false, false after the second.
    seen.push(form.node.active, globalData.isMergeUser);
  }

  expect([seen, toasts.at(-1)]).toEqual([[true, true, false, false], '已领取']);
});
