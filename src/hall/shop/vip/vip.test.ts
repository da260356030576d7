/*
 * Tests the three VIP windows against a fake hall on a virtual clock. Before each test, the
 * configuration tables, the services and the player are set up again. The tests change `state` and
 * `goodsInfo`, which the fake hall reads on every request, then open a window, tap its nodes and
 * compare what the gift blocks show. Time passes only through `time.pass`, so a test decides
 * whether replies have arrived before its next step.
 */
import { beforeEach, expect, test } from 'vitest';
import { FakeHall } from '../../../../testing/fakeHall.ts';
import { D } from '../../../core/config/D.ts';
import { onOffManager } from '../../../core/config/OnOffManager.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { app } from '../../../engine/app.ts';
import { setClock, VirtualClock } from '../../../engine/clock.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { UserManager } from '../../../services/player/UserManager.ts';
import { VipManager } from '../../../services/player/VipManager.ts';
import { createShopServices } from '../../../services/shop/shop.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import '../../../ui/common/forms.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { createUiServices } from '../../../ui/uiServices.ts';
import './forms.ts';
import { giftBlock } from './giftBlock.ts';

/**
 * Goods IDs: level 1 offers DAILY as `rewardBuy` and WEEKLY as `rewardBuy2`.
 */
const [DAILY, WEEKLY] = [81, 82];

let time: VirtualClock;
let hall: FakeHall;
let state: { day_free_reward: number; can_recv_vip_lv_reward: number[] };
let goodsInfo: object[];

beforeEach(() => {
  time = setClock(new VirtualClock());
  state = { day_free_reward: 1, can_recv_vip_lv_reward: [] };
  goodsInfo = [];
  hall = new FakeHall({
    // Spreads `state` at the time of the request, so a window that reloads after a claim gets the
    // changed values.
    getVipPrivileges: () => ({ ret: 1, err_id: 0, free_adv_left_times: 0, ...state }),
    useVipPrivilege: ({ use_day_free_reward, recv_lv_reward }) => {
      if (use_day_free_reward) state.day_free_reward = 0;
      // Claimed levels leave the list, so a reward can't be claimed a second time.
      state.can_recv_vip_lv_reward = state.can_recv_vip_lv_reward.filter((level) => !recv_lv_reward.includes(level));
      return { ret: 1, err_id: 0, reward: [{ prop_id: 2, prop_num: 5 }] };
    },
    getGoods: () => ({ ret: 1, goods_info: goodsInfo }),
  });

  const level = (vipLevel: number, vipValue: number, extraFields = {}) => ({
    vipLevel,
    vipValue,
    vipPowerInfo: ['-', '1000'],
    ...extraFields,
  });

  // `vipValue` is in cents. Level 2 is the last row, which makes it the highest level unless a
  // test adds more.
  D.vipGrow = {
    0: level(0, 0),
    1: level(1, 600, { rewardBuy: DAILY, rewardBuy1: 0, rewardBuy2: WEEKLY, levelReward: 7, freeReward: 7 }),
    2: level(2, 3000, { levelReward: 7 }),
  };

  const goods = { currency: 1, goods_price: 5, goods_type: 1, goods_reward: 7, goods_nums: 1, limit_nums: 1 };
  D.shopGoods = { [DAILY]: { ...goods, goods_id: DAILY }, [WEEKLY]: { ...goods, goods_id: WEEKLY } } as never;
  // Item 404 is missing from `itemList` below, so reward 7 shows one item instead of two. This is
  // why the descriptions in the tests begin with 1.
  D.rewardConfig = { 7: { reward_id: 7, prop_ids: [2, 404], prop_nums: [5, 1] } };
  D.itemList = { 2: { itemId: 2, itemName: '金币', itemType: 1 } };
  onOffManager.getOnff = () => true;
  Object.assign(hub, createUiServices(), createShopServices(), {
    userManager: new UserManager(),
    vipManager: new VipManager(),
    scenceManager: { isInGamesceen: () => true },
    UiPropRewards: { showProp: ({ props }: { props: object[] }) => hall.toasts.push(JSON.stringify(props)) },
  });
  Object.assign(hub.userManager.getLocalUserData(globalData.myUid), { vip_level: 1, vip_exp: 1450 });
  const stop = app.run();

  // Vitest runs the returned function after each test. It stops the app and removes the windows,
  // so the next test starts with an empty canvas.
  return () => {
    stop();
    app.scene.canvas.removeChildren();
  };
});

async function openForm<Name extends 'UiHallGuiZuVip' | 'uihallvip' | 'uihallvipnew'>(name: Name) {
  const form = (await hub.uiManager.getUiFrmPromise(name))!;
  form.show();
  // Lets the opening animation and the requests of the window finish on the virtual clock.
  await time.pass(500);
  return form;
}
const tap = async (node: Node) => {
  node.component(UIEventListener)!.onClick!({} as never);
  await time.pass(500);
};
/** Returns how many rewards a gift contains and how the player can get it. */
function describeGift(block: Node): string {
  const { btn_get, btn_buy, btn_geted, gift_layout } = fieldsOf(block, giftBlock);
  if (!block.active) return '';
  // The claim button takes precedence over the buy button. If neither is active, the label is
  // used. An empty label yields "1 ", with a trailing space, which the tests use to check that a
  // gift is shown without a button.
  const option = btn_get.active ? 'claim' : btn_buy.node.active ? 'buy' : btn_geted.text;
  return `${gift_layout.children.filter(({ active }) => active).length} ${option}`;
}

test.each<[string, object[], string]>([
  [
    'a gift for the player’s VIP level has a buy button while it can be bought',
    [{ goods_id: WEEKLY, can_buy: 1, current_buy_count: 0 }],
    '1 buy',
  ],
  [
    'a gift for the player’s VIP level is marked as bought this week after the purchase',
    [{ goods_id: WEEKLY, can_buy: 1, current_buy_count: 1, limit_buy_type: 2 }],
    '1 本周已购买',
  ],
  ['a gift for the player’s VIP level has no buy button if the server doesn’t know it', [], '1 '],
])('%s', async (_, entries, option) => {
  goodsInfo = entries;
  const form = await openForm('UiHallGuiZuVip');
  // Level 1 has 0 as `rewardBuy1` and WEEKLY as `rewardBuy2`, so the upper block is hidden and
  // only the lower one has a gift.
  expect([describeGift(form.gift_up), describeGift(form.gift_down)]).toEqual(['', option]);
  // Level 2 needs 3000 cents and the player has paid 1450, which leaves 1550 cents or 15.5 yuan.
  // Names count from one, so level 2 is called 贵族3. The replacement strips the color tags.
  expect(form.richText.text.replace(/<.*?>/g, '')).toBe('再充值15.5元，升级为贵族3');
});

test('a gift claimed just before the connection dropped isn’t offered again', async () => {
  hall.replies.useVipPrivilege = () => {
    // The server has already recorded the claim when the connection drops, but the reply carries
    // no reward. The window must therefore take the new state from the server, and no reward is
    // shown.
    state.day_free_reward = 0;
    eventMananger.sendEvent(EventName.on_net_disconnect, 1);
    return { ret: 1 };
  };

  const form = await openForm('uihallvip');
  await tap(fieldsOf(form.free, giftBlock).btn_get);
  expect([describeGift(form.free), hall.toasts]).toEqual(['1 今日已领取', []]);
});

test('at the highest VIP level, the player isn’t asked to pay for another one', async () => {
  Object.assign(hub.userManager.getLocalUserData(globalData.myUid), { vip_level: 2, vip_exp: 9000 });

  const form = await openForm('UiHallGuiZuVip');
  expect([form.richText.text, form.progressBar.progress, form.joinVipBtn.active]).toEqual([
    '您已达到最高贵族等级',
    1,
    false,
  ]);
});

test('new VIP levels aren’t announced while the player is at a table', async () => {
  // Both levels are still unannounced. The tasks stay in the queue because `isInGamesceen` returns
  // true in the setup.
  state.can_recv_vip_lv_reward = [0, 1];
  await openForm('UiHallGuiZuVip');
  expect(hub.vipManager.taskList).toEqual([
    { from: -1, to: 0 },
    { from: 0, to: 1 },
  ]);
});

test('gifts show whether they were claimed, and those above the player’s VIP level can’t be claimed', async () => {
  state.can_recv_vip_lv_reward = [1];

  const form = await openForm('uihallvip');
  expect([describeGift(form.free), describeGift(form.award)]).toEqual(['1 claim', '1 claim']);
  await tap(fieldsOf(form.free, giftBlock).btn_get);
  await tap(fieldsOf(form.award, giftBlock).btn_get);
  expect([describeGift(form.free), describeGift(form.award), hall.toasts.length]).toEqual([
    '1 今日已领取',
    '1 已领取',
    2,
  ]);

  // Moves on to level 2. It is above the player's level 1, so its reward is marked as not reached,
  // and as the last level it has no button to the right.
  await tap(form.rightBtn);
  expect([describeGift(form.award), form.rightBtn.active, form.leftBtn.active]).toEqual(['1 未达到', false, true]);
});

test('after claiming the reward of a lower VIP level, the player still sees that level', async () => {
  // Level 0 has no reward in the setup, so it needs one before the player can claim it.
  D.vipGrow[0]!.levelReward = 7;
  state.can_recv_vip_lv_reward = [0, 1];

  const form = await openForm('uihallvip');
  await tap(form.leftBtn);
  await tap(fieldsOf(form.award, giftBlock).btn_get);
  // Level 0 is displayed as 贵族1, so this text shows that the window hasn't jumped back to the
  // player's own level.
  expect([form.privLabel.text, describeGift(form.award)]).toEqual(['贵族1级专属权益', '1 已领取']);
});

test('reloading the list of VIP levels keeps its scroll position, unless the player has reached a new level', async () => {
  // Adds 17 levels, so that the list is long enough to scroll.
  for (let vipLevel = 3; vipLevel < 20; vipLevel++) D.vipGrow[vipLevel] = { ...D.vipGrow[2]!, vipLevel };
  const form = await openForm('UiHallGuiZuVip');
  const { content } = form.center_scrollView;
  const offsetAfterRefresh = async () => {
    form.renew();
    await time.pass(500);
    return Math.round(content!.y);
  };

  const top = await offsetAfterRefresh();
  form.center_scrollView.scrollTo({ y: 300 });
  expect(await offsetAfterRefresh()).toBe(top + 300);
  // A new level discards the scrolled position, so the offset is expected to return to `top`.
  hub.userManager.getLocalUserData(globalData.myUid).vip_level = 2;
  expect(await offsetAfterRefresh()).toBe(top);
});

test("once the day's free gift has been claimed, another gift is for sale", async () => {
  goodsInfo = [{ goods_id: DAILY, can_buy: 1, current_buy_count: 0 }];
  const form = await openForm('uihallvipnew');
  expect(describeGift(form.gift)).toBe('1 claim');
  await tap(fieldsOf(form.gift, giftBlock).btn_get);
  expect(describeGift(form.gift)).toBe('1 buy');
});

test('a gift for sale gets no buy button if the player has selected another VIP level before the server responds', async () => {
  state.day_free_reward = 0;
  goodsInfo = [{ goods_id: DAILY, can_buy: 1, current_buy_count: 0 }];
  // Without a free gift at level 2, the block could be hidden, and the test couldn't tell a
  // missing buy button from a missing block.
  D.vipGrow[2]!.freeReward = 7;
  const form = await openForm('uihallvipnew');
  expect(describeGift(form.gift)).toBe('1 buy');

  // No time passes between these choices, so the goods request for level 1 is still open when
  // level 2 is selected again. Its late reply must not add a buy button to the gift of level 2.
  for (const level of [2, 1, 2]) form.leveltoggles.choose(level);
  await time.pass(500);
  expect(describeGift(form.gift)).toBe('1 ');
});
