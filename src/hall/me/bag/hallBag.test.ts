/*
 * Tests the rules of the hall's bag and the new mark of `playerItems` against a fake hall. New
 * managers are made before each test, with one each of items 7, 8 and 9; tests that need config
 * rows put their own into `D.itemList`.
 */
import { beforeEach, expect, test } from 'vitest';
import { FakeHall } from '../../../../testing/fakeHall.ts';
import { D } from '../../../core/config/D.ts';
import { settingHelper } from '../../../core/records/SettingHelper.ts';
import { serverTime } from '../../../core/tools/serverTime.ts';
import { setClock, VirtualClock } from '../../../engine/clock.ts';
import { hub } from '../../../hub.ts';
import type { ItemRow } from '../../../services/player/items.ts';
import { UserBagManager } from '../../../services/player/UserBagManager.ts';
import { UserManager } from '../../../services/player/UserManager.ts';
import { RedSystem } from '../../../ui/redDots/RedSystem.ts';
import { equipItem, hallBagPages, isEquipped, validityText } from './hallBag.ts';
import { playerItems } from './props.ts';

const row = (itemId: number, fields: Partial<ItemRow> = {}): ItemRow => ({
  itemId,
  itemName: `${itemId}`,
  itemType: 1,
  showType: 1,
  ...fields,
});

beforeEach(() => {
  setClock(new VirtualClock());
  new FakeHall();
  hub.GRedSystem = new RedSystem();
  hub.userBagManager = new UserBagManager();
  hub.userManager = new UserManager();
  for (const item_id of [7, 8, 9]) hub.userBagManager.userBagMap.set(item_id, { item_id, num: 1, expire_time: 0 });
});

test('the bag lists all desk cloths, tile backs and frames on their own pages, but other items only if the player owns them', () => {
  const rows = [
    row(9),
    row(8, { showType: 0 }),
    row(7),
    row(5),
    row(4103, { itemType: 19 }),
    row(4101, { itemType: 19 }),
  ];

  D.itemList = Object.fromEntries(rows.map((entry) => [entry.itemId, entry]));
  // Item 8 is left out for its `showType`, and 5 because the player has none. The cloths are
  // sorted by id, although 4103 comes first in `rows`.
  expect(hallBagPages()).toEqual([[4101, 4103], [], [], [7, 9]]);
});

test('an item in the bag is no longer marked as new after the player has looked at it', () => {
  D.itemList = { 7: row(7) };
  hub.userBagManager.userBagMap.get(7)!.new_flag = 1;
  const [thing] = playerItems.all();
  const before = thing!.isNew;
  thing!.onViewed!();
  // `isNew` is a getter, so this second read sees the flag as it is now. `onViewed` isn't awaited,
  // so the flag has to be cleared synchronously.
  expect([before, thing!.isNew]).toEqual([true, false]);
});

test('equipping a skin for the backs of the tiles marks it as equipped in the bag', async () => {
  const back = row(4104, { itemType: 20 });
  settingHelper.pai_select = 0;
  // Array elements are evaluated in order, so the first check runs before the skin is equipped and
  // the second after it.
  expect([isEquipped(back), await equipItem(back), isEquipped(back), isEquipped(row(7))]).toEqual([
    false,
    true,
    true,
    null,
  ]);
});

const DAY = 86_400;
// These are the edges of the ranges: exactly 3600 seconds still count as less than an hour, and
// exactly a day as 24 hours. One second more gives 1 day and 0 hours.
test.each([
  [-1, '已过期'],
  [3600, '有效期：不足一小时'],
  [DAY, '有效期：24小时'],
  [DAY + 1, '有效期：1天0小时'],
])('describes how long an item with %i seconds left is valid', (left, words) => {
  expect(validityText(row(7), { item_id: 7, num: 1, expire_time: serverTime.now() / 1000 + left })).toBe(words);
});

test('the validity text of coupons shows how many of them expire first, and is empty if the server sends no expiry', () => {
  const coupon = (text: string) =>
    validityText(row(7, { labelType: 2 }), { item_id: 7, num: 3, expire_time: 0, coupon: text });
  expect(coupon('')).toBe('');
  // The 27 is the number 2 followed by the item's name, which `row` sets to its id, 7.
  expect(coupon('{"time":0,"num":2}')).toContain('其中27将在');
});
