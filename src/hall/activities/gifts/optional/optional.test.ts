/*
 * The tests drive the gift window of a whole client against a local hall and check both what the
 * window shows and what the hall has recorded. They share one window and one player, so they must
 * run in order: each builds on the purchases and chosen items that the one before left behind.
 * Time is moved on by hand after each step that needs a reply.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { completeOrder } from '../../../../../localhall/handlers/orders.ts';
import { type Player, playerData } from '../../../../../localhall/Players.ts';
import { WholeClient } from '../../../../../testing/wholeClient.ts';
import { globalData } from '../../../../core/state/GlobalData.ts';
import { env } from '../../../../engine/env.ts';
import { hub } from '../../../../hub.ts';
import { openActivity } from '../../../../services/activity/opening.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import type { uiActOptionalGift } from './uiActOptionalGift.ts';

const client = new WholeClient();
let player: Player;
let form: uiActOptionalGift;

beforeAll(async () => {
  await client.start();
  env.browser = true;
  player = client.hall.players.find(globalData.myUid)!;
  await setDiamonds(100);
  void hub.activityManager.checkStaticActive(999);
  await client.time.pass(1000);
  void openActivity(hub.activityManager.getBtnData(999, 1935)!);

  const opened = () => hub.uiManager.get_loaded_ui('uiActOptionalGift');
  // A loaded window isn't enough: its activity data must have arrived too, because the packs and
  // slots are drawn from it.
  await client.until('the window', () => opened()?.currActiveData);
  form = opened()!;
}, 60_000);
afterAll(() => client.stop());

/**
 * Changes the balance in the hall first and then has the client fetch it, so that both sides agree
 * before a purchase.
 */
async function setDiamonds(count: number): Promise<void> {
  player.user.holy_bean = count;
  void hub.userManager.getMyHallUserInfo(0);
  await client.time.pass(500);
}

/**
 * Serves for both questions in `UiHallTip`: spending diamonds and topping up when there are too
 * few.
 */
async function confirmSpending(): Promise<void> {
  await client.seen('UiHallTip');
  await client.time.pass(600);
  hub.uiManager.get_loaded_ui('UiHallTip')!.btnok.component(UIEventListener)!.click();
  await client.time.pass(1500);
}

const choose = (...items: number[]) => items.forEach((item) => void form.show_buy_gift(item));
/** The number of slots in the pack that contain an item. */
const countFilledSlots = () =>
  form.buy_gift_root.children.filter((node) => node.active && node.child('bg_1@')!.active).length;

test('chosen items fill the slots of the pack from the first one on, and those behind a removed item move up', async () => {
  choose(2, 7);
  void form.onClick_Buy();
  await client.time.pass(800);
  // Two items don't fill the three slots, so the tap ends with a toast and never gets to the
  // payment question.
  expect(hub.uiManager.getUIVisible('UiHallTip')).toBe(false);
  // Item 901 takes the last slot and 902 is ignored. Removing index 1 then leaves 2 and 901.
  choose(901, 902);
  form.remove_buy_gift(1);
  expect(countFilledSlots()).toBe(2);
  form.select_gift(1);
  expect(countFilledSlots()).toBe(0);
  // The choice is kept for each pack, so the two items are back, and item 7 makes three.
  form.select_gift(0);
  choose(7);
  expect(countFilledSlots()).toBe(3);
});

test('a pack of chosen items is paid for only once when the button is tapped twice, and is empty afterwards', async () => {
  const hammers = hub.userBagManager.getValidItemCountById(7);
  void form.onClick_Buy();
  // The second tap comes while the first still waits for the answer. One payment of 20 leaves 80
  // diamonds; two would leave 60.
  void form.onClick_Buy();
  await confirmSpending();
  expect(player.user.holy_bean).toBe(80);
  expect(hub.userBagManager.getValidItemCountById(7)).toBe(hammers + 5);
  expect(countFilledSlots()).toBe(0);
  expect(form.lb_leftcount.text).toBe('限购次数1/2');
});

test('after a top-up, the chosen items are bought, and if their pack is sold out, the next one is shown', async () => {
  await setDiamonds(5);
  // The same item may fill several slots. The pack costs 20 diamonds, so 5 lead to a top-up.
  choose(2, 2, 2);
  void form.onClick_Buy();
  await confirmSpending();

  const orders = Object.keys(playerData<Record<string, object>>(player, 'orders', () => ({})));
  completeOrder(client.hall, player, orders.at(-1)!);
  await client.time.pass(2000);
  // The hall counts packs from 1, so this is the second purchase of the pack at index 0, which
  // reaches its limit of 2.
  expect(playerData<Record<number, number>>(player, 'optionalGifts', () => ({}))).toEqual({ 1: 2 });
  expect(form.select_gift_idx).toBe(1);
});

test('a pack that was bought although the response got lost isn’t offered again', async () => {
  const { handlers } = client.hall;
  const claim = handlers.claimActivityReward as (call: any) => unknown;
  // The hall carries out the claim, but its result is dropped, so the client gets no reply to its
  // purchase.
  handlers.claimActivityReward = async (call: any) => void claim(call);
  await setDiamonds(200);
  choose(2, 7, 901, 902);
  void form.onClick_Buy();
  await confirmSpending();
  await client.time.pass(25_000);
  Object.assign(handlers, { claimActivityReward: claim });
  // The pack was paid for once, 200 - 120 = 80, and the refresh after the failed request moved on
  // to the next pack.
  expect([player.user.holy_bean, form.select_gift_idx]).toEqual([80, 2]);
});
