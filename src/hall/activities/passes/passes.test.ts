/*
 * Plays through the season, bounty and day pass with one client and one local hall. The tests
 * share both, so their order matters: what one of them claims, buys or leaves open is still there
 * for the next, and some reset a pass by clearing its entry in `player().more`. They open a
 * window, tap its buttons, let time run with `time.pass`, and then check the windows, the managers
 * and the hall's own data. Lost connections come from `client.line.cut()`, lost or failed
 * responses from spies on the services.
 */
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';
import { today } from '../../../../localhall/days.ts';
import { addTaskCounts } from '../../../../localhall/handlers/tasks.ts';
import { seasonOf } from '../../../../localhall/passSeason.ts';
import { TaskRequirement } from '../../../../localhall/taskRequirement.ts';
import { WholeClient } from '../../../../testing/wholeClient.ts';
import { SCENE_TYPE } from '../../../core/constants/SCENE_TYPE.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { env } from '../../../engine/env.ts';
import type { Node } from '../../../engine/Node.ts';
import { ScrollView } from '../../../engine/widgets/ScrollView.ts';
import { hub } from '../../../hub.ts';
import { openActivity } from '../../../services/activity/opening.ts';
import { me } from '../../../services/player/me.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import type { WindowName } from '../../../ui/forms/Forms.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { packCell } from '../../shop/packCell.ts';
import { taskItem } from '../tasks/taskItem.ts';

const client = new WholeClient();
const { time, hall } = client;
const HALL = SCENE_TYPE.HALL;

beforeAll(async () => {
  await client.start();
  // In a browser, payments go through the test cashier.
  env.browser = true;
  play(3, 1);
  play(2, -1);
});
afterAll(async () => {
  env.browser = false;
  await client.stop();
});
afterEach(() => expect(client.problems).toEqual([]));

/**
 * Calls the click handler directly with an empty event. It throws if the node has no handler, but
 * doesn't notice if the node is hidden, so visibility needs its own check.
 */
const tap = (node: Node) => node.component(UIEventListener)!.onClick!({} as never);
const isOpen = (name: WindowName) => hub.uiManager.getUIVisible(name);
const player = () => hall.players.find(globalData.myUid)!;
/**
 * A player who has never ordered has no `orders` yet, which counts as an empty list.
 */
const orders = () => Object.values((player().more.orders ?? {}) as Record<string, { isPaid: boolean }>);

/** Plays this many hands in a coin room, all with the same score. */
function play(hands: number, score: number): void {
  const desk = { players: [], wins: new Map(), cardMultipliers: new Map(), plan: {}, room: 1011 };
  // Goes through the hall's own event, so whatever counts hands there advances as after a real
  // game. `hands` must not be negative, or the loop wouldn't end.
  for (; hands; hands--) hall.emitPlayerEvent('played', player(), desk as never, score);
}

/** Opens a pass the way its button in the hall does. */
async function openPass(actId: number, window: WindowName): Promise<void> {
  // The button's data arrives some time after the start, and opening the activity needs it.
  await client.until('its button', () => hub.activityManager.getBtnData(HALL, actId));
  void openActivity(hub.activityManager.getBtnData(HALL, actId)!);
  await client.seen(window);
  await time.pass(1500);
}

/** Waits for each of these reward popups and closes it. */
async function closeRewards(...names: WindowName[]): Promise<void> {
  for (const name of names) {
    // Each popup is closed before the next is awaited, so the names have to be in the order in
    // which the popups appear.
    await client.seen(name);
    hub.uiManager.HideFrm(name);
    await time.pass(300);
  }
}

/**
 * Pays in the test cashier, which takes the payments only because `beforeAll` has set
 * `env.browser`.
 */
async function payOrder(): Promise<void> {
  await client.seen('UiTestCashier');
  tap(hub.uiManager.get_loaded_ui('UiTestCashier')!.btn_pay);
  await client.until('the payment', () => !isOpen('UiTestCashier'));
  await time.pass(500);
}

/** Waits for a confirmation dialog and agrees. */
async function confirmDialog(): Promise<void> {
  await client.seen('UiHallTip');
  tap(hub.uiManager.get_loaded_ui('UiHallTip')!.btnok);
  await time.pass(500);
}

test('season pass: tasks raise the level, the paid track is bought only once, and all available rewards can be claimed', async () => {
  await openPass(1098, 'UiQslMain');

  const form = hub.uiManager.get_loaded_ui('UiQslMain')!;
  const { qslManager } = hub;

  expect([form.lb_currLv.text, qslManager.levelredpoint > 0]).toEqual(['1', true]);

  // `btn_getall` and `btn_getAll` are two different buttons. This one claims the rewards of tasks,
  // which lifts the level from 1 to 3 with 40 points left over. The other one claims the rewards
  // of the levels reached.
  tap(form.btn_getall);
  await closeRewards('UiPropRewards');
  expect([form.lb_currLv.text, qslManager.user.user_exp, qslManager.taskredpoint_1]).toEqual(['3', 40, 0]);

  tap(form.btn_getAll);
  await closeRewards('UiQslPropReward');
  // At level 3, the free rewards 1 to 3 are claimed, while the paid list stays empty until the
  // track is bought.
  expect([qslManager.user.status_free, qslManager.user.status_card]).toEqual([[1, 2, 3], []]);

  tap(form.btn_buy_card);
  await client.seen('UiQslBuy');

  const offer = hub.uiManager.get_loaded_ui('UiQslBuy')!;
  tap(offer.btn_buy);
  // The second tap comes before the first order is paid, and must not create another one. The
  // check of `orders().length` below relies on this.
  tap(offer.btn_buy);
  await payOrder();
  await closeRewards('UiVipLevelUpNew', 'UiPropRewards');
  expect([orders().length, qslManager.isBuy, isOpen('UiQslBuy'), form.btn_buy_card.active]).toEqual([
    1,
    true,
    false,
    false,
  ]);

  // After the purchase, the window that sells the paid track no longer opens.
  hub.qslManager.showBuyUI();
  expect(isOpen('UiQslBuy')).toBe(false);

  tap(form.btn_getAll);
  await closeRewards('UiPropRewards');
  // The paid rewards of the levels reached before the purchase can be claimed afterwards. With 1
  // and 2 claimed, `levelredpoint` is 0, so nothing is left over.
  expect([qslManager.user.status_card, qslManager.levelredpoint]).toEqual([[1, 2], 0]);
});

test('season pass: only the levels that the player has confirmed are bought, and they unlock goods in the visible shop', async () => {
  const { holy_bean } = me();
  // Taken before the spy is installed. Inside the mock, `hub.shopService.getShopList` would be the
  // mock itself and call itself without end.
  const { getShopList } = hub.shopService;
  // Changes the shop's response so that goods can't be bought before their level is reached.
  const shopSpy = vi.spyOn(hub.shopService, 'getShopList').mockImplementation(async (shop) => {
    const reply = (await getShopList(shop))!;
    for (const entry of reply.goods_list) {
      // Goods without `cond_value` count as level 0 and can always be bought. The level is read at
      // each request, so a list loaded after the purchase of levels has fewer locks.
      entry.can_buy = Number((entry.cond_value ?? 0) <= hub.qslManager.user.user_lv);
    }
    return reply;
  });
  // The first test has left this window open, so this one can't run on its own.
  const season = hub.uiManager.get_loaded_ui('UiQslMain')!;

  season.toggle_group.toggles[2]!.isChecked = true;
  await time.pass(500);

  const cells = season.goods.getScrollView()!.content!.children;
  // Counts only active cells, since a list may keep hidden ones whose lock says nothing about the
  // goods on display.
  const locked = () => cells.filter((cell) => cell.active && fieldsOf(cell, packCell).lock.active).length;
  const lockedBefore = locked();

  hub.uiManager.getUiFrm('UiQslBuyLevel', (form) => form.show());
  await client.seen('UiQslBuyLevel');

  const form = hub.uiManager.get_loaded_ui('UiQslBuyLevel')!;
  form.setData(7);
  tap(form.btn_buy);
  await client.seen('UiHallTip');
  // Changes the choice from 7 to 20 while the dialog still asks about 7. The purchase must keep to
  // what the dialog showed: the level becomes 7 for 240 `holy_bean`, and the next one on offer is
  // 8.
  form.setData(20);
  await confirmDialog();
  expect([hub.qslManager.user.user_lv, holy_bean - me().holy_bean, form.minlevel]).toEqual([7, 240, 8]);
  // One lock fewer, although the shop page was neither closed nor switched in between.
  expect([lockedBefore, locked()]).toEqual([4, 3]);
  // Without this, later tests would still get the changed shop list.
  shopSpy.mockRestore();
  hub.uiManager.HideFrm('UiQslBuyLevel');
  hub.uiManager.HideFrm('UiQslMain');
  // Another season may have begun by the next opening, so the details aren't kept.
  expect(hub.activityManager.getBtnData(HALL, 1098)!.detail_data).toBeFalsy();
});

test('season pass: levels aren’t offered again if the response to their purchase was lost, and a reconnect keeps the chosen level', async () => {
  await openPass(1098, 'UiQslMain');
  hub.uiManager.getUiFrm('UiQslBuyLevel', (form) => form.show());
  await client.seen('UiQslBuyLevel');

  const form = hub.uiManager.get_loaded_ui('UiQslBuyLevel')!;
  form.setData(9);
  client.line.cut();
  await time.pass(5000);
  // 8 is the lowest level on offer, and 9 was chosen before the cut. A window that started afresh
  // after the reconnect would have fallen back to 8.
  expect([form.minlevel, form.targetlevel]).toEqual([8, 9]);
  tap(form.btn_buy);
  await client.seen('UiHallTip');
  // Doesn't use `confirmDialog`, because that lets 500 pass after the tap, enough for the response
  // to arrive before the line is cut.
  tap(hub.uiManager.get_loaded_ui('UiHallTip')!.btnok);
  // Waits until the hall has received the purchase, so that only its response gets lost.
  await time.pass(20);
  client.line.cut();
  // Level 9 was bought even though the client never got the response, so the window has to move on
  // to 10 by itself.
  await client.until('the next level', () => form.targetlevel === 10);
  hub.uiManager.HideFrm('UiQslBuyLevel');
  hub.uiManager.HideFrm('UiQslMain');
});

test('bounty pass: tasks raise the level, and the card unlocks the paid rewards', async () => {
  // Sets the counts of the tasks directly instead of playing 30 hands.
  addTaskCounts(hall, hall.players.find(globalData.myUid)!, { [TaskRequirement.hands]: 30, [TaskRequirement.wins]: 1 });
  hub.uiManager.getUiFrm('UiBountyMain', (form) => form.show());
  await client.seen('UiBountyMain');
  await time.pass(500);

  const form = hub.uiManager.get_loaded_ui('UiBountyMain')!;
  const { bountyManager } = hub;
  const dots = () => [form.reward_redPoint.active, form.task_redPoint.active, form.growth_redPoint.active];

  expect([form.lb_currLv.text, dots()]).toEqual(['1', [true, true, true]]);

  // Not awaited, so that the test can go on and agree to the dialog that this call opens.
  void bountyManager.getTaskReward(0);
  await confirmDialog();
  // The red dots for tasks are still shown, because the tasks that follow the claimed ones can be claimed, too.
  expect([form.lb_currLv.text, dots()]).toEqual(['3', [true, true, true]]);

  tap(form.btn_buy_card);
  await client.seen('UiBountyBuy');
  tap(hub.uiManager.get_loaded_ui('UiBountyBuy')!.btn_buy);
  // The card is paid for after a confirmation in the game, so no order goes through the cashier
  // here.
  await confirmDialog();
  await closeRewards('UiPropRewards');
  expect([bountyManager.currBuyState, isOpen('UiBountyBuy'), form.btn_buy_card.active]).toEqual([1, false, false]);

  tap(form.btn_getAll);
  await closeRewards('UiPropRewards');
  // `status1` belongs to the free reward of a level and `status2` to the paid one; 1 means that it
  // can be claimed and 2 that it has been. At level 3, the first three rows are done on both
  // tracks, and the fourth hasn't been reached.
  expect(bountyManager.currRewardState.slice(0, 4).map(({ status1, status2 }) => [status1, status2])).toEqual([
    [2, 2],
    [2, 2],
    [2, 2],
    [0, 0],
  ]);

  expect(form.reward_redPoint.active).toBe(false);
  form.hide();
});

test('bounty pass: rewards of a claim whose response was lost are shown after the reconnect and not offered again', async () => {
  // Drops the progress from the previous test, whose rewards have all been claimed, so that there
  // is something to claim again.
  hall.players.find(globalData.myUid)!.more.bountyPass = undefined;
  hub.uiManager.getUiFrm('UiBountyMain', (form) => form.show());
  await client.seen('UiBountyMain');
  // The manager may still hold the claimed states from before the reset, so they are requested
  // again.
  void hub.bountyManager.getRewardStates();
  await time.pass(500);

  const form = hub.uiManager.get_loaded_ui('UiBountyMain')!;
  tap(form.btn_getAll);
  // Waits until the hall has received the claim, so that only its response gets lost.
  await time.pass(20);
  client.line.cut();
  await closeRewards('UiPropRewards');
  // Had the client kept its old states, the claimed rewards would still have `status1` 1 and be
  // offered a second time.
  expect(hub.bountyManager.currRewardState.some(({ status1 }) => status1 === 1)).toBe(false);
  form.hide();
});

test('day pass: a purchase unlocks the paid bags, including those of earlier days', async () => {
  // The player opened the pass for the first time two days ago.
  Object.assign(player().more.dayPass as object, { first: today() - 2 });
  await openPass(1063, 'UiBountyMainNew');

  const form = hub.uiManager.get_loaded_ui('UiBountyMainNew')!;
  // The second argument is the kind of bag as in `BagType`: 1 for the free bag here, 2 for the
  // paid one below.
  void form.claimBag(1, 1, 9841);
  await client.seen('UiBountyRewards');
  tap(hub.uiManager.get_loaded_ui('UiBountyRewards')!.btn_buy);
  await payOrder();
  // The paid bag can be claimed only once the new state has reached the window; `isUnlocked` tests
  // for the same value.
  await client.until('the lock to open', () => form.currDetailData.shop_buy_status === 1);

  // Read after the payment, so that the difference of 20000 comes from the bag alone and not from
  // the purchase.
  const coins = me().gold_bean;
  void form.claimBag(1, 2, 9851);
  await closeRewards('UiPropRewards');
  expect([me().gold_bean - coins, form.btn_buy.active]).toEqual([20000, false]);
});

test('the season pass stays open if the connection drops during a request, and shows everything after the reconnect', async () => {
  await openPass(1098, 'UiQslMain');

  const form = hub.uiManager.get_loaded_ui('UiQslMain')!;
  for (const request of [() => form.refreshCommonUI(), () => form.renew()]) {
    // Clears the label, so that any text found below must have been written after the reconnect.
    form.lb_currLv.text = '';
    void request();
    // Cuts the line while the request is still under way. The window must neither close on the
    // failed request nor stay empty.
    client.line.cut();
    await time.pass(200);
    expect(isOpen('UiQslMain')).toBe(true);
    await client.until('its level', () => form.lb_currLv.text);
  }

  form.hide();
});

test('season and bounty pass: a reconnect keeps the levels to which the player has scrolled', async () => {
  await openPass(1098, 'UiQslMain');
  hub.uiManager.getUiFrm('UiBountyMain', (form) => form.show());
  await client.seen('UiBountyMain');
  await time.pass(500);

  for (const name of ['UiQslMain', 'UiBountyMain'] as const) {
    const form = hub.uiManager.get_loaded_ui(name)!;
    const row = form.track.node.componentBelow(ScrollView)!;
    row.scrollTo({ x: 500 });
    client.line.cut();
    await time.pass(5000);
    // Reloading the track must not scroll it back to the current level or to the start.
    expect(row.offset.x).toBe(500);
    form.hide();
  }
});

test('season and bounty pass: the offer closes after a reconnect if it was bought while the connection was lost', async () => {
  // Earlier tests have bought both passes. Without the reset, there would be no offer to open.
  Object.assign(player().more, { seasonPass: undefined, bountyPass: undefined });
  await openPass(1098, 'UiQslMain');

  const season = hub.uiManager.get_loaded_ui('UiQslMain')!;
  tap(season.btn_buy_card);
  await client.seen('UiQslBuy');
  // Marks the pass as bought in the hall only, as if the payment had gone through while the client
  // was cut off. `renew` then fetches the state as after a reconnect.
  seasonOf(player()).user.isbuy = 1;
  season.renew();
  await time.pass(500);
  expect(isOpen('UiQslBuy')).toBe(false);
  season.hide();

  hub.uiManager.getUiFrm('UiBountyMain', (form) => form.show());
  await client.seen('UiBountyMain');
  const bounty = hub.uiManager.get_loaded_ui('UiBountyMain')!;
  // Loads the pass that was reset above, so that the window offers the card again before its
  // button is tapped.
  bounty.renew();
  await time.pass(500);
  tap(bounty.btn_buy_card);
  await client.seen('UiBountyBuy');
  Object.assign(player().more.bountyPass as object, { isBought: true });
  bounty.renew();
  await time.pass(500);
  expect(isOpen('UiBountyBuy')).toBe(false);
  bounty.hide();
});

test('bounty pass: if a group of tasks fails to load, the window shows an error and can load it again', async () => {
  const { bountyManager, bountyService } = hub;
  hub.uiManager.getUiFrm('UiBountyMain', (form) => form.show({ tabIndex: 1 }));
  await client.seen('UiBountyMain');
  await time.pass(500);

  const { list, retErrNode, toggleContainer } = hub.uiManager.get_loaded_ui('UiBountyMain')!;
  // Returns whether tasks are listed and whether the error is shown. Exactly one of the two should
  // be true.
  const shown = () => [list.count > 0, retErrNode.node.child('lost')!.active];
  const failRequests = () => vi.spyOn(bountyService, 'getTaskStates').mockResolvedValue(null);
  let request = failRequests();

  // Drops the tasks loaded so far. Otherwise the second group might come from memory, and the
  // failing request would never be made.
  bountyManager.clearMapData();
  toggleContainer.toggles[1]!.isChecked = true;
  await time.pass(500);
  expect(shown()).toEqual([false, true]);
  // The real request has to be back before the button is tapped, or the second attempt would fail
  // as well.
  request.mockRestore();
  tap(retErrNode.node.child('lost')!.child('again')!);
  await time.pass(500);
  expect(shown()).toEqual([true, false]);
  hub.uiManager.HideFrm('UiBountyMain');

  // The window opens again with the first group, and must not show the tasks of the second one instead.
  request = failRequests();
  bountyManager.clearMapData();
  hub.uiManager.getUiFrm('UiBountyMain', (form) => form.show({ tabIndex: 1 }));
  await time.pass(500);
  expect(shown()).toEqual([false, true]);
  request.mockRestore();
  hub.uiManager.HideFrm('UiBountyMain');
});

test('bounty pass: the task to share the game can be claimed right after the player has shared it', async () => {
  const { uiManager } = hub;
  const openTasks = async () => {
    uiManager.getUiFrm('UiBountyMain', (form) => form.show({ tabIndex: 1 }));
    await client.seen('UiBountyMain');
    await time.pass(500);
    const cells = uiManager.get_loaded_ui('UiBountyMain')!.list.getScrollView()!.content!.children;
    // Finds the task by the word for sharing in its text, since its place in the list isn't fixed.
    return cells
      .map((cell) => fieldsOf(cell, taskItem))
      .find(({ conditionLabel }) => conditionLabel.text.includes('分享'))!;
  };

  tap((await openTasks()).goTo);
  await client.until('the window to close', () => !isOpen('UiBountyMain'));
  // Looks the task up again, because the window was closed in between and its cells may have been
  // filled anew.
  expect((await openTasks()).getBtn.active).toBe(true);
  uiManager.HideFrm('UiBountyMain');
});

test('bounty pass: the window never shows the rewards of the player who was signed in before', async () => {
  const { bountyManager, bountyService, uiManager } = hub;
  uiManager.getUiFrm('UiBountyMain', (form) => form.show());
  await client.seen('UiBountyMain');
  await time.pass(500);

  const form = uiManager.get_loaded_ui('UiBountyMain')!;
  const shown = () => [form.track.node.active, form.note.node.child('lost')!.active];
  expect(shown()).toEqual([true, false]);
  form.hide();
  // Tells the manager and the window about the change of player without actually signing in as
  // somebody else.
  bountyManager.on_account_change();
  form.on_account_change();

  // With no response for the new player, only leftovers could fill the track. The error must
  // appear in its place.
  const request = vi.spyOn(bountyService, 'getRewardStates').mockResolvedValue(null);
  form.show();
  await time.pass(500);
  expect(shown()).toEqual([false, true]);
  request.mockRestore();
  form.renew();
  await time.pass(500);
  expect(shown()).toEqual([true, false]);
  form.hide();
});

/** Makes the next request lose its response, although the hall still carries it out. */
function loseResponse(service: object, name: string): void {
  const services = service as Record<string, (fields: object) => Promise<unknown>>;
  const request = services[name]!;
  // Waits for the real request first, so the hall has carried it out, and then turns a reply into
  // null. Only the next call is affected; later ones reach the service again.
  vi.spyOn(services, name).mockImplementationOnce(async (fields) => (await request(fields)) && null);
}

test('season and bounty pass: rewards aren’t offered again if the response to their claim was lost', async () => {
  // Clears the pass and the task counts, so that the three hands won below make rewards available
  // once more.
  Object.assign(player().more, { seasonPass: undefined, activityTasks: undefined, tasks: undefined });
  play(3, 1);

  const { qslManager, qslService, bountyService } = hub;
  await openPass(1098, 'UiQslMain');

  const season = hub.uiManager.get_loaded_ui('UiQslMain')!;
  season.toggle_group.toggles[1]!.isChecked = true;
  await time.pass(500);

  // Tells whether rewards of levels are waiting, and gives the status of the first task, which
  // goes from 1 to 2 when claimed. The two are claimed one after the other, so each lost response
  // is checked separately.
  const waiting = () => [qslManager.levelredpoint > 0, qslManager.currTaskList_1[0]!.status];
  expect(waiting()).toEqual([true, [1]]);
  loseResponse(qslService, 'getSeasonReward');
  tap(season.btn_getAll);
  await closeRewards('UiQslPropReward');
  expect(waiting()).toEqual([false, [1]]);
  loseResponse(qslService, 'getTaskReward');
  tap(season.btn_getall);
  await closeRewards('UiPropRewards');
  expect([waiting()[1], season.lb_currLv.text]).toEqual([[2], '2']);
  season.hide();

  hub.uiManager.getUiFrm('UiBountyMain', (form) => form.show({ tabIndex: 1 }));
  await client.seen('UiBountyMain');
  await time.pass(500);

  const bounty = hub.uiManager.get_loaded_ui('UiBountyMain')!;
  // Counts the tasks that can be claimed, from the list's data and not its cells, so tasks outside
  // the visible part count too.
  const open = () => (bounty.list.adapter!.dataSet as { status: number }[]).filter(({ status }) => status === 1).length;

  // Makes sure that there is something to claim, as the 0 below would otherwise prove nothing.
  expect(open()).toBeGreaterThan(0);
  loseResponse(bountyService, 'getTaskReward');
  tap(bounty.btn_getall);
  await time.pass(500);
  expect(open()).toBe(0);
  bounty.hide();
});

test('bounty pass: buying the card unlocks paid rewards even if the server has left out their state', async () => {
  const { bountyManager } = hub;
  // Both replies leave out fields: the reward has no states, and the pass has no current points.
  // The handlers aren't put back, so a test added after this one would get these replies too.
  hall.handlers.getBountyRewards = () => ({ state_list: [{ rewardid: 1 }] });
  hall.handlers.getBountyPass = () => ({ task_bounty_schedule: { user_lv: 1, next_exp: 100 } });
  void Promise.all([bountyManager.getCommonStates(), bountyManager.getRewardStates()]);
  await time.pass(500);
  bountyManager.setBuyState();
  // The missing free state becomes 0. The paid one becomes 1, because the player has reached level
  // 1 and the card is now bought.
  expect(bountyManager.currRewardState).toEqual([{ rewardid: 1, status1: 0, status2: 1 }]);
  expect(bountyManager.user.current_exp).toBe(0);
});
