/*
 * Opens the gift windows in a whole client that plays against the local hall, and checks what is
 * sold, shown and claimed. Time is virtual: replies and animations advance when a test lets time
 * pass, for which `passSecond` and `client.time.pass` are used. One client and one player serve
 * all tests, so purchases, balances and items carry over, and tests that depend on them set them
 * first. `openGift` brings up a window, and `afterEach` closes what is left and checks that no
 * gift window remains.
 */
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';
import { type LocalActivity, SCENES } from '../../../../localhall/activity.ts';
import { today } from '../../../../localhall/days.ts';
import { addItems, countOf } from '../../../../localhall/handlers/bagItems.ts';
import { completeOrder } from '../../../../localhall/handlers/orders.ts';
import { type Player, playerData } from '../../../../localhall/Players.ts';
import { tap } from '../../../../testing/fakeFinger.ts';
import { WholeClient } from '../../../../testing/wholeClient.ts';
import { D } from '../../../core/config/D.ts';
import { ShopCurrency } from '../../../core/constants/shopGoods.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { sleep } from '../../../core/timers/sleep.ts';
import { ClaimState } from '../../../core/wire/ClaimState.ts';
import { Hall } from '../../../core/wire/hallMessages.ts';
import { env } from '../../../engine/env.ts';
import type { Node } from '../../../engine/Node.ts';
import { Label } from '../../../engine/widgets/Label.ts';
import { RichText } from '../../../engine/widgets/RichText.ts';
import { hub } from '../../../hub.ts';
import { openActivity } from '../../../services/activity/opening.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { hideWindows } from '../../../ui/forms/hideWindows.ts';
import type { UiFrmBase } from '../../../ui/forms/UiFrmBase.ts';
import { BtnBuyComp } from '../../../ui/shop/BtnBuyComp.ts';
import { GiftForm } from './base/GiftForm.ts';

/**
 * Loaded eagerly, because `test.each` needs the list of gifts while the tests are being collected,
 * before any hook has run. A new file whose name matches the pattern is covered without a change
 * here.
 */
const modules = import.meta.glob<{ activities: LocalActivity[] }>(
  ['../../../../localhall/activities/gifts*.ts', '!../../../../localhall/activities/*.test.ts'],
  { eager: true },
);
const gifts = Object.values(modules).flatMap(({ activities }) => activities);

const client = new WholeClient();
/**
 * Assigned in `beforeAll`, so it may be used inside tests and hooks but not while tests are being
 * collected.
 */
let player: Player;

beforeAll(async () => {
  await client.start();
  env.browser = true;
  player = client.hall.players.find(globalData.myUid)!;
  // Plenty of diamonds, so that the purchases in the tests don't lead to a top-up unless a test
  // lowers the balance.
  player.user.holy_bean = 100_000;
  // Lets the client learn the new balance. It isn't awaited, because the reply needs the virtual
  // time that passes in the next step.
  void hub.userManager.getMyHallUserInfo(0);
  await client.time.pass(500);
}, 60_000);
afterAll(() => client.stop());

/** Lets a second of virtual time pass, then waits for the result. */
async function passSecond<T>(work: Promise<T>): Promise<T> {
  // The order matters: `work` has already been started by the caller, but awaiting it before the
  // clock moves could wait forever for a reply.
  await client.time.pass(1000);
  return work;
}

afterEach(async () => {
  visibleForm()?.hide();
  // Several rewards, and the VIP level that a purchase has brought, are shown one after another.
  for (let popups = 0; popups < 3; popups++) {
    hideWindows('UiPropRewards', 'UiVipLevelUpNew', 'PayCashDialog', 'UiHallTip');
    await client.time.pass(1000);
  }
  // A window left open would be found by `visibleForm` in the next test and mistaken for the gift
  // opened there.
  expect(visibleForm()).toBeUndefined();
});

/**
 * Loaded windows include hidden ones, hence the check of `isRunning`. If several gift windows are
 * running, the first is returned.
 */
const visibleForm = () =>
  [...hub.uiManager.getLoadedUi().values()]
    .map(({ script }) => script as UiFrmBase)
    .find((form): form is GiftForm => form instanceof GiftForm && form.isRunning);

/**
 * Adds up the purchases of all goods. Sales from earlier tests are included, so tests compare the
 * number before and after.
 */
const countSales = () =>
  Object.values(playerData<Record<string, { count: number }>>(player, 'sales', () => ({}))).reduce(
    (sum, one) => sum + one.count,
    0,
  );

/** Confirms the dialog that asks whether to spend diamonds. */
async function confirmSpending(): Promise<void> {
  // Expects the dialog to be loaded already, so the caller has to let enough time pass after the
  // tap on the buy button.
  hub.uiManager.get_loaded_ui('UiHallTip')!.btnok.component(UIEventListener)!.click();
  await client.time.pass(600);
}

/** Pays the latest order, as the payment service does. */
function payLastOrder(): void {
  // Relies on the orders being listed in the sequence in which they were placed, and on there
  // being at least one.
  const orders = Object.keys(playerData<Record<string, object>>(player, 'orders', () => ({})));
  completeOrder(client.hall, player, orders.at(-1)!);
}

/** Returns the data as some servers send it: without zeros and empty lists. */
function withoutZeros(data: unknown): unknown {
  // Elements of a list are converted but never dropped, so their positions stay the same. For
  // example, `{ a: 0, b: [], c: [0, { d: 0 }] }` becomes `{ c: [0, {}] }`.
  if (Array.isArray(data)) return data.map(withoutZeros);
  if (!data || typeof data !== 'object') return data;

  // Looks at the value before it is converted, so an object whose fields are all left out is still
  // sent, as an empty object.
  const isSent = (value: unknown) => value !== 0 && !(Array.isArray(value) && !value.length);
  return Object.fromEntries(
    Object.entries(data)
      .filter(([, value]) => isSent(value))
      .map(([name, value]) => [name, withoutZeros(value)]),
  );
}

test.each(gifts.map((gift) => [gift.act_name, gift] as const))(
  'the window of the gift %s looks the same if the server leaves out zeros and empty lists',
  async (_, gift) => {
    const form = await openGift(gift.act_id, {}, SCENES[gift.scenes[0]!]);
    const detail = form.currActiveData!;
    // Sets what the player can still buy or take to 0 in the data. These are fields that
    // `withoutZeros` then leaves out, so the comparison covers the sold-out state too.
    const none = /"(can_buy|remain_buy_count|adv_times_allow|left_num)":\d+/g;
    const data = JSON.parse(detail.act_data.replace(none, '"$1":0'));
    const renderTexts = async (activityData: unknown) => {
      form.setActUi({ ...detail, act_data: JSON.stringify(activityData) });
      await client.time.pass(1000);
      const parts = [...form.node.componentsBelow(Label), ...form.node.componentsBelow(RichText)];
      // Clock times and seconds are removed, because time passes between the two drawings and a
      // countdown would differ.
      return parts.filter(({ isRunning }) => isRunning).map(({ text }) => text.replace(/\d\d:\d\d:\d\d|\d+秒/, ''));
    };
    // The two calls run one after the other on the same form: first with the reduced data, then
    // with the complete data.
    expect(await renderTexts(withoutZeros(data))).toEqual(await renderTexts(data));
  },
);

test.each(gifts.map((gift) => [gift.act_name, gift] as const))(
  'the gift %s is sold only once when its buy button is tapped twice',
  async (_, gift) => {
    // Some gifts are only offered to players who have never paid.
    delete player.more.orders;
    const scene_id = SCENES[gift.scenes[0]!];
    await passSecond(hub.activityManager.checkStaticActive(scene_id));
    expect(await passSecond(openActivity(hub.activityManager.getBtnData(scene_id, gift.act_id)!))).toBe(true);
    await client.until('the window', visibleForm);
    await client.time.pass(1000);

    const form = visibleForm()!;
    // Looks for a visible button whose goods cost diamonds or money. A button without goods falls
    // back to id 0 and an empty entry, which matches neither currency.
    const button = form.node.componentsBelow(BtnBuyComp).find((one) => {
      const { currency } = D.shopGoods[one.currParam?.goodsid ?? 0] ?? {};
      return one.isRunning && (currency === ShopCurrency.diamond || currency === ShopCurrency.money);
    });

    // Some gifts aren't sold, but given for an advertisement, for example.
    if (!button) return;

    const salesBefore = countSales();
    const diamondsBefore = Number(player.user.holy_bean);
    // With real taps, the test also notices if something covers the button.
    const { x, y } = button.node.worldPosition;
    // The second tap follows after 10 ms, long before the confirmation or payment below, so it
    // arrives while the first purchase is still under way.
    tap(x, y);
    await client.time.pass(10);
    tap(x, y);
    await client.time.pass(600);

    const { currency, goods_price } = D.shopGoods[button.currParam!.goodsid]!;
    // Goods for money are complete once the order is paid. Goods for diamonds need the
    // confirmation dialog, and the price must be deducted exactly once.
    if (currency === ShopCurrency.money) {
      payLastOrder();
    } else {
      await confirmSpending();
      expect(player.user.holy_bean).toBe(diamondsBefore - goods_price);
    }

    await client.time.pass(2000);
    expect(countSales() - salesBefore).toBe(1);
    expect(form.isGotReward).toBe(true);
  },
);

/**
 * The list of activities has to be fetched first, because `getBtnData` looks the gift up in it.
 * `overrides` replaces fields of that entry. The result is whichever gift window is visible, so no
 * other one may be open.
 */
async function openGift(actId: number, overrides: object = {}, scene = 999): Promise<GiftForm> {
  await passSecond(hub.activityManager.checkStaticActive(scene));
  await passSecond(openActivity({ ...hub.activityManager.getBtnData(scene, actId)!, ...overrides }));
  return visibleForm()!;
}

test('after a top-up, the goods that the player wanted to buy are bought only once, even if the window has closed', async () => {
  // Too few diamonds for the goods, so confirming the purchase leads to a top-up order first.
  player.user.holy_bean = 5;
  void hub.userManager.getMyHallUserInfo(0);

  const form = await openGift(1853);
  const button = form.node.componentsBelow(BtnBuyComp).find(({ currParam }) => currParam?.goodsid === 52013)!;

  button.node.component(UIEventListener)!.click();
  await client.time.pass(1500);
  await confirmSpending();
  // Closed before the payment arrives, so the purchase has to continue without its window.
  form.hide();

  const before = countSales();
  // Reports the payment twice with no time in between, so both calls concern the same order. The
  // second must not add a sale.
  payLastOrder();
  payLastOrder();
  await client.time.pass(1000);
  // One sale is for the diamonds, the other for the goods that they pay for.
  expect(countSales() - before).toBe(2);
  // The goods arrived after the window had closed, so it hasn't recorded a reward.
  expect(form.isGotReward).toBe(false);
});

test('a gift that was bought although the response got lost isn’t offered again', async () => {
  // An earlier test has already bought this gift, which is only sold once.
  delete playerData<Record<number, object>>(player, 'sales', () => ({}))[97001];
  player.user.holy_bean = 1000;
  await passSecond(hub.userManager.getMyHallUserInfo(0));
  const form = await openGift(1897);

  const before = countSales();
  // The handler is replaced by one that carries out the purchase but returns nothing, so the goods
  // are sold while the client gets no result.
  const { handlers } = client.hall;
  const buyGoods = handlers.buyGoods as (call: any) => unknown;
  handlers.buyGoods = async (call: any) => void buyGoods(call);
  form.node.componentsBelow(BtnBuyComp)[0]!.node.component(UIEventListener)!.click();
  await client.time.pass(600);
  await confirmSpending();
  // Gives the client ample virtual time to deal with the missing response.
  await client.time.pass(25_000);
  // The hall is shared with the tests below, which need the real handler again.
  Object.assign(handlers, { buyGoods });

  // One sale although no response came, and the window has closed by itself.
  expect([countSales() - before, form.isRunning]).toEqual([1, false]);
});

test('an offer to a player without coins and the question whether to buy it close when this player is out of the hand, but not when another one is', async () => {
  const form = await openGift(1000, { scene_id: 2 });
  const button = form.node.componentsBelow(BtnBuyComp).find(({ isRunning }) => isRunning)!;
  button.node.component(UIEventListener)!.click();
  await client.time.pass(1000);

  const visibleWindows = () => [form.isRunning, hub.uiManager.getUIVisible('UiHallTip')];
  // Sends the event that the client gets when a player runs out of coins. `op_user_id` says which
  // player it is.
  const eliminate = (op_user_id: number) =>
    eventMananger.sendEvent(EventName.on_deal_hallmsg, Hall.playerOutOfCoins.id, { op_user_id });

  // Player 1 is someone else, so both the offer and the question have to stay.
  eliminate(1);
  expect(visibleWindows()).toEqual([true, true]);
  eliminate(globalData.myUid);
  await client.time.pass(1000);
  expect(visibleWindows()).toEqual([false, false]);
});

/** Sets how many times the player has bought each of the three cheap packs. */
async function setCheapSales(...counts: number[]): Promise<void> {
  // The counts are written into existing entries, so the details of the gift are requested before.
  // A missing entry would throw below.
  await passSecond(hub.activityService.getActiveDetail(1852));
  const sales = playerData<Record<number, { count: number }>>(player, 'sales', () => ({}));
  // The packs have consecutive ids: the first count belongs to 52001, the second to 52002 and the
  // third to 52003.
  for (const [index, count] of counts.entries()) sales[52001 + index]!.count = count;
}

test('a cheap pack disappears when it is sold out, and the others keep their places', async () => {
  await setCheapSales(9, 0, 0);
  const form = (await openGift(1852, {}, SCENES.HALL)) as GiftForm & { itemLayout: Node };
  await client.time.pass(1000);
  const cards = form.itemLayout.children.filter(({ active }) => active);
  // Packs two and three stay in the middle and on the right. If the row were centred again around
  // the two, they would be at −129 and 129.
  expect(cards.map(({ x }) => x)).toEqual([0, 258]);
});

test('the page of cheap packs and the activity center stay open when everything is sold out', async () => {
  await setCheapSales(9, 9, 9);
  const lists = await passSecond(hub.activityManager.getActivityCenterList());
  hub.uiManager.getUiFrm('UiActMain', (centre) => centre.show({ ...lists!, default_actid: 1852 }));
  await client.time.pass(3000);

  const centre = hub.uiManager.get_loaded_ui('UiActMain')!;
  // A label can belong to a hidden part of the page, so just those whose parents are active as
  // well are compared.
  const visibleTexts = centre.act_content.componentsBelow(Label).filter(({ node }) => node.activeInTree);

  expect(visibleTexts.map(({ text }) => text)).toContain('暂无礼包');
  expect(centre.isRunning).toBe(true);
  centre.hide();
});

test('the offer of automatic coin refills doesn’t open on its own for a player with enough coins', async () => {
  const isShown = passSecond(hub.activityManager.checkActiveShow(18, { room_lv: 1 } as never));
  // The elements are evaluated in order, so `visibleForm` is called after the check has finished.
  expect([await isShown, visibleForm()]).toEqual([false, undefined]);
});

test('a player without coins who buys automatic coin refills gets coins at once and sees how many', async () => {
  const before = player.user.gold_bean;
  // No coins, so that a refill is needed, but enough diamonds to pay for it without a top-up.
  Object.assign(player.user, { gold_bean: 0, holy_bean: 1000 });
  // Uses up the automatic coin refills from earlier tests, so that the player is offered new ones.
  for (const card of [951, 952]) addItems(client.hall, player, [{ prop_id: card, prop_num: -countOf(player, card) }]);
  await passSecond(hub.userManager.getMyHallUserInfo(0));
  await passSecond(hub.activityManager.checkNextSessionsActList(1, 1000));
  // The refill is offered after the window with the relief coins has closed.
  hub.uiManager.HideFrm('UiActSubsidy');
  await client.time.pass(1000);

  const form = visibleForm()!;
  form.node.componentsBelow(BtnBuyComp)[0]!.node.component(UIEventListener)!.click();
  await client.time.pass(600);
  await confirmSpending();
  await client.time.pass(2000);
  // The coins have arrived, the offer has closed, and the success message is the last one that was
  // read.
  expect([player.user.gold_bean, form.isRunning, client.read.at(-1)]).toEqual([20_000, false, '购买成功']);

  const isTopUpShown = () => hub.uiManager.getUIVisible('uiActLimitlessGift_Get');
  // The window that tells how many coins were added waits until the reward window is closed, so
  // that they don't cover each other.
  expect(isTopUpShown()).toBe(false);
  hub.uiManager.HideFrm('UiPropRewards');
  await client.time.pass(1000);
  expect(isTopUpShown()).toBe(true);
  // Gives back the coins taken above, because later tests use the same player.
  player.user.gold_bean += before;
});

test('a player in the coin lobby sees how long their refill lasts, instead of the offer of a cheaper one', async () => {
  const [CHEAP_REFILL, LARGE_REFILL] = [951, 952];
  // Removes the cheap refill completely and adds a large one, so that the player owns exactly the
  // kind for which no offer is due.
  addItems(client.hall, player, [
    { prop_id: CHEAP_REFILL, prop_num: -countOf(player, CHEAP_REFILL) },
    { prop_id: LARGE_REFILL, prop_num: 1 },
  ]);

  const form = await openGift(1916, {}, SCENES.COIN_LOBBY);
  const labels = form.node.componentsBelow(Label).filter(({ isRunning }) => isRunning);
  const texts = labels.map(({ text }) => text);
  // Seven days are 168 hours. As some time passes before the text is drawn, 167 full hours may be
  // left, so both are accepted.
  expect(texts).toEqual(expect.arrayContaining(['补足50000', expect.stringMatching(/^剩余16[78]小时/)]));
});

test('weekly and monthly cards appear automatically and show how long they are valid', async () => {
  const form = (await openGift(1884)) as GiftForm & { content: Node };
  await client.time.pass(1500);
  // Full opacity without any tap shows that the content has faded in on its own.
  expect(form.content.opacity).toBe(255);
  const texts = form.content.componentsBelow(Label).map(({ text }) => text);
  expect(texts).toEqual(expect.arrayContaining(['（7天）', '（30天）']));
});

test('when a monthly card expires, its details are fetched only once, even if the server still reports it as bought', async () => {
  await passSecond(hub.activityManager.checkStaticActive());
  await passSecond(openActivity(hub.activityManager.getBtnData(5, 1941)!));

  const form = visibleForm()!;
  const detail = form.currActiveData!;
  // The server time is in milliseconds, `expire_time` in seconds. The card expires two seconds
  // from now.
  const expire_time = globalData.getServerTime() / 1000 + 2;
  const act_data = JSON.stringify({ ...form.currDetailData, buy: 1, expire_time });
  // Answers after 50 ms with the same expired card, still marked as bought. A window that asked
  // again whenever it saw an expired card would keep on asking.
  const fetchDetails = vi
    .spyOn(form as any, 'fetchDetails')
    .mockImplementation(() => sleep(50).then(() => ({ ...detail, act_data })));

  form.setActUi({ ...detail, act_data });
  // The card expires after two of the five seconds. The other three leave time for a repeated
  // request to show up in the count.
  await client.time.pass(5000);
  expect(fetchDetails).toHaveBeenCalledOnce();
});

test('the red dot of the three-day gift stays after the last daily reward was claimed, because this unlocks the grand prize', async () => {
  const actId = 1915;
  const { NOT_YET, CLAIMABLE, CLAIMED } = ClaimState;
  // Started two days ago, so today is the third day. The fourth state is that of the grand prize,
  // which can't be claimed yet.
  player.more.threeDays = { since: today() - 2, states: [CLAIMED, CLAIMED, CLAIMABLE, NOT_YET] };
  hub.redPointHelper.setActCount(actId, 1);

  const form = (await openGift(actId)) as GiftForm & { days: Node };
  await client.time.pass(1000);
  form.days.children[2]!.child('btn_get@')!.component(UIEventListener)!.click();
  await client.time.pass(1000);
  // Three times 2 means that the daily rewards are claimed. The grand prize has gone from
  // `NOT_YET` to 1, claimable, which is why the red dot still counts 1.
  expect([player.more.threeDays, hub.redPointHelper.actCount(actId)]).toMatchObject([{ states: [2, 2, 2, 1] }, 1]);
});

test.each([
  ['level gift', 1857, 57001],
  ['super packs', 1904, 104001],
])('the red dot of the %s stays until the player has claimed the free pack', async (_, actId, freePack) => {
  const { redPointHelper } = hub;
  redPointHelper.setActCount(actId, 1);
  const form = await openGift(actId);
  // Read before the claim, to show that merely opening the window doesn't clear the red dot.
  const countWhenSeen = redPointHelper.actCount(actId);

  const button = form.node.componentsBelow(BtnBuyComp).find(({ currParam }) => currParam?.goodsid === freePack)!;
  button.node.component(UIEventListener)!.click();
  await client.time.pass(2000);
  // The count is 1 after opening and drops to 0 once the free pack is claimed.
  expect([countWhenSeen, redPointHelper.actCount(actId)]).toEqual([1, 0]);
});
