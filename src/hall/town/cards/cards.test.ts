/*
 * Plays through the card windows with a whole client connected to a local hall. The tests share
 * one client, one player and one clock, and what a test leaves in the bag or the town is still
 * there in the next, so their order matters and many checks compare amounts before and after.
 * Windows are driven by opening forms, tapping nodes and passing time, and results are checked
 * both on screen and in the hall's own records.
 */
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest';
import { addItems, countOf, isNewItem } from '../../../../localhall/handlers/bagItems.ts';
import { seconds } from '../../../../localhall/Players.ts';
import { townOf } from '../../../../localhall/town/towns.ts';
import { WholeClient } from '../../../../testing/wholeClient.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import type { Node } from '../../../engine/Node.ts';
import { touches } from '../../../engine/touch/touches.ts';
import { Label } from '../../../engine/widgets/Label.ts';
import { hub } from '../../../hub.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import type { FormOf, ShowArgs, WindowName } from '../../../ui/forms/Forms.ts';
import { openForm } from '../../../ui/forms/showForm.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { TownItemID } from '../rules/kinds.ts';
import { cardItem } from './cardItem.ts';
import { keyBox } from './keyBox.ts';
import { medalItem } from './medalItem.ts';
import { starBox } from './starBox.ts';

const { TownItem_LaiziCard: WILD_CARD, TownItem_Key: KEY, TownItem_Chuizi: HAMMER } = TownItemID;
/**
 * The three cards of the first medal, in the order of their cells in `UiCard`.
 */
const [CAT, SLEEPER, GIVER] = [70001, 70002, 70003];
const client = new WholeClient();
const { time, hall } = client;

/**
 * These are functions because the module is evaluated before `beforeAll` has started the client.
 */
const player = () => hall.players.find(globalData.myUid)!;
const town = () => townOf(hall, globalData.myUid);
const itemCount = (item: number) => countOf(player(), item);
const giveItem = (item: number, prop_num: number) => addItems(hall, player(), [{ prop_id: item, prop_num }]);
const isShown = (form: WindowName) => !!hub.uiManager.getUIVisible(form);

async function open<Name extends WindowName>(name: Name, ...args: ShowArgs<Name>): Promise<FormOf<Name>> {
  // Awaited only after the clock has moved, because an opening that waits for this clock would
  // never finish otherwise.
  const form = openForm(name, ...args);
  await time.pass(1500);
  return (await form)!;
}

async function tap(node: Node, ms = 1500): Promise<void> {
  // Calls the click listener directly, without a simulated touch. The time afterwards is for
  // replies and animations.
  UIEventListener.Get(node).click();
  await time.pass(ms);
}

const confirmDialog = () => tap(hub.uiManager.get_loaded_ui('UiHallTip')!.btnok);

beforeAll(async () => {
  hall.players.firstLevel = 8;
  await client.start();
  // `showCard` reads the town's grade from this manager, so the town is requested before the tests
  // open any cards.
  void hub.townBaseManager.townInfo(0);
  await time.pass(100);
});
afterAll(() => client.stop());
beforeEach(() => {
  client.problems.length = 0;
  // Vitest runs the returned function after the test, so any problem the client recorded makes
  // that test fail.
  return () => expect(client.problems).toEqual([]);
});

test('the window with newly won cards ignores a tap made before the cards appeared, even if a busy page handles the tap late', async () => {
  await open('UiGetCard', { items: [{ prop_id: CAT, prop_num: 3 }] });

  // Simulates a tap in the middle of the screen that ended `ago` milliseconds before it is
  // handled.
  const staysAfterTap = (ago: number) => {
    touches.start(1, 640, 360);
    touches.end(1, 640, 360, ago);
    return isShown('UiGetCard');
  };
  // The order matters: the old tap must leave the window open, so that the current one can then
  // close it.
  expect([staysAfterTap(1000), staysAfterTap(0)]).toEqual([true, false]);
});

test('a wild card completes a set of cards, whose reward can be claimed only once', async () => {
  // One copy of the first card and three of the second make two different cards out of three,
  // hence `2/3` below.
  giveItem(CAT, 1);
  giveItem(SLEEPER, 3);

  const medals = await open('UiMedal');
  const [first] = medals.medalList.scrollView!.content!.children;

  expect(fieldsOf(first!, medalItem).txt_pro.text).toBe('2/3');
  await tap(first!);

  const form = hub.uiManager.get_loaded_ui('UiCard')!;
  const cells = form.cardList.scrollView!.content!.children;
  const cardState = (at: number) => {
    const { img_paibei, laizi, num } = fieldsOf(cells[at]!, cardItem);
    // In this order: the back, the offer to use a wild card, and the badge with the count.
    return [img_paibei.active, laizi.active, num.active];
  };

  // A single copy shows just the front, three copies add the badge, and the missing card shows its
  // back with the offer.
  expect([cardState(0), cardState(1), cardState(2)]).toEqual([
    [false, false, false],
    [false, false, true],
    [true, true, false],
  ]);

  await tap(cells[2]!);
  await confirmDialog();
  await time.pass(1500);
  expect([itemCount(GIVER), itemCount(WILD_CARD), cardState(2)[0], form.btnGet.active]).toEqual([1, 0, false, true]);
  // Tapping the card once it is owned marks it as seen, both in the window and in the hall.
  await tap(cells[2]!);
  expect([fieldsOf(cells[2]!, cardItem).new.active, isNewItem(player(), GIVER)]).toEqual([false, false]);

  const diamonds = player().user.holy_bean;
  const { getTownMedalReward } = hub.townService;

  // Simulates a failed claim. The window must stay open, so that the player can try again.
  hub.townService.getTownMedalReward = async () => null;
  await tap(form.btnGet);
  expect(isShown('UiCard')).toBe(true);
  hub.townService.getTownMedalReward = getTownMedalReward;
  await tap(form.btnGet);
  expect([isShown('UiCard'), player().user.holy_bean - diamonds]).toEqual([false, 20]);
  expect(fieldsOf(first!, medalItem).txt_ok.active).toBe(true);

  // Calls the service directly, since the window has closed. The hall itself must refuse the
  // second claim, with `ret` 0.
  const secondClaim = getTownMedalReward(1);
  await time.pass(100);
  expect(await secondClaim).toMatchObject({ ret: 0 });
  medals.hide();
  hub.uiManager.get_loaded_ui('UiPropRewards')!.hide();
});

test('the medal window keeps showing the last loaded medals if a request for them fails', async () => {
  const { getTownMedalList } = hub.townService;
  hub.townService.getTownMedalList = async () => null;

  const medals = await open('UiMedal');
  hub.townService.getTownMedalList = getTownMedalList;
  await tap(medals.medalList.scrollView!.content!.children[0]!);

  const form = hub.uiManager.get_loaded_ui('UiCard')!;
  // The 3 comes from the previous test, which completed this set, as the request of this opening
  // failed.
  expect(form.haveNum.text).toBe('3');
  form.hide();
  medals.hide();
});

test('a double tap on a box of cards spends the keys only once, and the window with the won cards closes automatically', async () => {
  // The box costs 10 keys, so 20 would pay for a second opening too if the second click weren't
  // ignored.
  giveItem(KEY, 20);

  const shop = await open('UiTownShop');
  const { open: button, leftCard } = fieldsOf(shop.uiPaiBoxList.children[1]!, keyBox);
  const keys = itemCount(KEY);

  // No time passes between the two clicks, so the first opening is still running when the second
  // click comes.
  UIEventListener.forQuickTaps(button).click();
  UIEventListener.forQuickTaps(button).click();
  await time.pass(3000);

  const reveal = hub.uiManager.get_loaded_ui('UiGetCard')!;
  expect([keys - itemCount(KEY), leftCard.child('text')!.ensureComponent(Label).text]).toEqual([10, '剩余18张']);
  // The cards have already turned over by themselves, so their backs are hidden.
  expect(reveal.CardList.children.map((cell) => fieldsOf(cell, cardItem).img_paibei.active)).toEqual([false, false]);
  await time.pass(10_000);
  expect(isShown('UiGetCard')).toBe(false);
  expect(town().tasks.t5).toBeGreaterThan(0);
  shop.hide();
});

test('if the response to opening a box of cards is lost, the box shows its current contents after the reconnect', async () => {
  giveItem(KEY, 5);

  const shop = await open('UiTownShop');
  const { open: button, leftCard } = fieldsOf(shop.uiPaiBoxList.children[0]!, keyBox);
  const remaining = () => leftCard.child('text')!.ensureComponent(Label).text;
  const { openKeyBox: handler } = hall.handlers;

  // The hall handles the call completely before the line is cut. The box has therefore lost a
  // card, but the client never receives the response.
  hall.handlers.openKeyBox = (call) => {
    const response = handler!(call);
    client.line.cut();
    return response;
  };

  expect(remaining()).toBe('剩余10张');
  await tap(button);
  hall.handlers.openKeyBox = handler;
  // The new number can only come from loading the shop again after the reconnect.
  await client.until('what is left', () => remaining() === '剩余9张');
  expect(isShown('UiGetCard')).toBe(false);
  shop.hide();
  // Losing the connection is intended here, so what the client recorded about it is dropped before
  // the check that follows each test.
  client.problems.length = 0;
});

test('spare cards are exchanged for card stars, which open a box of cards; the box can be opened again after a wait, or immediately for hammers', async () => {
  giveItem(GIVER, 5);
  // Marks the card as seen, which the check of `isNewItem` below relies on.
  void hub.userBagManager.cancelRedPoint({ type: 1, prop_ids: [GIVER] });

  const shop = await open('UiTownShop');
  shop.pages.toggles[1]!.isChecked = true;
  await tap(shop.btnExchange);
  await confirmDialog();

  const stars = town().cardStars;
  // Only a lower limit, because copies left over from earlier tests are exchanged as well.
  expect(stars).toBeGreaterThanOrEqual(10);
  // The exchange leaves the player one copy of the card. That copy isn't new, because the player has already seen the
  // card.
  expect(isNewItem(player(), GIVER)).toBe(false);
  expect([itemCount(GIVER), shop.starNum.child('num')!.ensureComponent(Label).text]).toEqual([1, `${stars}`]);

  const { open: button, reset, infoBg } = fieldsOf(shop.uiTownBoxList.children[0]!, starBox);
  await tap(button);
  // The box costs 5 stars, and its button gives way to the countdown.
  expect([town().cardStars, button.active, infoBg.text]).toEqual([stars - 5, false, '重置倒计时：4小时0分']);

  // End the waiting time for hammers.
  const hammers = itemCount(HAMMER);
  await tap(reset);
  await confirmDialog();
  expect([hammers - itemCount(HAMMER), button.active, infoBg.text]).toEqual([10, true, '内含2张卡牌']);
  await tap(button);
  expect(button.active).toBe(false);

  // Wait until the box can be opened again.
  town().starBoxes[1] = seconds() + 5;
  // The end of the wait was changed directly in the hall, so the shop must be opened again to load
  // it.
  shop.hide();
  await open('UiTownShop');
  // Opening took 1.5 of the 5 seconds, so the box is still waiting. The next 5 seconds go past the
  // end.
  expect(button.active).toBe(false);
  await time.pass(5000);
  expect(button.active).toBe(true);
  shop.hide();
});

test('the window for won cards shows other rewards in the usual reward popup, and runs its callback only once', async () => {
  let callbackCount = 0;
  const cb = () => callbackCount++;

  await open('UiGetCard', { items: [{ prop_id: HAMMER, prop_num: 5 }], cb });
  // Without a card among the items, the usual popup takes over and the callback has already run.
  expect([isShown('UiGetCard'), isShown('UiPropRewards'), callbackCount]).toEqual([false, true, 1]);

  const reveal = await open('UiGetCard', { items: [{ prop_id: CAT, prop_num: 3 }], cb });
  // Three copies of one card get a cell each, and the callback waits until the window closes.
  expect([reveal.CardList.children.length, callbackCount]).toEqual([3, 1]);
  await tap(reveal.root);
  // Long enough for the automatic closing as well, which would raise the count to 3 if it ran the
  // callback again after the tap.
  await time.pass(12_000);
  expect([isShown('UiGetCard'), callbackCount]).toEqual([false, 2]);
});
