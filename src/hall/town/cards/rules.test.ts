/*
 * Tests the rules behind the card windows as plain functions, without building a window: how a
 * card looks, how waiting times are worded and where won cards are placed.
 */
import { expect, test } from 'vitest';
import { cardLook } from './cardLook.ts';
import { arrangeCards } from './revealed.ts';
import { refillWords, resetWords } from './waits.ts';

const row = { Id: 70001, star: 2, condition: 3 };
const card = (num: number, state: number, new_card: number) => ({
  card_id: 70001,
  num,
  state,
  new_card,
  user_prop_id: 1,
});
/**
 * Each case below lists only its differences from this look. The whole look is compared, so an
 * unexpected flag also fails.
 */
const defaultLook = { isLocked: false, isOwned: false, isLit: false, isNew: false, isForWild: false, count: '' };

test.each([
  ['a missing card is shown with its back in the collection', undefined, 3, 1, {}],
  [
    'a collectible card that was just won is marked as new',
    card(1, 0, 1),
    3,
    1,
    { isOwned: true, isLit: true, isNew: true },
  ],
  [
    'a collectible card that the player owns three times shows the number',
    card(3, 0, 0),
    3,
    1,
    { isOwned: true, isLit: true, count: '+3' },
  ],
  ['a player with a wild card can exchange it for a missing card', card(0, 1, 0), 3, 1, { isForWild: true }],
  ['a player without a wild card can’t exchange anything for a missing card', card(0, 1, 0), 3, 0, {}],
  [
    'a collectible card of a street that the town hasn’t reached is locked, even if the player owns it',
    card(3, 0, 1),
    2,
    1,
    { isLocked: true, isOwned: true },
  ],
])('%s', (_, entry, grade, wildCards, look) => {
  expect(cardLook(row, entry, { grade, wildCards })).toEqual({ ...defaultLook, ...look });
});

test('the waiting times of card boxes are rounded up to whole minutes or hours', () => {
  // 61 seconds are rounded up to 2 minutes, and 59 seconds to 1.
  expect([3600, 61, 59].map(resetWords)).toEqual([
    '重置倒计时：1小时0分',
    '重置倒计时：0小时2分',
    '重置倒计时：0小时1分',
  ]);

  // 29 hours become 1 day and 5 hours, and a time that has already passed counts as 0.
  expect([29 * 3600, 1800, -5].map(refillWords)).toEqual([
    '1天5小时后 重置牌盒',
    '0天1小时后 重置牌盒',
    '0天0小时后 重置牌盒',
  ]);
});

// 5 and 6 are on either side of the change from one row to two.
test.each([1, 5, 6, 10, 20])('%i won cards fit on the screen', (count) => {
  const { scale, places } = arrangeCards(count);
  // Equal positions would collapse in the set, so this proves that no two cards share a place.
  expect(new Set(places.map(({ x, y }) => `${x} ${y}`)).size).toBe(count);
  for (const { x, y } of places) {
    expect(Math.abs(x) + 100 * scale).toBeLessThan(620);
    expect(Math.abs(y) + 140 * scale).toBeLessThan(230);
  }
});
