/*
 * Tests the town lists, their tasks and related town windows in a whole client connected to a
 * local hall. The tests change data in the hall or tap controls, let time pass so that responses
 * and animations can finish, and then read the visible nodes. They share one client that is
 * started once, so notices, items and windows left behind by one test are still there in the next.
 * That is why most of them close their windows and some undo their changes. Visits to other towns
 * are recorded by a mock, so the client stays in the player's own town.
 */
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { addItems, countOf } from '../../../../localhall/handlers/bagItems.ts';
import { seconds } from '../../../../localhall/Players.ts';
import { addTownNotice } from '../../../../localhall/town/townChanges.ts';
import { raidDelays } from '../../../../localhall/town/townRaiders.ts';
import { townOf } from '../../../../localhall/town/towns.ts';
import { tap as touch } from '../../../../testing/fakeFinger.ts';
import { WholeClient } from '../../../../testing/wholeClient.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { ClaimState } from '../../../core/wire/ClaimState.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { me } from '../../../services/player/me.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import type { ShowArgs, WindowName } from '../../../ui/forms/Forms.ts';
import { openForm } from '../../../ui/forms/showForm.ts';
import type { AnswerNote } from '../../../ui/kit/elements/answerNote.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import type { ListView } from '../../../ui/list/ListView.ts';
import { NoticeKind, RankBy, TownAction, TownItemID } from '../rules/kinds.ts';
import { townService } from '../service/townService.ts';
import { playerTag } from '../shared/playerTag.ts';
import { noticeRow } from './noticeRow.ts';
import { rankRow } from './rankRow.ts';
import { TOWN_TASKS } from './townTasks.ts';

const client = new WholeClient();
const { time, hall, line } = client;

const player = () => hall.players.find(globalData.myUid)!;
const tap = (node: Node) => node.component(UIEventListener)!.click();
/**
 * Adds the difference to the wanted count, which may be negative. With 12 keys in the bag and 9
 * wanted, it adds -3.
 */
const setItemCount = (prop_id: number, count: number) =>
  addItems(hall, player(), [{ prop_id, prop_num: count - countOf(player(), prop_id) }]);
const isOpen = (name: WindowName) => hub.uiManager.getUIVisible(name);
/** The visible rows from top to bottom. */
const rowsOf = (list: ListView) =>
  list.scrollView!.content!.children.filter((row) => row.active).sort((a, b) => b.y - a.y);
/**
 * The second that passes lets the window finish its opening animation and receive its first data
 * before a test reads or taps it.
 */
const openWindow = async <Name extends WindowName>(name: Name, ...args: ShowArgs<Name>) => {
  const form = await openForm(name, ...args);
  await time.pass(1000);
  return form;
};

beforeAll(async () => {
  raidDelays.pace = 3600_000;
  hall.players.firstLevel = 8;
  await client.start();
  // The daily sign-in window has opened automatically and would cover the town.
  hub.uiManager.HideFrm('uiActSignIn');
  await hub.townBaseManager.enterSelfTown();
  await time.pass(1000);
});
/**
 * Resolves without entering a town and records the arguments, from which the tests see where a
 * button would have led.
 */
const visits = vi.fn(async () => {});
beforeEach(() => {
  vi.spyOn(hub.townBaseManager, 'enterOtherTown').mockImplementation(visits);
});
// The mock is shared by the tests, so its recorded calls have to be cleared for the counts to
// start at 0.
afterEach(() => visits.mockClear());
afterAll(() => client.stop());

test('the town’s notices load with the town, new ones appear at the top, and the button of a notice opens the town of the player who caused it', async () => {
  // Watches the real request without replacing it. The check at the end proves that the window
  // used the notices loaded along with the town.
  const requested = vi.spyOn(townService, 'getTownNoticeList');
  const form = (await openWindow('UiTownNotice'))!;
  // Describes each row by its text and adds `>` if its button is visible, so one comparison covers
  // both.
  const visibleState = () =>
    rowsOf(form.notices).map((row) => {
      const { infoLabel, btnNode } = fieldsOf(row, noticeRow);
      return infoLabel.text + (btnNode.active ? '>' : '');
    });
  const first = ['探访了你的小镇！>', '突袭了你的小镇！>', '攻击了你的小镇，攻击被防御！>', '攻击了你的小镇！>'];

  expect(visibleState()).toEqual(first);
  tap(form.closeBtn);
  await time.pass(500);
  expect(isOpen('UiTownNotice')).toBe(false);
  await openWindow('UiTownNotice');
  // Both notices arrive while the window is open, so they show up only if the event redraws the
  // list.
  addTownNotice(hall, globalData.myUid, 120_011, NoticeKind.RAIDED);
  addTownNotice(hall, globalData.myUid, 120_011, 5);
  await time.pass(500);
  // The notice added last is on top. Its kind 5 has no entry in the table of `noticeRow`, so it
  // has the default text and no `>`.
  expect(visibleState().slice(0, 3)).toEqual(['来过你的小镇！', '突袭了你的小镇！>', first[0]]);
  expect(requested).not.toHaveBeenCalled();
  // Row 1 is the raid added above, hence the expected action `RAID` and the ID of the raider.
  tap(fieldsOf(rowsOf(form.notices)[1]!, noticeRow).btnNode);
  await time.pass(500);
  expect(visits.mock.calls).toEqual([[TownAction.RAID, 120_011]]);
  expect(isOpen('UiTownNotice')).toBe(false);
});

test('a town notice isn’t missing from the list if the response about the player who caused it gets lost', async () => {
  // Only the next call resolves to null. The notice must be listed even without the details about
  // the player's town.
  vi.spyOn(townService, 'getTargetTownInfo').mockResolvedValueOnce(null);
  addTownNotice(hall, globalData.myUid, 120_011, NoticeKind.VISITED);
  await time.pass(500);
  const form = (await openWindow('UiTownNotice'))!;
  expect(fieldsOf(rowsOf(form.notices)[0]!, noticeRow).infoLabel.text).toBe('探访了你的小镇！');
  tap(form.closeBtn);
  await time.pass(500);
});

test('players who attacked or raided the town are offered as targets for striking back', async () => {
  // The requests are started first and awaited only after time has passed, because their responses
  // arrive within that time.
  const requested = Promise.all([2, 3].map((type) => townService.getFriendUserList(type)));
  await time.pass(500);

  const [attackers, robbers] = (await requested).map((page) => page!.list.map(({ uid }) => uid));
  // Keeps the order of the notices, which matters for the exact comparison of the attackers below.
  const senderIds = (...kinds: number[]) =>
    hub.townBaseManager.noticeLst.flatMap(({ op_type, op_uid }) => (kinds.includes(op_type) ? [op_uid] : []));

  // Attacks that were fended off count as well, so both kinds are expected.
  expect(attackers).toEqual(senderIds(NoticeKind.DEFENDED, NoticeKind.ATTACKED));
  // Checks only that the raider of the last listed raid is among the robbers. Others may be in the
  // list too.
  expect(robbers).toEqual(expect.arrayContaining(senderIds(NoticeKind.RAIDED).slice(-1)));
});

test('an attack while the connection is lost appears in the town’s notices, and the red dot stays until they are read', async () => {
  // Enters the town again before reading the dot, so the result reflects what the town loads and
  // not a leftover state of the window.
  const hasRedDot = async () => {
    await hub.townBaseManager.enterSelfTown();
    await time.pass(500);
    return hub.uiManager.get_loaded_ui('UiCityMain')!.noticeRed.active;
  };

  // The earlier tests opened the list after or while their notices arrived, so nothing is unread
  // at this point.
  expect(await hasRedDot()).toBe(false);
  line.cut();
  await time.pass(1000);
  // Added while the line is cut, so the notice can't reach the client as it happens and has to be
  // picked up after the connection is back.
  addTownNotice(hall, globalData.myUid, 120_011, NoticeKind.ATTACKED);
  await time.pass(200);
  // The dot is read only after the client has logged in again, since entering the town needs the
  // connection.
  await client.until('the line', () => globalData.loginState);
  await time.pass(1000);
  expect(await hasRedDot()).toBe(true);

  const form = (await openWindow('UiTownNotice'))!;
  expect(fieldsOf(rowsOf(form.notices)[0]!, noticeRow).infoLabel.text).toContain('攻击了你的小镇！');
  tap(form.closeBtn);
  await time.pass(500);
  expect(await hasRedDot()).toBe(false);
});

test('the town ranking is sorted by stars at first, and a button opens the town of a ranked player', async () => {
  const form = (await openWindow('UiRank'))!;
  // Drops the leading `x` of the label, so `x12` becomes the number 12.
  const stars = rowsOf(form.ranked).map((row) => Number(fieldsOf(row, rankRow).starLabel.text.slice(1)));

  expect(stars.length).toBeGreaterThan(5);
  // Sorts a copy, because `sort` changes its array in place and would otherwise make the
  // comparison succeed for any order.
  expect(stars).toEqual([...stars].sort((a, b) => b - a));
  // The tab chosen last stays, whichever response arrives first.
  form.pages.toggles[1]!.isChecked = true;
  // Chosen with no time in between, so the request for the previous tab is still running. The
  // coins must win, which shows in the visible group.
  form.pages.toggles[2]!.isChecked = true;
  await time.pass(500);
  const { goldNode, starNode } = fieldsOf(rowsOf(form.ranked)[0]!, rankRow);
  expect([goldNode.active, starNode.active]).toEqual([true, false]);
  form.pages.toggles[1]!.isChecked = true;
  await time.pass(500);
  tap(fieldsOf(rowsOf(form.ranked)[0]!, rankRow).toTown);
  // A visit is counted only if the top town by score belongs to someone else, because the player's
  // own town is entered by another method.
  expect([visits.mock.calls.length, isOpen('UiRank')]).toEqual([1, false]);
});

test('the town ranking by coins starts with the richest player', async () => {
  const { user } = hall.players.find(globalData.myUid)!;
  const previousCoins = user.gold_bean;
  // Large enough to put the player ahead of everyone else by coins.
  user.gold_bean = 10 ** 12;

  const form = (await openWindow('UiRank'))!;
  form.pages.toggles[2]!.isChecked = true;
  await time.pass(500);
  // Restored as soon as the ranking has arrived and before the check, so a failure here doesn't
  // leave the fortune to later tests.
  user.gold_bean = previousCoins;

  const { tag } = fieldsOf(rowsOf(form.ranked)[0]!, rankRow);
  expect(fieldsOf(tag, playerTag).nick.text).toBe(user.name);
  form.hide();
});

test('in the town ranking by score, raids and destroyed buildings count for the player who attacked, not for the victim', async () => {
  const victim = 120_011;
  // Requests the ranking directly from the service and returns the scores of the player and the
  // victim, in this order. Both have to be in the list.
  const loadScores = async () => {
    const requested = townService.getTownRankListData(RankBy.SCORE);
    await time.pass(500);
    const { list } = (await requested)!;
    return [globalData.myUid, victim].map((id) => list.find(({ uid }) => uid === id)!.score);
  };

  const [ownScore, victimScore] = await loadScores();
  // The first ID is the player whose town is hit, and the second is the one who did it.
  addTownNotice(hall, victim, globalData.myUid, NoticeKind.RAIDED, { raids: 1 });
  addTownNotice(hall, victim, globalData.myUid, NoticeKind.ATTACKED, { attacks: 1, demolished: 1 });
  // The raid, the attack and the demolished building add 4 points in total to the player, and the
  // victim's score stays the same.
  expect(await loadScores()).toEqual([ownScore! + 4, victimScore]);
});

test('a reloaded ranking of towns keeps its scroll position, and another ranking starts at the top', async () => {
  const form = (await openWindow('UiRank'))!;
  const { scrollView } = form.ranked;

  scrollView!.scrollTo({ x: 0, y: 150 });
  // Requests the tab that is already open, so the list gets the same key and must stay at 150.
  form.renew();
  await time.pass(500);
  expect(scrollView!.offset.y).toBe(150);
  // Another tab means another key, and the list must go back to 0.
  form.pages.toggles[1]!.isChecked = true;
  await time.pass(500);
  expect(scrollView!.offset.y).toBe(0);
  form.hide();
});

test('a ranking of towns without players shows a message instead of the list', async () => {
  // Fetches a real ranking first, which serves as the filled response for the mock below.
  const requested = townService.getTownRankListData(0);
  await time.pass(500);

  const { list } = (await requested)!;
  // The first response goes to the ranking requested on opening and the second to the tab chosen
  // afterwards, so the order of the two matters.
  vi.spyOn(townService, 'getTownRankListData')
    .mockResolvedValueOnce({ ret: 1, list })
    .mockResolvedValueOnce({ ret: 1, list: [] });

  const form = (await openWindow('UiRank'))!;
  // Pairs whether the list has rows with whether the message for an empty list is visible. Exactly
  // one of them should be true in each step.
  const visibleState = () => [form.ranked.count > 0, form.note.node.child('empty')!.active];

  expect(visibleState()).toEqual([true, false]);
  form.pages.toggles[1]!.isChecked = true;
  await time.pass(500);
  expect(visibleState()).toEqual([false, true]);
  form.hide();
});

const { TownItem_Chuizi: HAMMER, TownItem_AttCard: MISSILE, TownItem_Key: KEY } = TownItemID;
// Each case gives the index of the task, the item, its count and the window expected after the
// tap. The cases with 9 and 10 keys lie on either side of the limit, which is inclusive.
test.each([
  [
    'the daily task to build something opens the town’s tutorial if the player has enough hammers to build',
    0,
    HAMMER,
    60,
    'UiTownGuide',
  ],
  [
    'the daily task to build something opens a dialog instead of the tutorial if the player has no hammers',
    0,
    HAMMER,
    0,
    'UiHallTip',
  ],
  ['the daily task to attack a town opens a dialog if the player has no attack card', 1, MISSILE, 0, 'UiHallTip'],
  [
    'the daily task to open a box of cards opens a dialog if the player has fewer than the required ten keys',
    4,
    KEY,
    9,
    'UiHallTip',
  ],
  [
    'the daily task to open a box of cards opens the town’s tutorial if the player has the required ten keys',
    4,
    KEY,
    10,
    'UiTownGuide',
  ],
] as const)('%s', async (_, at, item, count, form) => {
  // The bag is changed in the hall, and the client needs a moment to learn about it before the
  // task reads the count.
  setItemCount(item, count);
  await time.pass(200);

  const stamps = { t1: 0, t2: 0, t3: 0, t4: 0, t5: 0 };
  const { rows } = (await openWindow('UiTownTask', stamps))!;
  // Taps at the button's place on the screen instead of calling its listener, so the test also
  // fails if something covers the button.
  const { x, y } = rows.children[at]!.child('goBtn@')!.worldPosition;

  touch(x, y);
  await time.pass(500);
  // The task list has to be gone by the time the guide or the question is open.
  expect([isOpen('UiTownTask'), isOpen(form)]).toEqual([false, true]);
  hub.uiManager.HideFrm(form);
});

test('the town’s task list shows the current state of the tasks when it is loaded again', async () => {
  // The stamps passed on opening mark the first task as done, while in the hall it is still open.
  // The change after `renew` therefore proves that the rows come from the response.
  const form = (await openWindow('UiTownTask', { t1: seconds(), t2: 0, t3: 0, t4: 0, t5: 0 }))!;
  const isDone = () => form.rows.children[0]!.child('done@')!.active;
  const before = isDone();

  form.renew();
  await time.pass(500);
  expect([before, isDone()]).toEqual([true, false]);
  form.hide();
});

test('a failed request for the list of players to visit isn’t treated as an empty list', async () => {
  // Empties the lists of friends held by the manager, so that the task has to request them and
  // meets the failure below.
  hub.townBaseManager.myFriendList = [[], [], []];
  vi.spyOn(townService, 'getFriendUserList').mockResolvedValueOnce(null);
  // Index 3 is the task to visit a friend, which needs no item and goes straight to the request.
  TOWN_TASKS[3]!.go();
  await time.pass(100);
  // A toast reports the missing reply. `UiHallTip` would mean that the failure was taken for a
  // player without friends to visit.
  expect([isOpen('UiToast'), isOpen('UiHallTip'), visits.mock.calls.length]).toEqual([true, false, 0]);

  // The failure was set up for one call only, so this attempt gets the real list and leads to a
  // visit.
  TOWN_TASKS[3]!.go();
  await time.pass(500);
  expect([isOpen('UiHallTip'), visits.mock.calls.length]).toEqual([false, 1]);
});

test.each([
  ['UiTownNotice', 'getTownNoticeList'],
  ['UiMedal', 'getTownMedalList'],
  ['UiTownShop', 'getTownShopInfo'],
  ['UiPet', 'getPetList'],
  ['UiCard', 'getTownCardList', { medalid: 1, receive: 0, card_num: 0 }],
] as const)('the window %s shows a message if its data can’t be loaded', async (name, request, ...args) => {
  // Makes the notices count as not loaded. Otherwise their window would show the existing list and
  // send no request that could fail.
  Object.assign(hub.townBaseManager, { isReqNotice: false, noticeLst: [] });
  vi.spyOn(townService, request).mockResolvedValueOnce(null);
  // Wait until the message from the previous case has disappeared.
  await time.pass(2000);
  // Forgets the messages read so far, so that only one caused by this case can end the wait below.
  client.read.length = 0;

  const form = await hub.uiManager.getUiFrmPromise(name);
  // The cast is needed because the windows take different arguments, which the compiler can't
  // match to a name from the table.
  (form as { show(...args: unknown[]): void }).show(...args);
  await time.pass(1000);

  const { note } = form as { note?: AnswerNote };
  // Accepts either form of the message, the note inside the window or a text that the client has
  // read out.
  await client.until('the message', () => Number(note?.node.child('lost')?.active) || client.read.length, 1);
  hub.uiManager.HideFrm(name);
});

test('a tap on the control that the town’s tutorial highlights works, and any tap closes the tutorial', async () => {
  await openWindow('UiTownGuide', 1);
  // This point lies on the control that the guide highlights at step 1. The tap has to close the
  // guide and also reach the control, which opens `UiTownUp`.
  touch(540, -300);
  await time.pass(1000);
  expect([isOpen('UiTownGuide'), isOpen('UiTownUp')]).toEqual([false, true]);
  hub.uiManager.HideFrm('UiTownUp');
  await openWindow('UiTownGuide', 1);
  // A point away from the highlighted control. The guide closes here too, but nothing opens.
  touch(-200, 0);
  await time.pass(1000);
  expect([isOpen('UiTownGuide'), isOpen('UiTownUp')]).toEqual([false, false]);
});

test('the reward for the town’s daily tasks is paid once, and only if all were done today', async () => {
  const before = me().gold_bean;
  const now = seconds();
  // Starts the claim, lets its response arrive and then returns the result, so the coins read
  // afterwards include a payment.
  const claim = async () => {
    const requested = hub.townBaseManager.checkTownTask(1);
    await time.pass(200);
    return requested;
  };
  // This is the hall's own object, so changing its stamps changes what the hall checks on the next
  // claim.
  const { tasks } = townOf(hall, globalData.myUid);

  // The last stamp is 86,400 seconds old, exactly one day, so four of the five tasks were done
  // today.
  Object.assign(tasks, { t1: now, t2: now, t3: now, t4: now, t5: now - 86_400 });
  // An incomplete set returns the stamps instead of a claim state and pays nothing. The array is
  // evaluated from left to right, so the coins are read after the claim.
  expect([await claim(), me().gold_bean - before]).toEqual([tasks, 0]);
  tasks.t5 = now;
  // Both claims report the claimed state, but the coins have grown by 5000 only once.
  expect([await claim(), await claim(), me().gold_bean - before]).toEqual([
    ClaimState.CLAIMED,
    ClaimState.CLAIMED,
    5000,
  ]);
});
