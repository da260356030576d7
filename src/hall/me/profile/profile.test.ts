/*
 * Checks the calculations and text rules behind the profile without building any interface. Most
 * cases are tables of inputs and expected results, passed straight to the helper functions.
 * Functions that read config tables depend on `D`, which the tests and the `beforeEach` hook fill
 * with just the rows they need.
 */
import { beforeEach, expect, test } from 'vitest';
import { D } from '../../../core/config/D.ts';
import { wordFilter } from '../../../core/text/WordFilter.ts';
import { UserData } from '../../../services/player/UserData.ts';
import type { SeatDetails } from '../records/details_user.ts';
import { RecordType } from '../settings/SettingService.ts';
import { exchangeAmounts, roundToStep } from './exchange.ts';
import { handRow, meldRow } from './handOrder.ts';
import { headsFor } from './heads.ts';
import { accountProgress, townProgress, vipProgress } from './ladders.ts';
import { DIALOG_RULES, INLINE_RULES, nameError } from './nameRules.ts';
import { isPhoneNumber, maskPhone } from './phonePage.ts';
import { overallStats, sortPlayed } from './played.ts';
import { formatRecord } from './recordColumns.ts';

/**
 * Builds counts from short tuples. An omitted rate stays undefined, which `overallStats` treats as
 * 0.
 */
const played = (...counts: [rule_id: number, total_count: number, win_rate?: number][]) =>
  counts.map(([rule_id, total_count, win_rate]) => ({ rule_id, total_count, win_rate }));

// Rates are weighted by hands: (10 × 5000 + 30 × 2500) / 40 = 3125, shown as 31.25%. In the last
// case, 9999 / 4 = 2499.75 must round to 2500 before the division by 100, or the result would be
// 24.9975%.
test.each([
  [played(), 0, '0%'],
  [played([1, 200, 4550]), 200, '45.5%'],
  [played([1, 3, 6667]), 3, '66.67%'],
  [played([1, 10, 5000], [2, 30, 2500]), 40, '31.25%'],
  [played([1, 3, 3333], [2, 1, 0]), 4, '25%'],
])('computes the win rate of all rule sets together', (counts, hands, rate) => {
  expect(overallStats(counts)).toEqual({ hands, rate });
});

// Rule sets 3 and 9 have hands, so they precede 1 and 5; within both groups the id decides.
test('rule sets that the player has played come first in the profile', () => {
  const counts = played([5, 0], [3, 2], [9, 7], [1, 0]);
  expect(sortPlayed(counts).map(({ rule_id }) => rule_id)).toEqual([3, 9, 1, 5]);
});

// Portraits missing from the list are put in front of it, the other one before the present one. If
// the other one is already in the list, it keeps its place behind the present one, and no portrait
// appears twice.
test.each([
  ['c', '', ['c', 'a', 'b', 'd']],
  ['own', 'other', ['other', 'own', 'a', 'b', 'c', 'd']],
  ['own', 'own', ['own', 'a', 'b', 'c', 'd']],
  ['c', 'a', ['c', 'a', 'b', 'd']],
])('lists the portraits to choose from while the portrait %s is in use', (present, other, heads) => {
  expect(headsFor(present, other, ['a', 'b', 'c', 'd'])).toEqual(heads);
});

// The last two columns are the messages under `INLINE_RULES` and `DIALOG_RULES`. The sets differ
// on purpose: a line break counts as an empty name in the first, but has its own message in the
// second.
test.each([
  ['a.b', '', ''],
  ['  ', '昵称不能为空，请重新输入', '昵称不能为空'],
  ['a_b', '输入昵称包含特殊字符，请重新输入', ''],
  ['坏话', '输入昵称包含敏感词，请重新输入', '输入中包含敏感词汇,请重新输入'],
  ['\n', '昵称不能为空，请重新输入', '昵称不能换行'],
])(
  'checks the player name %j with the rules of the profile, and with those of the window for choosing a portrait',
  (name, inPlace, withHead) => {
    // The filter must know the word before `nameError` runs, since the case with the banned word
    // depends on it.
    wordFilter.initMap(['坏话']);
    expect([nameError(name, INLINE_RULES), nameError(name, DIALOG_RULES)]).toEqual([inPlace, withHead]);
  },
);

test('recognizes complete phone numbers, and hides their middle digits', () => {
  expect(['1380000000', '1380000000a', '13800000000'].map(isPhoneNumber)).toEqual([false, false, true]);
  expect([maskPhone('13812345678'), maskPhone('1381234567')]).toEqual(['138****5678', '']);
});

// A fraction of 0.333 must give a whole 50 diamonds, and one above 1 is limited to all 150. Each
// diamond yields 10,000,000 of the second currency.
test.each([
  [0.333, { given: 50, received: 500_000_000 }],
  [0, { given: 0, received: 0 }],
  [1.01, { given: 150, received: 1_500_000_000 }],
])(
  'computes how much of the second currency a player gets for the fraction %f of their 150 diamonds',
  (progress, amounts) => {
    expect(exchangeAmounts(1, 150, roundToStep(progress))).toEqual(amounts);
  },
);

test('returns the player’s progress on each ladder, such as the VIP levels, and 0 as the amount needed at its top', () => {
  // `exp` is the total needed to reach a level, while progress counts from the current level: 150
  // - 100 = 50 of the 300 - 100 = 200 needed for level 3.
  D.accountLevel = { 1: { level: 1, exp: 0 }, 2: { level: 2, exp: 100 }, 3: { level: 3, exp: 300 } };
  D.vipGrow = { 1: { vipValue: 600 } } as never;

  const player = Object.assign(new UserData(1), { account_level: 2, account_exp: 150, vip_exp: 60 });
  expect(accountProgress(player)).toEqual({ name: '2级', now: 50, need: 200 });
  expect(vipProgress(player)).toEqual({ name: 'VIP1', now: 0.6, need: 6 });
  // Neither table has a row after these levels, so both ladders are at their top.
  Object.assign(player, { account_level: 3, vip_level: 1 });
  expect([accountProgress(player).need, vipProgress(player).need]).toEqual([0, 0]);
  expect(townProgress(null)).toMatchObject({ now: 0, need: 15 });
});

const seat = (hand: (number | [number, number])[], lpaiVal = 0, cpgArr: SeatDetails['cpgArr'] = []) =>
  ({
    showPaiArr: hand.map((tile) => {
      // A tile is given as a value or as a pair of value and flag. Flattening turns 12 into [12]
      // and leaves [11, 2] as it is, so both can be destructured alike; a missing flag becomes 0.
      const [paiVal, paiflg] = [tile].flat() as [number, number?];
      return { paiVal, paiflg: paiflg ?? 0 };
    }),
    lpaiVal,
    cpgArr,
  }) as SeatDetails;
const values = (row: ReturnType<typeof handRow>) => row.map((tile) => tile?.paiVal ?? null);

// The first place belongs to the winning tile and stays null without one. In the last case the
// hand holds 21 twice, and just one of them moves to the front.
test('sorts a hand by suit, with the winning tile first, and wild tiles and those without a suit last', () => {
  expect(values(handRow(seat([12, 18, 21, 5])))).toEqual([null, 5, 18, 12, 21]);
  expect(values(handRow(seat([[11, 2], 45, 35, [12, 1], 3])))).toEqual([3, 35, 45, 12, 11]);
  expect(values(handRow(seat([12, 18, 21, 5, 21], 21)))).toEqual([21, 5, 18, 12, 21]);
});

test('each meld in the details of a past hand takes up four places, and face-up red dragons are marked in games where they are skin tiles (special tiles that give a bonus)', () => {
  const tile = (paiVal: number, paiflg = 0) => ({ paiVal, paiflg });
  // The meld has three tiles, so null fills its fourth place. With `true`, the plain 5 gets flag
  // 2, but the 5 that already has flag 10 keeps it.
  const details = seat([], 0, [{ operCode: 1, paiArr: [tile(5), tile(5, 10), tile(12)] }]);
  expect(meldRow(details, true)).toEqual([tile(5, 2), tile(5, 10), tile(12), null]);
  expect(meldRow(details, false)).toEqual([tile(5), tile(5, 10), tile(12), null]);
});

// Runs before each test of the file, including those above, and replaces whole tables so that no
// rows carry over between tests.
beforeEach(() => {
  D.itemList = { 2: { itemName: '金币' }, 16: { itemName: '穗贝' } } as never;
  D.reasonList = { 1: { id: 1, reason_des: '对局结算' } };
  D.shopGoods = {};
  D.Client_Config = { 11: { globalInt32: 100 } };
});

// 3725 seconds are 1 hour, 2 minutes and 5 seconds. Item 16 must be recognized as a currency:
// otherwise its amount would be shown as 5 and not as 500.
test.each([
  [RecordType.LOGINS, ['loginTime', 'onlineTime'], [0, 3725], 2, '1小时2分5秒'],
  [RecordType.ITEMS, ['useTime', 'eventType', 'propName', 'num'], [0, 1, 16, 5], 3, '500'],
  [RecordType.ITEMS, ['useTime', 'eventType', 'propName', 'num'], [0, 1, 2, 5], 1, '对局结算'],
  // The third value of a payment is an amount of money and not the id of an item, so it is shown unchanged.
  [RecordType.PAYMENTS, ['payTime', 'reason', 'money'], [0, 101, 16], 2, '16'],
])(
  'a record about the player of type %i, such as a login or a payment, is shown as readable text',
  (type, keys, row, column, words) => {
    // `column` is an index into the displayed columns, not into `keys`. The login case has no
    // `logoutTime`, so the duration is second in the row but still third in the table.
    expect(formatRecord(type, keys, row)[column]).toBe(words);
  },
);
