/*
 * Drives a whole client against a simulated hall and checks what the gift windows show, sell and
 * refresh. A test opens a window through its activity, taps nodes, lets the simulated time pass,
 * and then compares the labels with the player's data in the hall. Some tests call `setActUi` with
 * changed `act_data` instead, to show a state without playing up to it. All tests share one client
 * and one player, so purchases and open windows carry over, and the order of the tests matters.
 */
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';
import { completeOrder } from '../../../../localhall/handlers/orders.ts';
import { type Player, playerData } from '../../../../localhall/Players.ts';
import { VIEWER_CODES } from '../../../../localhall/tables/fans.ts';
import { WholeClient } from '../../../../testing/wholeClient.ts';
import { ActiveType } from '../../../core/constants/ActiveType.ts';
import { AdResult } from '../../../core/constants/AdResult.ts';
import { SCENE_TYPE } from '../../../core/constants/SCENE_TYPE.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { serverTime } from '../../../core/tools/serverTime.ts';
import { env } from '../../../engine/env.ts';
import type { Node } from '../../../engine/Node.ts';
import { Label } from '../../../engine/widgets/Label.ts';
import { hub } from '../../../hub.ts';
import { AdSceneType } from '../../../net/commercials/AdSceneType.ts';
import { openActivity } from '../../../services/activity/opening.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import type { WindowName } from '../../../ui/forms/Forms.ts';
import { hideWindows } from '../../../ui/forms/hideWindows.ts';
import { DiscountComp } from '../../widgets/DiscountComp.ts';
import type { uiActKingComeBack_simple } from './comeback/comeBacks.ts';
import type { uiActKingBack_New } from './comeback/uiActKingBack_New.ts';
import type { uiActRebornPackage } from './comeback/uiActRebornPackage.ts';
import type { uiActC10Airdrop } from './drops/uiActC10Airdrop.ts';
import type { uiActTofraGift } from './drops/uiActTofraGift.ts';
import type { uiActTofraGiftCode } from './drops/uiActTofraGiftCode.ts';
import type { uiActSequenceBuy } from './sequence/uiActSequenceBuy.ts';
import type { uiActSequenceGift } from './sequence/uiActSequenceGift.ts';
import type { uiActThreeDaysGift } from './surprises/uiActThreeDaysGift.ts';
import type { uiActTreasuryCome } from './treasury/uiActTreasuryCome.ts';

const client = new WholeClient();
let player: Player;

beforeAll(async () => {
  await client.start();
  env.browser = true;
  // The hall's own record of the logged-in player. Tests read balances from it and also write to
  // it, and after writing they have the client request the user info again.
  player = client.hall.players.find(globalData.myUid)!;
}, 60_000);
afterAll(() => client.stop());

afterEach(async () => {
  // A dialog left over from one test would mislead the next, since `coinsFor` taps the confirm
  // button of any `UiHallTip` that is visible.
  hideWindows('UiHallTip', 'PayCashDialog', 'UiPropRewards');
  await client.time.pass(1000);
});

const loadedForm = <Form>(name: WindowName) => hub.uiManager.get_loaded_ui(name) as unknown as Form;
const tap = (node: Node) => node.component(UIEventListener)!.click();

async function open<Form>(name: WindowName, actId: number, scene = 999): Promise<Form> {
  // The activities of the scene have to arrive first, because `getBtnData` is expected to find the
  // button's data right after the wait.
  void hub.activityManager.checkStaticActive(scene);
  await client.time.pass(500);
  void openActivity(hub.activityManager.getBtnData(scene, actId)!);
  await client.until(name, () => hub.uiManager.getUIVisible(name));
  await client.time.pass(1000);
  return loadedForm<Form>(name);
}

test('two quick taps refresh the offer of discounted coins only once, and the new offer is the one that is sold', async () => {
  const form = await open<uiActTreasuryCome>('uiActTreasuryCome', 1876);
  expect([form.reward.text, form.btnADRefresh.active]).toEqual(['10万金币', false]);
  const redDotCount = () => hub.redPointHelper.actCount(1876);
  const initialCount = redDotCount();
  tap(form.btnFreeRefresh);
  // The second tap comes while the first refresh is still being handled. If both counted, the red
  // dot would drop by two instead of going from 3 to 2.
  await client.time.pass(300);
  tap(form.btnADRefresh);
  await client.time.pass(3000);
  expect([form.reward.text, form.priceRate.text]).toEqual(['16万金币', '5.00折']);
  expect(form.btnBuyRefresh.currParam).toMatchObject({ goodsid: 76002, dash_price: 1200 });
  expect([form.btnFreeRefresh.active, form.btnADRefresh.active]).toEqual([false, true]);
  // The red dot counts the refreshes that cost nothing.
  expect([initialCount, redDotCount()]).toEqual([3, 2]);
});

test('in the phone app, the offer of discounted coins is only refreshed after an advertisement', async () => {
  // The fake advertisement reports at once that it was closed early, so no refresh is earned and
  // the offer has to stay as it was.
  const playAd = vi.spyOn(hub.adHelper, 'playAd').mockImplementation((_scene, onResult) => onResult(AdResult.CLOSED));
  // Uses the window that the first test left open, so this test can't run on its own.
  const form = loadedForm<uiActTreasuryCome>('uiActTreasuryCome');
  const offer = form.reward.text;
  env.native = true;
  // `env.native` is true just for this tap and the wait after it, because the other tests expect
  // the behavior of the browser.
  tap(form.btnADRefresh);
  await client.time.pass(3000);
  env.native = false;
  expect(playAd).toHaveBeenCalledWith(AdSceneType.ad_20, expect.anything());
  expect([form.reward.text, form.btnADRefresh.active]).toEqual([offer, true]);
});

test('topping up diamonds to refresh the offer of discounted coins refreshes it once, and only while its window is open', async () => {
  const form = await open<uiActTreasuryCome>('uiActTreasuryCome', 1876);
  const refreshes = () => form.currDetailData.refresh_times[2];
  const createOrder = async () => {
    // Without diamonds, the refresh has to be paid for by topping up. The client must load the new
    // balance before the tap, or it would still count on the old one.
    player.user.holy_bean = 0;
    void hub.userManager.getMyHallUserInfo(0);
    await client.time.pass(500);
    tap(form.btnItemRefresh);
    await client.time.pass(1500);
    tap(loadedForm<{ btnok: Node }>('UiHallTip').btnok);
    await client.time.pass(1000);

    // The key listed last is taken as the order that was just created.
    return Object.keys(playerData<Record<string, object>>(player, 'orders', () => ({}))).at(-1)!;
  };

  completeOrder(client.hall, player, await createOrder());
  await client.time.pass(4000);
  expect([refreshes(), form.isRunning]).toEqual([1, true]);

  const secondOrder = await createOrder();
  // The window closes between the creation of the second order and its payment. The diamonds must
  // still arrive, but the number of refreshes must stay at 1.
  form.hide();

  const diamonds = Number(player.user.holy_bean);
  completeOrder(client.hall, player, secondOrder);
  await client.time.pass(3000);
  expect(player.user.holy_bean).toBeGreaterThan(diamonds);
  await open('uiActTreasuryCome', 1876);
  expect(refreshes()).toBe(1);
  form.hide();
});

test('tapping twice claims the day’s reward of the three-day gift only once, and the window stays open', async () => {
  const form = await open<uiActThreeDaysGift>('uiActThreeDaysGift', 1915);
  const coins = Number(player.user.gold_bean);
  const button = form.days.children[0]!.child('btn_get@')!;

  // No time passes between the two taps, so the second one comes before any response to the first.
  // A double claim would add 10000 coins instead of 5000.
  tap(button);
  tap(button);
  await client.time.pass(1500);
  expect(player.user.gold_bean).toBe(coins + 5000);
  expect([form.isRunning, button.active]).toEqual([true, false]);
  form.hide();
});

test('a lost response to a streamer’s code is reported, a wrong code changes nothing, and the right one lowers the price', async () => {
  const form = await open<uiActTofraGift>('uiActTofraGift', 1894);
  tap(form.btnCode);
  await client.until('the field', () => hub.uiManager.getUIVisible('uiActTofraGiftCode'));

  const code = loadedForm<uiActTofraGiftCode>('uiActTofraGiftCode');
  const enterCode = async (input: string) => {
    code.edit.text = input;
    tap(code.btnSure);
    await client.time.pass(1500);
    // The result tells whether the code window is still open, whether the button that leads to it
    // is still visible, and which goods are on offer.
    return [code.isRunning, form.btnCode.active, form.currDetailData.goods_back];
  };

  const { handlers } = client.hall;
  const { reportActivityAction: handler } = handlers;
  // A handler that returns nothing stands for the lost response. The long wait below gives the
  // client time to give up and show its message, and then the real handler is put back for the
  // remaining codes.
  handlers.reportActivityAction = () => undefined;
  await enterCode(VIEWER_CODES[0]!);
  await client.time.pass(6000);
  handlers.reportActivityAction = handler;
  expect(client.read.at(-1)).toBe('您的数据迷路了，赶快重新试试吧~');

  // A wrong code leaves everything as it was. The right one closes the code window, removes the
  // button and switches the goods from 94001 to 94002.
  expect(await enterCode('000')).toEqual([true, true, 94001]);
  expect(await enterCode(VIEWER_CODES[0]!)).toEqual([false, false, 94002]);
  form.hide();
});

test('an offer at the table stays open while the other players wait for the payment, even if the connection drops', async () => {
  const form = await open<uiActRebornPackage>('uiActRebornPackage', 906);
  // The event carries a time in seconds, two hours ahead. Ten seconds later, the countdown must
  // therefore begin with 01:59, which also shows that the lost connection hasn't stopped it.
  eventMananger.sendEvent(EventName.fly_gotoPay, serverTime.now() / 1000 + 7200);
  client.line.cut();
  await client.time.pass(10_000);
  expect(form.left.text).toMatch(/^01:59:/);
  form.hide();
});

/** Taps a button, confirms the payment if there is one, and returns how many coins the player has received. */
async function coinsFor(button: Node): Promise<number> {
  const coinsBefore = Number(player.user.gold_bean);
  tap(button);
  await client.time.pass(1000);
  // Rewards that cost nothing may come without a dialog, so the confirmation is tapped only if it
  // is visible.
  if (hub.uiManager.getUIVisible('UiHallTip')) tap(loadedForm<{ btnok: Node }>('UiHallTip').btnok);
  await client.time.pass(1500);
  return Number(player.user.gold_bean) - coinsBefore;
}

// Each row gives the window, its activity, the label to read, the text expected there, the coins
// received and the pack's name in the dialog. The text and the coins must agree: 9.2万 is 9.2 ×
// 10,000, or 92,000.
test.each<[WindowName, number, label: string, amount: string, coins: number, pack: string, scene?: number]>([
  ['uiActKingComeBack_simple', 879, 'totalGetLabel', '23000', 23_000, '重整金币'],
  ['uiActKingComeBack', 1000, 'totalGetLabel', '57500', 57_500, '归来金币'],
  ['uiActCheapbean', 1004, 'gold', '9.2万金币', 92_000, '9.2万金币', SCENE_TYPE.HALL],
  ['uiActStagecomebackGift', 947, 'giftNum', '9.2万', 92_000, '再起金币'],
  ['uiActAirddropGift', 1858, 'giftNum', '7.59万', 75_900, '空投金币'],
  ['uiActBackGold', 1897, 'goldnum', '69000', 69_000, '69000'],
])(
  'the amount in %s includes the VIP bonus that the player gets',
  async (name, actId, label, amount, coins, pack, scene) => {
    // Every row starts from the same VIP level and 1000 diamonds, so that purchases in earlier
    // rows can't change the bonus or leave too little to pay with.
    Object.assign(player.user, { vip_level: 3, vip_exp: 9800, holy_bean: 1000 });
    void hub.userManager.getMyHallUserInfo(0);
    const form = await open<any>(name, actId, scene);
    expect(form[label].text).toBe(amount);

    // Some offers are only sold. The others can also be earned by watching an advertisement.
    const buttons = form.btn_buy ? [form.btn_buy.node] : [form.ad_refresh_btn, form.diamond_refresh_btn.node];
    // The buttons are tapped one after another, since `coinsFor` compares the balance before and
    // after and would mix up two purchases made at once.
    for (const button of buttons) expect(await coinsFor(button)).toBe(coins);
    expect(loadedForm<{ lbmsg: Label }>('UiHallTip').lbmsg.text).toContain(pack);
  },
);

test('a list of comeback offers names the currency of each offer', async () => {
  const form = await open<uiActKingBack_New>('uiActKingBack_New', 1943);
  const [coins, crystals] = [143001, 79021];
  const act_data = JSON.stringify({ shop: [{ shop_id: coins }, { shop_id: crystals }] });
  form.setActUi({ ...form.currActiveData!, act_data });
  // Inactive rows are left out, because they aren't visible to the player.
  const rows = form.rows.content!.children.filter((row) => row.active);
  const amounts = rows.map((row) => row.child('giftgold@Label')!.component(Label)!.text);
  expect(amounts).toEqual(['4万金币', '50穗贝']);
  form.hide();
});

test('a comeback offer that is only sold for money, or only earned with an advertisement, still shows its amount', async () => {
  const form = await open<uiActKingComeBack_simple>('uiActKingComeBack_simple', 879);
  // Redraws the window with other goods. `[0, 148002]` is the offer that is only sold, and the
  // empty list is the one that is only earned with an advertisement.
  const shownAmount = (goods_id: number[]) => {
    const act_data = JSON.stringify({ ...form.currDetailData, goods_id, vip_tolevel: -1 });
    form.setActUi({ ...form.currActiveData!, act_data });
    return form.totalGetLabel.text;
  };
  expect([shownAmount([0, 148002]), shownAmount([])]).toEqual(['30000', '20000']);
  form.hide();
});

test('the row of daily packs slides in and scrolls to the current day, but stays where the player has scrolled it while nothing changes', async () => {
  const form = await open<uiActSequenceBuy>('uiActSequenceBuy', 1851);
  const { content: row, ScrollView: view } = form;
  const showDay = async (day_index: number) => {
    const act_data = JSON.stringify({ ...form.currDetailData, day_index });
    form.setActUi({ ...form.currActiveData!, act_data });
    // Read before any time passes, so it shows where the row starts: 300 if it is about to slide
    // in, 0 if it stays in place.
    const startX = row.x;
    await client.time.pass(2000);
    return [startX, row.x, view.offset.x];
  };

  expect(await showDay(7)).toEqual([300, 0, view.maxOffset.x]);
  view.scrollTo({ x: 100 });
  // Showing day 7 again must neither repeat the slide nor undo the player's scrolling to 100. A
  // change to day 1 does both: the row slides in and the view returns to 0.
  expect(await showDay(7)).toEqual([0, 0, 100]);
  expect(await showDay(1)).toEqual([300, 0, 0]);
  form.hide();
});

test('a pack that the player has bought no longer shows its discount', async () => {
  const form = await open<uiActSequenceGift>('uiActSequenceGift', 1893);
  // `activeInTree` also leaves out flags whose own node is active but which lie inside a hidden
  // parent.
  const countDiscounts = () =>
    form.content.componentsBelow(DiscountComp).filter(({ node }) => node.activeInTree).length;
  const before = countDiscounts();

  // Setting the number of purchases to the limit makes every pack count as bought, so all three
  // discounts must disappear.
  const goods_list = form.currDetailData.goods_list!.map((pack) => ({ ...pack, buy_time: pack.buy_limit }));
  form.setActUi({ ...form.currActiveData!, act_data: JSON.stringify({ goods_list }) });
  expect([before, countDiscounts()]).toEqual([3, 0]);
  form.hide();
});

test('the button of the make-ten airdrop disappears if the offer has ended while its window was open', async () => {
  const { activityManager } = hub;
  void activityManager.checkStaticActive(SCENE_TYPE.MAKE_TEN_RIGHT);
  const form = await open<uiActC10Airdrop>('uiActC10Airdrop', 1927);
  const hasButton = () => !!activityManager.getBtnData(SCENE_TYPE.MAKE_TEN_RIGHT, 1927);
  const before = hasButton();

  const { handlers } = client.hall;
  const { getSceneActivities } = handlers;
  // The hall now answers with a different activity only, so the button can disappear once the
  // client asks for the list again.
  handlers.getSceneActivities = () => ({ act_list: [{ act_id: 1925, act_type: ActiveType.ActTypeC10NewGift }] });
  // The offer ends in two seconds and the test waits for three, so it expires while the window is
  // open.
  const act_data = JSON.stringify({ ...form.currDetailData, gift_bag_end_time: serverTime.now() / 1000 + 2 });
  form.setActUi({ ...form.currActiveData!, act_data });
  await client.time.pass(3000);
  // The real handler returns before the assertion, so a failure can't leave the replaced one in
  // the shared hall.
  Object.assign(handlers, { getSceneActivities });

  expect([before, form.isRunning, hasButton()]).toEqual([true, false, false]);
});
