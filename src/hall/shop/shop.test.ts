/*
 * Tests the shop windows from the tap to the request and back to the labels, with a fake server
 * and a virtual clock. Before each test, the setup fills the data tables with a few goods, stubs
 * the services around the shop and loads the shop window. A test then changes replies, tables or
 * switches, opens the window, taps nodes and lets virtual time pass. It checks the visible texts,
 * the requests in `hall.sent` and the messages in `hall.toasts`. Changes to replies have to come
 * before the action that sends the request.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { FakeHall } from '../../../testing/fakeHall.ts';
import { D } from '../../core/config/D.ts';
import { onOffManager } from '../../core/config/OnOffManager.ts';
import type { OnOffKey } from '../../core/config/OnOffType.ts';
import { ActiveType } from '../../core/constants/ActiveType.ts';
import { kOrnamentType } from '../../core/constants/dress.ts';
import { kShopMenu } from '../../core/constants/menus.ts';
import { ShopCurrency, ShopType } from '../../core/constants/shopGoods.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { serverTime } from '../../core/tools/serverTime.ts';
import { setSession } from '../../demo/setSession.ts';
import { app } from '../../engine/app.ts';
import { setClock, VirtualClock } from '../../engine/clock.ts';
import { env } from '../../engine/env.ts';
import type { Node } from '../../engine/Node.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { ScrollView } from '../../engine/widgets/ScrollView.ts';
import { Toggle } from '../../engine/widgets/Toggle.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import { activityService } from '../../services/activity/activityService.ts';
import { ChannelPayType } from '../../services/pay/order.ts';
import { COINS } from '../../services/player/items.ts';
import { UserManager } from '../../services/player/UserManager.ts';
import { createShopServices } from '../../services/shop/shop.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { registerForms } from '../../ui/forms/UI_CONFIG.ts';
import { fieldsOf } from '../../ui/kit/layout.ts';
import { createUiServices } from '../../ui/uiServices.ts';
import '../../ui/common/forms.ts';
import './forms.ts';
import { detailCard } from './OfferDetail.ts';
import { offerPage } from './OfferPage.ts';
import { packCell } from './packCell.ts';
import { specialPage } from './SpecialPage.ts';
import type { uiShoppingMallEx } from './uiShoppingMallEx.ts';

const { COIN, DIAMOND, SUIBEI, PRIVILEGE } = kShopMenu;

let time: VirtualClock;
let hall: FakeHall;
let shop: uiShoppingMallEx;
let disabledFeatures: OnOffKey[];

beforeEach(async () => {
  const browser = env.browser;
  // The diamonds page depends on this flag: with `false`, a request for that page ends on the
  // coins page, as the table of opening pages below expects.
  env.browser = true;
  time = setClock(new VirtualClock());
  disabledFeatures = ['hall_diamond_purchase'];

  // This counter plays the server's memory. Replies to `getShopGoods` read it when they are made,
  // so goods fetched after a purchase have a higher `current_buy_count`. With a limit of 2, one
  // purchase turns the note from 2/2 into 1/2.
  let bought = 0;
  const entry = { can_buy: 1, currency: 1, total_buy_count: 2, limit_buy_type: 1 };

  hall = new FakeHall({
    // Each shop sells a single product whose ID equals the shop's ID. The name on the first pack
    // therefore tells which shop was loaded: 商品4 stands for shop 4.
    getShopGoods: ({ shop_id }) => ({
      ret: 1,
      goods_list: [{ ...entry, goods_id: shop_id, current_buy_count: bought }],
    }),
    // The postfix operator puts the count before this purchase into the reply and raises the
    // counter for later ones.
    buyGoods: () => ({ ret: 1, reward: [], bought: bought++ }),
    getOwnUser: { ret: 0 },
    // Goods asked for by ID are reported as bought 2 out of 2 times, hence sold out. An ID without
    // a table row, such as 404, yields null in its place.
    getGoods: ({ goods_list }: { goods_list: number[] }) => ({
      ret: 1,
      goods_info: goods_list.map((goods_id) =>
        D.shopGoods[goods_id] ? { ...entry, goods_id, current_buy_count: 2 } : null,
      ),
    }),
  });

  const row = (goods_id: number) => {
    // Diamonds are the only goods here with a price in money; all others cost diamonds, which the
    // player has below.
    const currency = goods_id === ShopType.Xianbean ? ShopCurrency.money : ShopCurrency.diamond;
    return { goods_id, shop_id: goods_id, goods_name: `商品${goods_id}`, currency, goods_price: 10, goods_reward: 2 };
  };

  // The rows contain just the columns that these tests need. The cast to `never` lets them pass as
  // complete rows.
  D.shopGoods = Object.fromEntries([1, 4, 5, 13, 20, 22].map((id) => [id, row(id) as never]));
  D.itemList = { 2: { itemId: 2, itemName: '金币', itemType: 1 } };
  D.itemDress = {};
  // Row 34 is the general spending limit that `rechargeLimit.ts` falls back to, because the table
  // of limits per app package is empty.
  D.globalConfig = { 34: { globalInt32: 500 } };
  D.rechargeLimit = {};
  D.vipGrow = {};
  // Looks the variable up at every call, so a test can add a feature to `disabledFeatures` after
  // this setup and before it opens the shop.
  onOffManager.getOnff = (key) => !disabledFeatures.includes(key);
  // Later arguments of `Object.assign` win, so the stubs at the end replace real services of the
  // same name. Messages go to `hall.toasts` instead of the screen.
  Object.assign(hub, createUiServices(), createShopServices(), {
    userManager: new UserManager(),
    activityService,
    activityManager: { getActiveTriggerList: async () => ({ ret: 1, act_list: [] }) },
    userBagManager: { getValidItemCountById: () => 0 },
    BattleUtils: { numToTxtForM: () => '' },
    scenceManager: { getCurScence: () => '', isInGamesceen: () => false },
    UiToast: { showToast: (text: string) => hall.toasts.push(text) },
  });
  // Covers many purchases at a price of 10, so that a refused purchase isn't due to the balance.
  // It has to follow the assignment of the new `userManager`.
  hub.userManager.getLocalUserData(globalData.myUid).holy_bean = 1000;

  const stop = app.run();
  shop = (await hub.uiManager.getUiFrmPromise('uiShoppingMallEx'))!;

  // Vitest calls the returned function after each test. It stops the app, removes all windows from
  // the canvas and restores the browser flag, which the tests share.
  return () => {
    stop();
    app.scene.canvas.removeChildren();
    env.browser = browser;
  };
});

/**
 * Lists the shops in the order of the requests. A shop that was asked twice appears twice, which
 * is how the tests tell a new fetch from stored goods.
 */
const requestedShops = () =>
  hall.sent.filter(({ request }) => request === 'getShopGoods').map(({ shop_id }) => shop_id);
/**
 * Counts the purchase requests that were sent, whatever the reply was.
 */
const bought = () => hall.sent.filter(({ request }) => request === 'buyGoods').length;
const tap = (node: Node) => node.component(UIEventListener)!.click();
/**
 * Searches again at every call, so that the result reflects the list after a reload. Inactive
 * cells are skipped, because they don't belong to the visible goods.
 */
const firstPack = () => fieldsOf(shop.packs.scrollView!.content!.children.find(({ active }) => active)!, packCell);
/**
 * Returns the texts of the visible tabs and marks the selected one with a star, as in `金币*`.
 */
const tabs = () =>
  shop.menus.node
    .componentsBelow(Toggle)
    .filter(({ node }) => node.active)
    .map(({ node, isChecked }) => node.find('on/text')!.ensureComponent(Label).text + (isChecked ? '*' : ''));

/**
 * Opens the shop and gives the requests 100 ms of virtual time, which is enough for the fake
 * server's immediate replies.
 */
async function openShop(menu?: number): Promise<void> {
  shop.show(menu);
  await time.pass(100);
}

test('a double tap in the shop buys only once, and the page shows how many purchases are left', async () => {
  await openShop(COIN);
  expect([firstPack().goodsName.text, firstPack().note.text]).toEqual(['商品4', '今日限购2/2']);
  tap(firstPack().btnBuy);
  // No time passes between the two taps, so the first purchase is still under way when the second
  // tap arrives.
  tap(firstPack().btnBuy);
  await time.pass(1000);
  expect([bought(), firstPack().note.text, firstPack().stamp.active]).toEqual([1, '今日限购1/2', false]);
  tap(firstPack().btnBuy);
  await time.pass(1000);
  expect([bought(), firstPack().note.text, firstPack().stamp.active]).toEqual([2, '今日限购0/2', true]);
  // Now the player has neither diamonds nor purchases left. The expected message names the limit,
  // so the limit has to be checked before the balance.
  hub.userManager.getLocalUserData(globalData.myUid).holy_bean = 0;
  tap(firstPack().btnBuy);
  await time.pass(1000);
  expect([bought(), hall.toasts]).toEqual([2, ['今日购买次数已用尽']]);
});

test('a shop that is closed right after a purchase shows the remaining purchases when it reopens', async () => {
  await openShop(COIN);

  // The original method is bound before the spy replaces it; otherwise the mock would end up
  // calling itself.
  const load = hub.shopService.getShopList.bind(hub.shopService);
  vi.spyOn(hub.shopService, 'getShopList').mockImplementation(async (...args) => {
    const entries = await load(...args);
    await new Promise<void>((done) => void time.after(500, done));
    return entries;
  });

  tap(firstPack().btnBuy);
  // The shop closes after 300 ms, while any list requested since the tap is still held back for
  // 500 ms. The following second lets that list arrive at a closed window.
  await time.pass(300);
  shop.hide();
  await time.pass(1000);
  // Opening waits just 100 ms, so a list requested now comes too late for the check. The count of
  // 1/2 has to be known already.
  await openShop(COIN);
  expect([bought(), firstPack().note.text]).toEqual([1, '今日限购1/2']);
  vi.restoreAllMocks();
});

test('goods sold for money also show their former price in yuan', async () => {
  const entry = { goods_id: ShopType.Xianbean, can_buy: 1, dash_price: 9800 };
  hall.replies.getShopGoods = { ret: 1, goods_list: [entry] };
  await openShop(DIAMOND);
  const texts = firstPack().btnBuy.componentsBelow(Label);
  // Both prices are stored in hundredths of a yuan: the price of 10 becomes 0.1元, and the former
  // price of 9800 becomes 98元.
  expect(texts.map(({ text }) => text)).toEqual(['0.1元', '98元']);
});

test('the shop fetches a page’s goods again when the diamond balance or the account changes and on the next day, but not when the same page merely reopens', async () => {
  await openShop(COIN);
  shop.hide();
  await openShop(COIN);
  expect(requestedShops()).toEqual([ShopType.Goldbean]);
  await openShop(DIAMOND);

  const diamondChange = { uid: globalData.myUid, prop: 'holy_bean', oldValue: 0, newValue: 60 } as const;
  eventMananger.sendEvent(EventName.on_user_change, diamondChange);
  await time.pass(100);
  eventMananger.sendEvent(EventName.on_vip_levelup);
  // Coins appear once although that page was opened twice, whereas diamonds were fetched a second
  // time without reopening the page.
  expect(requestedShops()).toEqual([ShopType.Goldbean, ShopType.Xianbean, ShopType.Xianbean]);
  eventMananger.sendEvent(EventName.on_account_change, 1, 2);
  await openShop(DIAMOND);
  expect(requestedShops()).toHaveLength(4);
  shop.hide();
  // Moves the server's time forward by one day in milliseconds. The offset is shared, so it is put
  // back before the check, which might throw.
  serverTime.offset += 86_400_000;
  await openShop(DIAMOND);
  serverTime.offset -= 86_400_000;
  expect(requestedShops()).toHaveLength(5);
});

test('purchases made elsewhere are counted when the shop reopens on the same page', async () => {
  await openShop(COIN);
  shop.hide();
  // Buys through the manager while the window is closed, so no button of the shop takes part in
  // the purchase.
  void hub.shopManager.buy(ShopType.Goldbean);
  await time.pass(1000);
  await openShop(COIN);
  expect(firstPack().note.text).toBe('今日限购1/2');
});

test('requests that the shop sends while it is closed don’t block the screen', async () => {
  await openShop(COIN);
  shop.hide();
  hall.replies.getShopGoods = undefined;
  eventMananger.sendEvent(EventName.on_vip_levelup);
  await time.pass(1000);
  // The count of two shows that the closed shop did send another request. Without it, the missing
  // waiting screen would prove nothing.
  expect([requestedShops().length, hub.uiManager.getUIVisible('UiWaiting')]).toEqual([2, false]);
});

test('the shop stays open if the backpack can’t be loaded', async () => {
  // Assigns the backpack window to a bundle that isn't registered, so that loading it fails.
  registerForms('missing_bundle', { uiBackpack: {} });
  await openShop();
  tap(shop.btnBag);
  await time.pass(1000);
  expect(shop.node.active).toBe(true);
});

test('the special offers don’t move when the banner pictures load late', async () => {
  const picture = { act_id: 1, act_type: ActiveType.ActTypePicture };
  Object.assign(hub, {
    activityManager: { getActiveTriggerList: () => time.pass(300).then(() => ({ ret: 1, act_list: [picture] })) },
    activityService: { getActiveDetail: async () => ({ act_data: '{"url":"act_rule://new-games"}' }) },
  });

  const places = new Set<number>();
  shop.show();

  // Ten samples, 100 ms apart, cover the time before and after the banners arrive at 300 ms. The
  // set keeps distinct positions, so a single value at the end means that no offer ever moved.
  for (let i = 0; i < 10; i++) {
    await time.pass(100);
    for (const cell of fieldsOf(shop.special.node, specialPage).specials.children) places.add(cell.position.x);
  }

  expect([...places]).toEqual([113]);
});

test('the special offers don’t wait long for a banner that loads slowly, which then appears on the next visit', async () => {
  const picture = { act_id: 1, act_type: ActiveType.ActTypePicture };
  Object.assign(hub, {
    activityManager: { getActiveTriggerList: () => time.pass(5000).then(() => ({ ret: 1, act_list: [picture] })) },
    activityService: { getActiveDetail: async () => ({ act_data: '{"url":"act_rule://new-games"}' }) },
  });
  const { specials, rollPage } = fieldsOf(shop.special.node, specialPage);
  const visibleParts = () => [specials.children.filter(({ active }) => active).length, rollPage.node.active];

  shop.show();
  await time.pass(3000);
  expect(visibleParts()).toEqual([1, false]);
  // Six seconds have passed now, and the banner list arrived after five. The banner still stays
  // hidden, because showing it would shift offers that are already on the screen; it has to wait
  // for the next visit.
  await time.pass(3000);
  expect(visibleParts()).toEqual([1, false]);

  shop.hide();
  await openShop();
  expect(visibleParts()).toEqual([1, true]);
});

test('a tap on a banner picture without a link leaves the shop open', async () => {
  Object.assign(hub, {
    activityManager: {
      getActiveTriggerList: async () => ({ ret: 1, act_list: [{ act_id: 1, act_type: ActiveType.ActTypePicture }] }),
    },
    activityService: { getActiveDetail: async () => ({ act_data: '{"url":"act_rule://new-games"}' }) },
  });
  await openShop();
  await time.pass(500);
  tap(fieldsOf(shop.special.node, specialPage).rollPage.root!.children[0]!);
  expect(shop.node.active).toBe(true);
});

test('the banner resumes scrolling when the player returns from a page that it opened', async () => {
  // Two pictures are needed, so that the banner has another one to move on to.
  const pictures = [1, 2].map((act_id) => ({ act_id, act_type: ActiveType.ActTypePicture }));
  Object.assign(hub, {
    activityManager: { getActiveTriggerList: async () => ({ ret: 1, act_list: pictures }) },
    activityService: { getActiveDetail: async () => ({ act_data: '{"url":"act_rule://new-games"}' }) },
  });
  await openShop();

  const { rollPage } = fieldsOf(shop.special.node, specialPage);
  rollPage.startMove(false);
  // Maps the link's number 8 to a window. Following the link has to close the shop, which the next
  // check confirms.
  D.systemUI = { 8: { uiName: 'MatchMainWindow' } };
  rollPage.callback!({ goto: 8 });
  expect(shop.node.active).toBe(false);
  await openShop();
  await time.pass(3500);
  expect(rollPage.index).toBe(1);
});

test('the last special offer can be scrolled to below a banner, and the shop opens at the first one again', async () => {
  Object.assign(hub, {
    activityManager: {
      getActiveTriggerList: async () => ({ ret: 1, act_list: [{ act_id: 1, act_type: ActiveType.ActTypePicture }] }),
    },
    activityService: { getActiveDetail: async () => ({ act_data: '{"url":"act_rule://new-games"}' }) },
  });
  // Seven offers make the list longer than its visible area, so that the last one can be reached
  // only by scrolling.
  hall.replies.getShopGoods = { ret: 1, goods_list: Array(7).fill({ goods_id: 1, can_buy: 1, currency: 1 }) };
  await openShop();
  await time.pass(500);

  const { node } = shop.special;
  node.component(ScrollView)!.scrollToBottom();
  await time.pass(100);
  const { specials } = fieldsOf(node, specialPage);
  const lowerEdgeOf = (one: Node) => transformOf(one).worldBox.y;
  // The y axis points up, so a lower edge at or above that of the scroll view means that the last
  // offer isn't cut off at the bottom.
  expect(lowerEdgeOf(specials.children.at(-1)!)).toBeGreaterThanOrEqual(lowerEdgeOf(node));

  shop.hide();
  await openShop();
  expect(shop.special.offset.y).toBe(0);
});

// The columns are the test's name, the requested page, the features to switch off, the browser
// flag, the tab that should be selected and the window's title.
test.each<[string, number | undefined, OnOffKey[], boolean, string, string]>([
  ['the shop opens with the special offers by default', undefined, [], true, '推荐', '商城'],
  [
    'the shop opens with coins if special offers are switched off',
    PRIVILEGE,
    ['hall_specialshop'],
    true,
    '金币',
    '商城',
  ],
  ['the shop opens with coins if nothing is sold for money', DIAMOND, [], false, '金币', '兑换'],
  ['the shop opens with coins if the second currency is switched off', SUIBEI, ['shop_suibei'], true, '金币', '商城'],
  ['the shop opens with coins if the menu lacks the requested page', 0, [], true, '金币', '商城'],
])('%s', async (_, menu, switches, isBrowser, name, title) => {
  disabledFeatures.push(...switches);
  env.browser = isBrowser;
  await openShop(menu);
  // Comparing the whole filtered list also proves that no second tab is selected.
  expect(tabs().filter((tab) => tab.endsWith('*'))).toEqual([`${name}*`]);
  expect(shop.labelTitle.text).toBe(title);
});

test('a shop opened for rooms of the second currency has no coins page, but the next normal visit shows it again', async () => {
  await openShop(SUIBEI);
  shop.showSecondaryCurrencyMenus();
  await time.pass(100);
  expect(tabs()).toContain('穗贝*');
  expect(tabs()).not.toContain('金币');
  expect(shop.purse.counterOf(COINS)!.active).toBe(false);
  // The change of menus happens after the page was opened and must not cause a second request or
  // one for coins.
  expect(requestedShops()).toEqual([ShopType.SuiBei]);

  await openShop(COIN);
  expect(tabs()).toContain('金币*');
  expect(shop.purse.counterOf(COINS)!.active).toBe(true);
});

test('after a failed request the retry button loads the goods, and other pages still load', async () => {
  const { getShopGoods: originalReply } = hall.replies;
  hall.replies.getShopGoods = undefined;
  await openShop(COIN);
  // The session is marked as logged out before the event is sent, so that listeners already find
  // the connection lost. The shop should then offer a retry and not claim that there are no goods.
  setSession({ loginState: false });
  eventMananger.sendEvent(EventName.on_net_disconnect, 1);
  await time.pass(100);
  setSession({ loginState: true });

  const { node } = shop.note;
  expect([node.child('lost')!.active, node.child('empty')!.active]).toEqual([true, false]);
  hall.replies.getShopGoods = originalReply;
  tap(node.find('lost/again')!);
  await time.pass(1000);
  expect([node.child('lost')!.active, firstPack().goodsName.text]).toEqual([false, '商品4']);
  // The request for diamonds stays without goods. The pages opened afterwards have to load all the
  // same, and the coins page must have recovered from its earlier failure.
  hall.replies.getShopGoods = undefined;
  await openShop(DIAMOND);
  hall.replies.getShopGoods = originalReply;
  await openShop(SUIBEI);
  expect(firstPack().goodsName.text).toBe('商品13');
  await openShop(COIN);
  expect(firstPack().goodsName.text).toBe('商品4');
});

test('the selected goods stay selected when the page reloads; if they are gone, or the shop opens again, the first goods are selected', async () => {
  const row = (goods_id: number) => ({
    goods_id,
    goods_name: `道具${goods_id}`,
    currency: 1,
    goods_price: 5,
    goods_reward: 2,
  });
  Object.assign(D.shopGoods, { 91: row(91), 92: row(92), 93: row(93) });

  // The first ID isn't in the client's tables, like goods that only newer clients know.
  let soldIds = [404, 91, 92];
  // The reply is a function, so that it uses the value that `soldIds` has at the time of the
  // request.
  hall.replies.getShopGoods = () => ({
    ret: 1,
    goods_list: soldIds.map((goods_id) => ({ goods_id, currency: 1, can_buy: 1 })),
  });
  await openShop(kShopMenu.PROP);

  const cells = () =>
    fieldsOf(shop.choice, offerPage).offers.scrollView!.content!.children.filter(({ active }) => active);
  const selectedName = () => fieldsOf(shop.choice, detailCard).seenName.text;
  const reloadGoods = async (ids: number[]) => {
    soldIds = ids;
    // The event for a completed purchase makes the open page fetch its goods again, without a real
    // purchase.
    eventMananger.sendEvent(EventName.on_bought, { goods: [], act_id: 0, reward: [] });
    await time.pass(100);
  };

  expect(selectedName()).toBe('道具91');
  // The unknown ID 404 gets no cell, so index 1 is product 92.
  tap(cells()[1]!);
  expect(selectedName()).toBe('道具92');
  // Product 92 moves from second to third place. The selection has to follow the product and not
  // the position.
  await reloadGoods([93, 91, 92]);
  expect(selectedName()).toBe('道具92');
  // Product 92 is no longer sold, so the selection falls back to the first one, now 93.
  await reloadGoods([93, 91]);
  expect(selectedName()).toBe('道具93');

  // Selects a product other than the first, since reopening the shop could otherwise not be seen
  // to reset the selection.
  tap(cells()[1]!);
  expect(selectedName()).toBe('道具91');
  shop.hide();
  await openShop(kShopMenu.PROP);
  expect(selectedName()).toBe('道具93');
});

test('the note that there are no goods appears only on tabs without any', async () => {
  const [frame, bubble] = [kOrnamentType.HEAD_FRAME, kOrnamentType.CHAT_BUBBLE];
  // The reward has the same ID as the product. It leads to the item, whose `effectParameter` leads
  // to the row in `itemDress`, and the type there decides on which tab the product appears.
  const row = (goods_id: number) => ({
    goods_id,
    shop_id: ShopType.Makeup,
    goods_name: `装扮${goods_id}`,
    currency: 1,
    goods_price: 5,
    goods_reward: goods_id,
  });
  Object.assign(D.shopGoods, { 91: row(91), 92: row(92) });
  Object.assign(D.itemList, {
    91: { itemId: 91, itemName: '头像框', itemType: 5, effectParameter: 91 },
    92: { itemId: 92, itemName: '聊天框', itemType: 5, effectParameter: 92 },
  });
  D.itemDress = { 91: { dressType: frame }, 92: { dressType: bubble } } as never;

  // The player already owns the only head frame.
  const goods_list = [
    { goods_id: 91, currency: 1, can_buy: 0 },
    { goods_id: 92, currency: 1, can_buy: 1 },
  ];
  hall.replies.getShopGoods = { ret: 1, goods_list };
  await openShop(kShopMenu.DRESS_UP);

  const isNoteShown = () => shop.note.node.child('empty')!.active;
  const openTab = (index: number) => {
    fieldsOf(shop.choice, offerPage).types.toggles[index]!.isChecked = true;
  };
  expect(isNoteShown()).toBe(true);
  openTab(1);
  expect(isNoteShown()).toBe(false);
  // Returning to the first tab checks that the note comes back, and not just that it disappears
  // once.
  openTab(0);
  expect(isNoteShown()).toBe(true);
});

test('packs of the second currency are listed from the highest room level down, including those that are sold out', async () => {
  setSession({ selectedGameID: 7 });
  // Level 1 is missing and counts as empty. Read from the end, the levels give 404, 1, 13 and 4;
  // 404 drops out, because the server returns null for it. Packs of the same level are thus
  // reversed too.
  D.suibeishop = { 7: { level0: [4, 13], level2: [1, 404] } };

  const packs = (await hub.uiManager.getUiFrmPromise('uiSecondary_new'))!;
  packs.show();
  await time.pass(500);

  const visibleCells = packs.ScrollView.content!.children.filter(({ active }) => active).map((cell) =>
    fieldsOf(cell, packCell),
  );

  expect(visibleCells.map(({ goodsName, stamp }) => [goodsName.text, stamp.active])).toEqual([
    ['商品1', true],
    ['商品13', true],
    ['商品4', true],
  ]);

  // If the server knows none of the packs, the window should close with a message instead of
  // staying open and empty.
  hall.replies.getGoods = { ret: 1, goods_info: [] };
  packs.show();
  await time.pass(500);
  expect([packs.node.active, hall.toasts]).toEqual([false, ['获取商品数据失败']]);
});

test('the packs of the second currency start with the first one each time their window opens', async () => {
  setSession({ selectedGameID: 7 });
  D.suibeishop = { 7: { level0: [1, 4, 5, 13, 20, 22] } };

  const packs = (await hub.uiManager.getUiFrmPromise('uiSecondary_new'))!;
  packs.show();
  await time.pass(500);
  packs.ScrollView.scrollTo({ x: 300 });
  packs.hide();
  packs.show();
  await time.pass(500);
  expect(packs.ScrollView.offset.x).toBe(0);
});

test('the shop shows the daily spending limit only if one is configured', () => {
  const shownLimit = () => {
    shop.show();
    // Returns false if the plate is hidden, otherwise the text without its color tags. The lazy
    // pattern ends at the nearest bracket, so `<color=#EB8E55>500</color>` leaves 500.
    return shop.limitPlate.active && shop.limit.text.replace(/<.*?>/g, '');
  };

  expect(shownLimit()).toBe('每日充值限制500元，理性消费，健康游戏');
  D.globalConfig = {};
  expect(shownLimit()).toBe(false);
});

test('the older shop sells VIP goods only to players who have reached their VIP level', async () => {
  // Requires VIP level 4, so the test tries the levels just below and exactly at the limit.
  const vip = { goods_id: 1, currency: 1, can_buy: 1, cond_type: 2, cond_value: 4 };
  hall.replies.getShopGoods = () => ({ ret: 1, goods_list: [vip] });

  const olderShop = (await hub.uiManager.getUiFrmPromise('uiShoppingMall'))!;
  const buy = async (vip_level: number) => {
    Object.assign(hub.userManager.getLocalUserData(globalData.myUid), { vip_level });
    olderShop.show(6);
    eventMananger.sendEvent(EventName.on_bought, { goods: [], act_id: 0, reward: [] });
    await time.pass(1000);

    const cell = fieldsOf(olderShop.ItemScroll.scrollView!.content!.children.find(({ active }) => active)!, packCell);
    tap(cell.btnBuy);
    await time.pass(100);

    return cell.lock.active;
  };

  // Array elements are evaluated from left to right, so `bought()` counts after the awaited
  // attempt. At level 3 the pack is locked, and the tap leads to a message but no request.
  expect([await buy(3), bought(), hall.toasts]).toEqual([true, 0, ['贵族等级不足，请先提升贵族等级！']]);
  expect([await buy(4), bought()]).toEqual([false, 1]);
});

test('the payment dialog offers only the methods that the app package supports', async () => {
  // Method 3 is Alipay, as the last check of this test shows, so the button for WeChat has to stay
  // hidden.
  Object.assign(hub, { GSdkHelper: { getPaymentList: async () => ({ code: '0', payList: ['3'] }) } });

  const dialog = (await hub.uiManager.getUiFrmPromise('PayCashDialog'))!;
  const chosenMethods: number[] = [];

  dialog.show((method) => void chosenMethods.push(method), 5, 648);
  await time.pass(100);
  expect([dialog.txtPrice.text, dialog.btn_ali.active, dialog.btn_wechat.active]).toEqual([
    '价格：6.48元',
    true,
    false,
  ]);

  tap(dialog.btn_ali);
  expect([chosenMethods, dialog.node.active]).toEqual([[ChannelPayType.ALIPAY], false]);
});

// The three flags stand for the Alipay button, the WeChat button and the note that no method is
// available. The list may come as an array or as text with commas, and a code other than 0 comes
// without a list.
test.each([
  ['offers the methods that the app lists as text', { code: '0', payList: '2,3' }, [true, true, false]],
  ['says that the player can’t pay if the app supports no method', { code: '0', payList: [] }, [false, false, true]],
  ['says that the player can’t pay if the app can’t list its methods', { code: '1' }, [false, false, true]],
])('the payment dialog %s', async (_, reply, visible) => {
  Object.assign(hub, { GSdkHelper: { getPaymentList: async () => reply } });

  const dialog = (await hub.uiManager.getUiFrmPromise('PayCashDialog'))!;
  dialog.show(() => {}, 5, 648);
  await time.pass(100);
  expect([dialog.btn_ali.active, dialog.btn_wechat.active, dialog.noMethods.active]).toEqual(visible);
  dialog.hide();
});
