/*
 * Exercises a `UserBagManager` through what the server sends: pushed bag changes, replies to
 * requests for the bag and skins, and login or account events. The results are read from item
 * counts, the fake hall's red dots, the session and the `events` list. The config tables, the hub
 * and the session are shared state, so each test starts with fresh item tables and managers, and
 * the unlimited stamina is reset afterwards.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { FakeHall } from '../../../testing/fakeHall.ts';
import { D } from '../../core/config/D.ts';
import { INFINITE_TYPE } from '../../core/constants/items.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { settingHelper } from '../../core/records/SettingHelper.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { BagItem } from '../../core/wire/hall/bag.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { setSession } from '../../demo/setSession.ts';
import { flushPromises, setClock, VirtualClock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { UserBagManager } from './UserBagManager.ts';
import { UserManager } from './UserManager.ts';

let time: VirtualClock;
let hall: FakeHall;
let bag: UserBagManager;
let stop: () => void;
let events: unknown[];
/**
 * Both listeners write to the same list, so a test can check the order of the two events as well
 * as the ids.
 */
const onItems = (ids: readonly number[]) => events.push(ids);
const onStamina = () => events.push('stamina');
/**
 * Server time is in milliseconds, while `expire_time` is in seconds.
 */
const now = () => globalData.getServerTime() / 1000;
const item = (item_id: number, overrides: Partial<BagItem> = {}): BagItem => ({
  item_id,
  num: 1,
  expire_time: 0,
  ...overrides,
});

beforeEach(() => {
  time = setClock(new VirtualClock());

  // Items 6 and 7 share one type and differ in `effectParameter`, the balance below which they can
  // top up the coins: 100 and 300.
  const coins = { itemType: INFINITE_TYPE.INFINITE_GOLD, itemName: '' };
  D.itemList = {
    5: { itemId: 5, itemName: '', itemType: 1, showType: 1 },
    6: { itemId: 6, ...coins, effectParameter: 100 },
    7: { itemId: 7, ...coins, effectParameter: 300 },
    3008: { itemId: 3008, itemName: '', itemType: 39 },
  };

  // Skin 99 is left out on purpose of these rows, so that a test can send a skin that the config
  // doesn't know.
  D.itemDress = { 21: { dressType: 2 }, 41: { dressType: 4 } };
  hall = new FakeHall();
  bag = new UserBagManager();
  Object.assign(hub, { userManager: new UserManager(), userBagManager: bag });
  stop = bag.wake();
  events = [];
  eventMananger.AddListener(EventName.on_bag_itemChange, onItems);
  eventMananger.AddListener(EventName.on_get_infinite_strength, onStamina);
});
afterEach(() => {
  stop();
  // The latest end of the unlimited stamina is kept in the session, and an earlier end doesn't
  // lower it. A value left over here would hide the one that the next test sets.
  setSession({ maxInfiniteExpire: 0 });
  eventMananger.RemoveListener(EventName.on_bag_itemChange, onItems);
  eventMananger.RemoveListener(EventName.on_get_infinite_strength, onStamina);
});

test.each([
  ['an item that never expires can be used', 0, 3],
  ['an item that expires in the future can be used', 1, 3],
  ['an item that has just expired can’t be used any more', -0.0001, 0],
])('%s', (_, remaining, count) => {
  // A remaining time of 0 must stay 0, which stands for an item that never expires. Adding it to
  // the current time would make the item expire now.
  const expire_time = remaining && now() + remaining;
  hall.push(Hall.bagChanged, { data: [item(5, { num: 3, expire_time })] });
  expect(bag.getValidItemCountById(5)).toBe(count);
  expect(bag.getValidItemCountById(6)).toBe(0);
  // The server may leave out fields with the value 0.
  hall.push(Hall.bagChanged, { data: [{ item_id: 5, num: 2 }, { item_id: 6 }] });
  // The new number replaces the old one, so item 5 counts 2 and not 5. Without `expire_time` it
  // never expires, and item 6 without `num` counts as 0.
  expect([5, 6].map((id) => bag.getValidItemCountById(id))).toEqual([2, 0]);
});

test('a login updates the bag, the red dots and the unlimited stamina', async () => {
  const end = now() + 100;
  hall.replies.getBag = {
    ret: 1,
    data: [item(5, { new_flag: 1 }), item(6, { new_flag: 1 }), item(3008, { expire_time: end })],
  };

  hall.replies.getSkins = {
    ret: 1,
    data: [21, 21, 99].map((dress_id) => ({ dress_id, dress_type: 2, new_flag: 1 })),
  };

  // Both dots start with old values. The login must recompute the one for chat skins, which drops
  // from 4 to 0, and leave the one for titles at 2.
  Object.assign(hall.dots, { backpack_dressup_chat_item: 4, backpack_title_title: 2 });
  eventMananger.sendEvent(EventName.on_sys_login);
  await flushPromises();

  // Items 5 and 6 are both new, but only 5 has a `showType`, and the dot shows 1. Skin 21 is sent
  // twice and counts 2, while the unknown skin 99 adds nothing.
  const dots = { backpack_prop_item: 1, backpack_dressup_headframe_item: 2, backpack_dressup_chat_item: 0 };
  expect(hall.dots).toMatchObject({ ...dots, backpack_title_title: 2 });
  expect(globalData.maxInfiniteExpire).toBe(end);
  expect(events).toEqual(['stamina', [5, 6, 3008]]);

  // An end that is one second earlier still sends the stamina event, but the later end is kept.
  // The push without `data` that follows reports an empty list of ids.
  hall.push(Hall.bagChanged, { data: [item(3008, { expire_time: end - 1 })] });
  expect(globalData.maxInfiniteExpire).toBe(end);
  hall.push(Hall.bagChanged, {});
  expect(events.slice(2)).toEqual(['stamina', [3008], []]);
});

test('table styles that one player has chosen on this device don’t apply to the next player', () => {
  const signIn = (uid: number) => {
    setSession({ myUid: uid });
    eventMananger.sendEvent(EventName.on_sys_login);
    return [settingHelper.desk_select, settingHelper.pai_select];
  };
  const ownUid = globalData.myUid;

  // Signs in once before the styles are chosen, so the next login with this uid is a repeated one
  // and keeps 2 and 1. The login with the following uid gets 0 and 0.
  signIn(ownUid);
  Object.assign(settingHelper, { desk_select: 2, pai_select: 1 });
  expect([signIn(ownUid), signIn(ownUid + 1)]).toEqual([
    [2, 1],
    [0, 0],
  ]);
  setSession({ myUid: ownUid });
});

test('viewing one new item twice doesn’t remove the mark of another new item', () => {
  // Gives item 9 the same config row as item 5, so both count towards the same red dot.
  D.itemList[9] = D.itemList[5]!;

  const newItems = [5, 9].map((id) => item(id, { new_flag: 1 }));
  for (const _ of ['first', 'again, as a late list calls it new']) {
    // Cloning gives each round its own objects, still marked as new, whatever happened to those of
    // the first round.
    hall.push(Hall.bagChanged, { data: structuredClone(newItems) });
    // The promise isn't awaited, so the dot must already be right before any reply arrives. It
    // stays at 1 for item 9.
    void bag.lookAtItem(bag.userBagMap.get(5)!);
    expect(hall.dots.backpack_prop_item).toBe(1);
  }
});

test('a new item that is used up before the player has viewed it leaves no red dot', async () => {
  const usedUp = item(5, { num: 0, new_flag: 1 });
  hall.push(Hall.bagChanged, { data: [item(5, { new_flag: 1 })] });
  const dotBefore = hall.dots.backpack_prop_item;
  hall.push(Hall.bagChanged, { data: [usedUp] });
  expect([dotBefore, hall.dots.backpack_prop_item]).toEqual([1, 0]);

  // The same used-up item now comes with a full fetch of the bag instead of a push, and must not
  // bring the dot back.
  hall.replies.getBag = { ret: 1, data: [usedUp] };
  await bag.getUserBag(0);
  expect(hall.dots.backpack_prop_item).toBe(0);
});

test('a refused request for the bag or the skins returns null and isn’t cached', async () => {
  hall.replies.getBag = { ret: 1, data: [item(5)] };
  await bag.getUserBag();
  time.advance(1);
  hall.replies.getBag = { ret: 0 };
  // Replies with `all_flag` as the result, so the request with 0 is refused and the one with 1
  // succeeds.
  hall.replies.getSkins = ({ all_flag }) => ({ ret: all_flag, data: [] });
  expect([await bag.getUserBag(0), await bag.getUserDressUp(0), (await bag.getUserDressUp(1))?.ret]).toEqual([
    null,
    null,
    1,
  ]);

  // The refused request must leave the bag from the earlier reply untouched.
  expect(bag.getValidItemCountById(5)).toBe(1);

  time.advance(1000);
  const sentBefore = hall.sent.length;
  await Promise.all([bag.getUserBag(), bag.getUserDressUp(0), bag.getUserDressUp(1)]);
  // Just one request goes out. The bag and the skins for flag 1 are still cached from their
  // successful replies, while the refused reply for flag 0 wasn't kept.
  expect(hall.sent.slice(sentBefore)).toMatchObject([{ request: 'getSkins', all_flag: 0 }]);
});

test('after a login, a response without any items or skins empties the bag and removes the red dot for new skins', async () => {
  hall.push(Hall.bagChanged, { data: [item(5)] });
  hall.dots.backpack_dressup_chat_item = 1;
  hall.replies.getSkins = hall.replies.getBag = { ret: 1 };
  eventMananger.sendEvent(EventName.on_sys_login);
  await flushPromises();
  expect([bag.getValidItemCountById(5), hall.dots.backpack_dressup_chat_item]).toEqual([0, 0]);
});

// The balance must be strictly below the highest limit among the player's items: 299 is below 300,
// but 300 isn't. Item 7 comes first in the list, so taking the limit of the last item, 100, would
// fail for 299.
test.each([
  ['an item can top up the coins if the balance is low', 299, [7, 6], true],
  ['no item can top up the coins if the balance is high enough', 300, [7, 6], false],
  ['an item can’t top up the coins if the balance is above the item’s limit', 150, [6], false],
  ['a player without a top-up item can’t top up the coins, even if the balance is zero', 0, [], false],
])('%s', (_, coins, ids, canTopUp) => {
  hall.push(Hall.bagChanged, { data: ids.map((id) => item(id)) });
  hub.userManager.getLocalUserData(500001).gold_bean = coins;
  expect(bag.getcountByItemtype_infinite(INFINITE_TYPE.INFINITE_GOLD)).toBe(canTopUp);
});

test('equipping several skins returns those that failed', async () => {
  D.errorCode = { 5: { type: 1, errorInfo: '没有' } };
  // Accepts skin 21 and refuses any other with error 5, whose text from the config is expected as
  // a toast.
  hall.replies.equipSkin = ({ equip_id }) => (equip_id === 21 ? { ret: 1 } : { ret: 0, err_id: 5 });
  hall.replies.changeTitle = { ret: 1 };

  // Builds ids from the type: 2 gives 21, 4 gives 41 and 17 gives 171. The title has its own
  // request, `changeTitle`.
  const dressOf = (equip_type: number) => ({ equip_type, equip_id: 10 * equip_type + 1 });
  const [frame, bubble, title] = [dressOf(2), dressOf(4), dressOf(17)];
  let answerCount = 0;

  expect(await bag.useDressBatch([frame, bubble, title], () => answerCount++)).toEqual([bubble]);
  // The callback runs for each of the three answers, including the refused one, and the accepted
  // title 171 is stored in the player's data.
  expect([answerCount, hall.toasts, hub.userManager.getLocalUserData(500001).title]).toEqual([3, ['没有'], 171]);
});

test('switching accounts clears the bag and its red dots', () => {
  hall.push(Hall.bagChanged, { data: [item(5)] });
  // Nothing is awaited after the event, so the bag and the dots must be cleared while it is being
  // sent.
  eventMananger.sendEvent(EventName.on_account_change, 1, 2);
  expect(bag.getValidItemCountById(5)).toBe(0);
  expect(hall.dots).toMatchObject({ backpack_prop_item: 0, c10_dress_item: 0 });
});
