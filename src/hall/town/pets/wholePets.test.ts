/*
 * Taps through the pet window against a local hall, whose data the tests also read and change
 * directly. One client serves all the tests: each of them opens the window afresh, but the pets
 * keep the experience and power that earlier tests gave them. The order therefore matters, and so
 * does the choice of pet: the last test expects the first pet to be still at level 1 without
 * experience.
 */
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest';
import { addItems, countOf } from '../../../../localhall/handlers/bagItems.ts';
import { townOf } from '../../../../localhall/town/towns.ts';
import { WholeClient } from '../../../../testing/wholeClient.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import type { Node } from '../../../engine/Node.ts';
import { Label } from '../../../engine/widgets/Label.ts';
import { hub } from '../../../hub.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { openForm } from '../../../ui/forms/showForm.ts';
import { TownItemID } from '../rules/kinds.ts';
import type { UiPet } from './UiPet.ts';

const client = new WholeClient();
const { time, hall, line } = client;

const player = () => hall.players.find(globalData.myUid)!;
const serverPets = () => townOf(hall, globalData.myUid).pets;
const tap = (node: Node) => node.component(UIEventListener)!.click();
/**
 * Adds the difference to the present count, so with 5 in the bag a target of 0 adds -5.
 */
const setItemCount = (prop_id: number, count: number) =>
  addItems(hall, player(), [{ prop_id, prop_num: count - countOf(player(), prop_id) }]);
const level = (at: number) => form.cards[at]!.parts.levelBadge.child('text')!.ensureComponent(Label).text;
let form: UiPet;

beforeAll(async () => {
  hall.players.firstLevel = 8;
  await client.start();
});
beforeEach(async () => {
  setItemCount(TownItemID.TownItem_PetExp, 5);
  form = (await openForm('UiPet'))!;
  await time.pass(1000);
  // Vitest runs the returned function after each test.
  return async () => {
    form.hide();
    await time.pass(1000);
  };
});
afterAll(() => client.stop());

test('after one pet was given free power, none of the three pets can be given free power for a while', async () => {
  const [cat, wolf, robot] = form.cards.map(({ parts }) => parts);
  expect([cat!.hungry.active, cat!.freeText.text]).toEqual([true, '领取']);
  tap(cat!.freeBtn);
  await time.pass(300);
  // The item flies for half a second, so `operIng` is still true after 300 ms and the close button
  // does nothing.
  tap(form.closeBtn);
  expect(form.node.active).toBe(true);
  await time.pass(2500);
  expect([cat!.hungry.active, wolf!.hungry.active]).toEqual([false, true]);
  expect(cat!.powerText.text).toMatch(/^03:59:5/);
  expect(form.cards.map(({ parts }) => [parts.freeIcon.grey, parts.freeText.text.slice(0, 5)])).toEqual(
    Array(3).fill([true, '07:59']),
  );

  setItemCount(TownItemID.TownItem_PetPower, 1);
  await time.pass(200);
  // The free tap is turned away before `give`, so it starts no cooldown, and the paid tap right
  // after it counts.
  for (const button of [robot!.freeBtn, robot!.powerBtn]) tap(button);
  await time.pass(2500);
  expect(robot!.hungry.active).toBe(false);
  tap(form.closeBtn);
  expect(form.node.active).toBe(false);
});

test('the explanation of a pet’s skill names the new bonus if the pet reaches a level while it is open', async () => {
  // Level 1 needs 100, so one item completes it. The hall's data is changed directly, and `show`
  // makes the window load it.
  serverPets()[2]!.experience = 90;
  form.show();
  await time.pass(1000);

  const { skillBtn, expBtn, tipNow, skillNow } = form.cards[2]!.parts;
  tap(skillBtn);
  tap(expBtn);
  await time.pass(5000);
  expect(level(2)).toBe('2级');
  expect(tipNow.text).toContain(skillNow.text);
});

test('three experience items that a pet gets in quick succession all count, and the pet’s level is still right when the window reopens', async () => {
  for (let times = 0; times < 3; times++) {
    tap(form.cards[1]!.parts.expBtn);
    // This tap comes within a second of the previous one on the same pet and is ignored, which is
    // why `until` is 0 below.
    tap(form.cards[1]!.parts.powerBtn);
    // Just longer than `GIFT_INTERVAL`, so the next experience tap counts.
    await time.pass(1050);
  }

  await time.pass(6000);
  const visibleState = () => [level(1), form.cards[1]!.parts.expText.text, form.cards[1]!.parts.skillNow.text];
  // The three items add 180 in all: 100 complete level 1, and 80 of the 150 for level 2 remain.
  expect(serverPets()[1]).toMatchObject({ grade: 2, experience: 80, until: 0 });
  expect(visibleState()).toEqual(['2级', '80/150', '25%']);
  form.hide();
  form.show();
  await time.pass(1000);
  expect(visibleState()).toEqual(['2级', '80/150', '25%']);
});

test('a pet at the highest level shows no next level', async () => {
  // One item lifts the pet to level 10, where `experienceNeeded` returns 0 and `skillAt` finds no
  // next level, so both texts are empty.
  Object.assign(serverPets()[2]!, { grade: 9, experience: 490 });
  form.show();
  await time.pass(1000);
  tap(form.cards[2]!.parts.expBtn);
  await time.pass(5000);

  const { expText, skillNext, skillBtn, tipNext } = form.cards[2]!.parts;
  tap(skillBtn);
  expect([level(2), expText.text, skillNext.text, tipNext.active]).toEqual(['10级', '', '', false]);
});

test('a failed request to give a pet experience changes nothing, and the shop opens if the player has no experience items', async () => {
  const { parts } = form.cards[0]!;
  // Without a successful reply, `give` returns before the animation, so the level and the bar keep
  // their values.
  line.cut();
  tap(parts.expBtn);
  await client.until('the line', () => globalData.loginState);
  await time.pass(12_000);
  expect([level(0), parts.expText.text]).toEqual(['1级', '0/100']);
  setItemCount(TownItemID.TownItem_PetExp, 0);
  await time.pass(200);
  tap(parts.expBtn);
  await time.pass(1000);
  expect(hub.uiManager.getUIVisible('uiShoppingMallEx')).toBe(true);
});
