/*
 * Runs the make-ten pages in a whole client against a local hall, whose player data the tests read
 * and change directly. One client serves all tests, so skins, items and dan changes carry over
 * from one test to the next, and the order matters. A test typically prepares the player's state,
 * opens a page from the lobby, clicks nodes or sends a push, lets time pass, and then compares the
 * page with the hall's data. Many end by checking that `problems` is still empty.
 */
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { today } from '../../../../localhall/days.ts';
import { addItems, countOf } from '../../../../localhall/handlers/bagItems.ts';
import { danOf, updateMakeTenRanks } from '../../../../localhall/handlers/makeTenPagesDan.ts';
import { tasksOf } from '../../../../localhall/taskStates.ts';
import { down, move, tap, up } from '../../../../testing/fakeFinger.ts';
import { WholeClient } from '../../../../testing/wholeClient.ts';
import { D } from '../../../core/config/D.ts';
import { kOrnamentType } from '../../../core/constants/dress.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { navTo } from '../../../core/tools/navigation.ts';
import { Hall } from '../../../core/wire/hallMessages.ts';
import type { Node } from '../../../engine/Node.ts';
import { Label } from '../../../engine/widgets/Label.ts';
import { Toggle } from '../../../engine/widgets/Toggle.ts';
import { HostedPages } from '../../../hall/activities/base/HostedPages.ts';
import { hub } from '../../../hub.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import type { WindowName } from '../../../ui/forms/Forms.ts';
import { hideWindows } from '../../../ui/forms/hideWindows.ts';
import { clothPicture } from '../../shared/pictures.ts';
import { LESSON } from './guide/lesson.ts';
import { DAILY } from './tasks/c10ttlEveryDayTask.ts';

const client = new WholeClient();
const { time, hall, problems } = client;

const player = () => hall.players.find(globalData.myUid)!;
/**
 * Gives the form only once it has been loaded, so code that polls for a new window uses `?.` on
 * the result.
 */
const form = (name: WindowName) => hub.uiManager.get_loaded_ui(name) as any;
const click = (node: Node) => UIEventListener.forQuickTaps(node).click();
const ownedCount = (item: number) => countOf(player(), item);
const rowsOf = (view: any): Node[] => view.scrollView.content.children.filter(({ active }: Node) => active);
/** Returns the row of a list whose label `field` contains this text. */
const rowWith = (view: any, field: string, searchText: string) =>
  rowsOf(view).find((row) => row.child(field)!.component(Label)!.text.includes(searchText))!;

const [DIAMONDS, COINS] = [1, 2];
/**
 * Identifies the sign-in both as a tab of the task center and as the key of its progress in
 * `sevenDays`.
 */
const SIGN_IN = 1084;
const WEEK_CARD = 1921;

/**
 * Relies on the lobby having a button field with the same name as the window that it opens.
 */
async function open(page: WindowName): Promise<void> {
  click(form('c10ttlStart')[page]);
  await client.seen(page);
  await time.pass(1000);
}

beforeAll(async () => {
  await client.start();
  navTo(5);
});
// Closes what an earlier test may have left open. Windows that aren't listed here have to be
// hidden by the tests that open them.
beforeEach(async () => {
  hideWindows('c10ttlTaskCenter', 'c10ttlShop', 'c10ttlDress', 'UiPropRewards');
  await client.seen('c10ttlStart');
  await time.pass(1500);
});
afterAll(() => client.stop());

test('a task of the make-ten game pays its reward only once, and its points open the chest', async () => {
  await open('c10ttlTaskCenter');

  const { tasks, tabs } = form('c10ttlTaskCenter');
  expect(tasks.node.active).toBe(false);
  tabs.choose(DAILY);
  await time.pass(500);

  const coins = ownedCount(COINS);
  const button = rowWith(tasks.view, 'name@Label', '今日登录').child('getBtn@')!;

  // The string has two characters, so this clicks twice. The second click must not pay again.
  for (const _ of 'ab') click(button);
  await client.until('the points', () => tasks.points.text.includes('10/40'));
  expect(ownedCount(COINS) - coins).toBe(1000);
  // Completes the second task in the hall's data. The page learns of it only through the refresh
  // that follows.
  tasksOf(player()).progress[802] = 3;
  void tasks.refreshTaskData();
  await time.pass(500);
  click(rowWith(tasks.view, 'name@Label', '开始3局').child('getBtn@')!);
  await client.until('the chest', () => tasks.btn_get.active);
  for (const _ of 'ab') click(tasks.btn_get);
  // The points are now counted towards the next chest, at 100 instead of 40.
  await client.until('the next chest', () => tasks.points.text.includes('40/100'));
  // The login task's 1000 was checked above, so the second task and the chest have added 5000
  // together, despite the double click on the chest.
  expect(ownedCount(COINS) - coins).toBe(1000 + 2000 + 3000);
  expect(problems).toEqual([]);
});

test('if a page of the task center can’t be loaded, a second tap on its tab tries again', async () => {
  await open('c10ttlTaskCenter');
  const { tabs } = form('c10ttlTaskCenter');
  tabs.choose(DAILY);

  // Only the first call fails; the second one runs the real method. The spy is set after the daily
  // tab was chosen, so that choice isn't counted.
  const showPage = vi.spyOn(HostedPages.prototype, 'show').mockResolvedValueOnce(false);
  for (const _ of 'ab') {
    tabs.node.componentsBelow(Toggle)[0]!.tap();
    await time.pass(500);
  }
  // The count would stay at 1 if the tab ignored the second tap after the failure.
  expect(showPage).toHaveBeenCalledTimes(2);
  showPage.mockRestore();
});

test('the seven-day sign-in shows its rewards even if the server sends only the list of days', async () => {
  // The sign-in starts today with no day claimed, so the first day can still be claimed below.
  Object.assign(player().more, { sevenDays: { [SIGN_IN]: { first: today(), days: [], steps: [], doubled: [] } } });
  await open('c10ttlTaskCenter');
  form('c10ttlTaskCenter').tabs.choose(SIGN_IN);
  // The content holds more than one child once the sign-in's page has been added, and that page is
  // the last child.
  await client.until('the days', () => form('c10ttlTaskCenter').content.children.length > 1);
  await time.pass(1000);

  const page = form('c10ttlTaskCenter').content.children.at(-1).component('c10ttlSevenSignin') as any;
  // The gift below refers to this entry by its `shop_id` of 99, which gives the page a reward of
  // 1000 coins to show.
  D.rewardConfig[99] = { reward_id: 99, prop_ids: [COINS], prop_nums: [1000] };

  const seven_day_gift_list = [{ shop_id: 99, general_receiving_status: 1 }];
  const act_data = JSON.stringify({ seven_day_gift_list, current_what_day: 1, countersign_type: 1 });
  // Hands the page a reply with the list of days but without other reward data. The remaining
  // fields keep the values that the page has loaded.
  page.setActUi({ ...page.currActiveData, act_data });

  const [day] = page.days_content.children;
  expect(day.child('words@Label').component(Label).text).toContain('1000');
  click(day);
  await client.seen('UiPropRewards');
  expect(problems).toEqual([]);
});

test('an activity without a page in the task center opens its own window, and the current page stays', async () => {
  await open('c10ttlTaskCenter');

  const { tabs, tasks } = form('c10ttlTaskCenter');
  tabs.choose(DAILY);
  tabs.choose(WEEK_CARD);
  await client.seen('uiActC10WeekCard');
  expect(tasks.node.active).toBe(true);
  // `beforeEach` doesn't close this window, so it is hidden here.
  hub.uiManager.HideFrm('uiActC10WeekCard');
});

test('making up a missed day of the seven-day sign-in charges its 5 diamonds only once', async () => {
  // The first day was two days ago and is claimed, so today is the third day and the second one
  // was missed.
  const first = today() - 2;
  Object.assign(player().more, { sevenDays: { [SIGN_IN]: { first, days: [1], steps: [], doubled: [] } } });
  await open('c10ttlTaskCenter');
  form('c10ttlTaskCenter').tabs.choose(SIGN_IN);
  await client.until('the days', () => form('c10ttlTaskCenter').content.children.length > 1);
  await time.pass(1000);

  const page = form('c10ttlTaskCenter').content.children.at(-1).component('c10ttlSevenSignin') as any;
  const diamonds = ownedCount(DIAMONDS);

  // Index 1 is the second day, the missed one.
  click(page.days_content.children[1]);
  await time.pass(1000);
  // Confirms the purchase if the page asks first.
  if (hub.uiManager.getUIVisible('UiHallTip')) click(form('UiHallTip').btnok);
  await client.until('the payment', () => ownedCount(DIAMONDS) < diamonds);
  // Leaves time for a second charge to arrive. Checking right after the first one would miss it.
  await time.pass(1000);
  expect(diamonds - ownedCount(DIAMONDS)).toBe(5);
  expect(problems).toEqual([]);
});

test('the make-ten game’s shop sells an item and shows how many the player has', async () => {
  await open('c10ttlShop');

  const { view } = form('c10ttlShop');
  const before = ownedCount(3041);

  click(rowWith(view, 'name@Label', '双倍牌').child('btndiamond@')!);
  await time.pass(1000);
  if (hub.uiManager.getUIVisible('UiHallTip')) click(form('UiHallTip').btnok);
  await client.until('the item', () => ownedCount(3041) === before + 1);

  // Looks the row up again on each call, so it also works if the list has replaced its rows.
  const ownedText = () => rowWith(view, 'name@Label', '双倍牌').child('own@Label')!.component(Label)!.text;
  await client.until('its number', () => ownedText() === `剩余${before + 1}张`);
  // The player gets one more of this item, but the push message about it is lost because the connection drops.
  hall.muteConnection(globalData.myUid);
  // Together with the purchase above, this makes two more than `before`.
  addItems(hall, player(), [{ prop_id: 3041, prop_num: 1 }]);
  hall.dropConnection(globalData.myUid);
  await client.until('the number after a login', () => ownedText() === `剩余${before + 2}张`);
  expect(problems).toEqual([]);
});

test('a weekly card isn’t offered again once its payment arrives, even if the shop was reopened meanwhile', async () => {
  // Opens the shop and waits for its offers. The form may not be loaded at first, hence the `?.`.
  const openShop = async () => {
    hub.uiManager.getUiFrm('c10ttlBuyStrength', (page) => page.show(true));
    await client.until('the offers', () => form('c10ttlBuyStrength')?.all.active);
    // If the card appeared later than the other offers, they would move away under the player's finger.
    expect(form('c10ttlBuyStrength').card.active).toBe(true);
  };
  // Simulates the hall's message about a delivered payment. The activity's ID is inside a JSON
  // string, as `other_data` is text.
  const deliver = (act_id: number) =>
    hall.push(globalData.myUid, Hall.purchaseDelivered, { goods_id: 1, other_data: JSON.stringify({ act_id }) });

  await openShop();
  form('c10ttlBuyStrength').hide();
  // The second visit is the point of this test: the page must still react to a payment after it
  // was hidden and shown again.
  await openShop();
  // A payment for another activity must leave the card on offer.
  deliver(WEEK_CARD + 1);
  await time.pass(500);
  expect(form('c10ttlBuyStrength').card.active).toBe(true);
  deliver(WEEK_CARD);
  await time.pass(500);
  expect(form('c10ttlBuyStrength').card.active).toBe(false);
  form('c10ttlBuyStrength').hide();
  expect(problems).toEqual([]);
});

test('a player can equip a new skin, which then appears on the board', async () => {
  await open('c10ttlDress');

  const page = form('c10ttlDress');
  // Row 0 is the equipped skin, and the others follow by ID. The player doesn't own this one yet,
  // so it can be bought but not equipped.
  click(page.dresses.children[1]);
  expect([page.btn_buy.active, page.btn_use.active]).toEqual([true, false]);

  // Puts the skin into the player's bag before sending the push, because the push makes the page
  // load the skins from the hall.
  const giveSkin = (prop_id: number) => {
    addItems(hall, player(), [{ prop_id, prop_num: 1 }]);
    hall.push(globalData.myUid, Hall.rewardReceived, { window_type: 0, data: [{ prop_id, prop_num: 1 }] });
  };
  // Reads the mark on the lobby's button for this page, not the dots in the list of skins.
  const isNew = () => form('c10ttlStart').c10ttlDress.child('news').active;

  giveSkin(20761);
  await client.until('the button', () => page.btn_use.active);
  // The first new skin is already selected, so it has no red dot. The second one has.
  await time.pass(500);
  expect(isNew()).toBe(false);
  giveSkin(20762);
  await client.until('the dot', isNew);
  // After a reconnect, the page and the bag load the skins at the same moment and share the server's reply.
  hall.dropConnection(globalData.myUid);
  await time.pass(3000);
  expect(isNew()).toBe(true);
  click(page.dresses.children[2]);
  // No time passes after the click, so the mark has to go at once, without waiting for a reply.
  expect(isNew()).toBe(false);
  // Selects the first new skin again, because `use` equips whichever skin is selected.
  click(page.dresses.children[1]);
  click(page.btn_use);
  await client.until('the mark', () => page.in_use.active);
  // The hall has stored the choice too, so the mark on the page isn't just a local change.
  expect(player().user.eff_ten_room).toBe(5000002);
  // Equips a skin in the same way as the popup of a reward.
  void hub.userBagManager.useDressBatch([{ equip_type: kOrnamentType.C10_DRESS, equip_id: 5000001 }]);
  await time.pass(1000);
  // Makes the board set itself up again, so that it takes the skin equipped last.
  globalData.c10_GameDesk.init();
  expect((globalData.c10_GameDesk as any).ui.cloth.picture).toBe(clothPicture('bamboo'));
  expect(problems).toEqual([]);
});

test('a skin that the player owns isn’t offered for sale while the page is loading', async () => {
  addItems(hall, player(), [{ prop_id: 20762, prop_num: 1 }]);
  hall.push(globalData.myUid, Hall.rewardReceived, { window_type: 0, data: [{ prop_id: 20762, prop_num: 1 }] });
  // Lets the bag take in the new skin before the page opens, since the page will have no other
  // source for it.
  await time.pass(1000);

  // This promise never settles, so the page stays in its loading state and can only show what the
  // bag knows.
  const load = vi.spyOn(hub.userBagManager, 'getUserDressUp').mockReturnValue(new Promise(() => {}));
  await open('c10ttlDress');
  const page = form('c10ttlDress');
  click(page.dresses.children[2]);
  // The skin is owned but not equipped, so it is offered for use and not for sale.
  expect([page.btn_buy.active, page.btn_use.active]).toEqual([false, true]);
  load.mockRestore();
});

test('a player sees how a game has changed their dan (skill rank)', async () => {
  // A score of 450 in dan 5 is close enough to the limit for the next game to raise the dan.
  Object.assign(danOf(hall, player()), { dan: 5, score: 450 });
  updateMakeTenRanks(hall, [player()], globalData.myUid);
  await client.until('the change', () => hub.c10ttlDanManager.danChangeDataS2C);

  let isOver = false;
  // A flag records the end, because awaiting the promise here would leave no chance to check the
  // window while it is shown.
  void hub.c10ttlDanManager.showDanChange().then(() => {
    isOver = true;
  });

  await client.seen('c10ttlDanChange');
  await client.until('its end', () => isOver, 15);
  expect(hub.uiManager.getUIVisible('c10ttlDanChange')).toBe(false);
  // The score starts again at 0 in the new dan instead of carrying over.
  expect(danOf(hall, player())).toMatchObject({ dan: 6, score: 0 });
  expect(problems).toEqual([]);
});

test.each(['c10ttlTaskCenter', 'c10ttlAchieve'] as const)(
  'the tasks in %s are loaded again after a failed claim, because its reward may have been given',
  async (page) => {
    await open(page);
    if (page === 'c10ttlTaskCenter') form(page).tabs.choose(DAILY);
    await time.pass(500);

    // The task center keeps its list in a part of the form, while the achievements page is the
    // list itself.
    const list = page === 'c10ttlTaskCenter' ? form(page).tasks : form(page);
    // Set after the page has loaded, so only loads caused by the claim are counted. The real
    // method still runs.
    const load = vi.spyOn(hub.taskService, 'getTaskStates');
    vi.spyOn(hub.taskService, 'getTaskReward').mockResolvedValueOnce(null);

    const row = rowsOf(list.view)[0]!;
    // Shows the button whatever the task's state is, so that there is something to claim.
    row.child('getBtn@')!.active = true;
    click(row.child('getBtn@')!);
    await time.pass(500);
    expect(load).toHaveBeenCalledOnce();
    vi.restoreAllMocks();
    hideWindows(page);
  },
);

// The three replies lose their lists at different places: two in the client's own request methods,
// and one in the hall's handler, whose reply still travels to the client.
test('rankings are shown as empty, and the tower can be played, if the server leaves out the lists', async () => {
  vi.spyOn(hub.c10ttlDanManager, 'req_danRankData').mockResolvedValueOnce({ ret: 1 } as never);
  vi.spyOn(client.hall.handlers, 'getMakeTenRanking').mockReturnValueOnce({});
  vi.spyOn(hub.GC10ttlService, 'req_climbingTower_info').mockResolvedValueOnce({ ret: 1, current_layers: 3 } as never);
  for (const name of ['c10ttlDanRank', 'c10ttlRank', 'c10ttlClimbingTowerMain'] as const)
    hub.uiManager.getUiFrm(name, (page) => page.show());
  await time.pass(1500);

  const isEmpty = (name: WindowName) => form(name).note.node.child('empty').active;
  expect([isEmpty('c10ttlDanRank'), isEmpty('c10ttlRank')]).toEqual([true, true]);
  // The tower's button depends on the current layer, which the reply still contains, and must not
  // be lost with the list.
  expect(form('c10ttlClimbingTowerMain').btn_start.active).toBe(true);
  for (const name of ['c10ttlDanRank', 'c10ttlRank', 'c10ttlClimbingTowerMain'] as const) form(name).hide();
  expect(problems).toEqual([]);
});

test('the tower’s ranking keeps its scroll position in a reload, and starts at the top on each visit', async () => {
  // Twenty players, from 30 layers down to 11, make the list long enough to be scrolled by 300.
  const rank = Array.from({ length: 20 }, (_, index) => ({ uid: 100_001 + index, layers: 30 - index }));
  const response = { ret: 1, current_layers: 3, rank, current_layers_users: [] };
  // Replaces every request, not just one, because the page loads on opening, on `renew` and on the
  // second visit.
  vi.spyOn(hub.GC10ttlService, 'req_climbingTower_info').mockResolvedValue(response as never);

  const openTower = async () => {
    hub.uiManager.getUiFrm('c10ttlClimbingTowerMain', (page) => page.show());
    await time.pass(1000);
  };
  await openTower();

  const tower = form('c10ttlClimbingTowerMain');
  const { scrollView } = tower.climbers;

  scrollView.scrollTo({ y: 300 });
  tower.renew();
  await time.pass(500);
  expect(scrollView.offset.y).toBe(300);
  tower.hide();
  await openTower();
  expect(scrollView.offset.y).toBe(0);
  tower.hide();
  vi.restoreAllMocks();
});

test('an open ranking becomes empty when a reload returns no entries', async () => {
  const names = ['c10ttlDanRank', 'c10ttlRank'] as const;
  for (const name of names) hub.uiManager.getUiFrm(name, (page) => page.show());
  // The first load must finish before the replies are replaced. Otherwise it would use up the
  // empty ones, and the reload would get real entries.
  await client.until('the rankings', () => names.every((name) => form(name)?.own.active));
  vi.spyOn(hub.c10ttlDanManager, 'req_danRankData').mockResolvedValueOnce({ ret: 1 } as never);
  vi.spyOn(client.hall.handlers, 'getMakeTenRanking').mockReturnValueOnce({});
  for (const name of names) form(name).renew();
  await time.pass(1500);
  // The player's own row has to disappear with the entries, or it would show an outdated rank.
  for (const name of names) expect([form(name).view.count, form(name).own.active]).toEqual([0, false]);
  for (const name of names) form(name).hide();
});

test('a player who leaves the lobby too early sees the result of the last season on the next visit, and only once', async () => {
  const danState = danOf(hall, player());
  // Puts the player one season behind, so the hall has a season result to report.
  Object.assign(danState, { season: danState.season - 1, dan: 3 });

  const lobby = form('c10ttlStart');
  lobby.show();
  // No time passes between showing and hiding, so the lobby is already closed when a reply
  // arrives.
  lobby.hide();
  await time.pass(500);
  lobby.show();
  await client.seen('c10ttlNewSeason');
  hub.uiManager.HideFrm('c10ttlNewSeason', false);
  // The result has been seen by now, so this visit must not show it again.
  lobby.show();
  await time.pass(1000);
  expect(hub.uiManager.getUIVisible('c10ttlNewSeason')).toBe(false);
  expect(problems).toEqual([]);
});

test('following the make-ten tutorial wins its game, and the next simple game is an easy one', async () => {
  await open('c10ttlGuide');

  const page = form('c10ttlGuide');
  // The covered board has its menu button here. It must not react to the tap.
  const { x, y } = globalData.c10_GameDesk.ui.btnMenu.worldPosition;

  // A tap at a screen position goes through the touch handling, so the covering window can block
  // it. `click` would call the button's handler directly.
  tap(x, y);
  await time.pass(500);
  expect(hub.uiManager.getUIVisible('c10ttlSetting')).toBe(false);

  for (const { act, column, says } of LESSON) {
    // The last two steps have the same text, so the text alone doesn't show that the first of them
    // is over. `isMoving` must be false as well, because the guide ignores taps during a move.
    await client.until('the hint', () => page.tips.text === says && !page.isMoving);
    // Opening the first row works with any column, so 1 is used. Drawing has no column either, and
    // `undefined` makes `worldOf` return the place of the supply tile.
    const { x, y } = page.worldOf(column ?? (act === 'open' ? 1 : undefined));
    if (act === 'drop') {
      // Dropping is the one step done by dragging: it starts on the supply tile and ends on the
      // top tile of the step's column.
      const from = page.supply.worldPosition;
      down(from.x, from.y);
      move(from.x - 40, from.y);
      move(x, y);
      up(x, y);
    } else tap(x, y);
    await time.pass(100);
  }

  await client.seen('c10ttlHallTip');
  click(form('c10ttlHallTip').btnok);
  await client.until('a simple game', () => globalData.c10_GameDesk.isPlaying);
  // An easy game has a plan. The guide asks for one only if storage has no mark of an earlier
  // first game, so this holds just once for the same stored data.
  expect(globalData.c10_GameDesk.game.plan).not.toBeNull();
  expect(problems).toEqual([]);
});
