/*
 * Checks the rules and texts behind the gift windows by calling their functions directly, without
 * opening a window. Before each test, `beforeEach` sets up a new user manager and small config
 * tables, so that a changed VIP level doesn't reach the next test. The expected values follow from
 * these tables and from the data in each case.
 */
import { beforeEach, expect, test } from 'vitest';
import { D } from '../../../core/config/D.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { hub } from '../../../hub.ts';
import { UserManager } from '../../../services/player/UserManager.ts';
import { bestGrid } from './base/content.ts';
import { remainingTimeText } from './base/leftText.ts';
import { isSoldOut } from './cheap/cheapWords.ts';
import {
  bonusText,
  type ComeBack,
  comeBackText,
  goodsAmountText,
  payoutPercent,
  refundText,
  winEstimateText,
} from './comeback/words.ts';
import { activationWays, claimableDay, type FirstDays } from './first/firstDays.ts';
import { purchaseState } from './lists/levelGoods.ts';
import {
  durationText,
  type LimitlessData,
  needsRefill,
  remainingRefill,
  shortDurationText,
} from './refills/limitless.ts';

beforeEach(() => {
  hub.userManager = new UserManager();
  // Players see ten times the stored number of crystals.
  D.Client_Config = { 11: { globalInt32: 10 } };
  // Level 0 has no `vipPower`, so its bonus text has to look ahead to level 1. The distance of 600
  // appears there as 6元.
  D.vipGrow = {
    0: { vipLevel: 0, vipValue: 0, vipPowerInfo: [], ActivityAdd: 1 },
    1: { vipLevel: 1, vipValue: 600, vipPowerInfo: [], vipPower: [3, 5], ActivityAdd: 1 },
  };
});

// The sums are 1000 × 1.5 = 1500 and 3000 + 10% = 3300. The last row is in crystals, which are
// shown tenfold: 5 × 1.1 × 10 = 55.
test.each<[Partial<ComeBack>, string, string[]]>([
  [{ gold_num: 1000, double_num: 1.5 }, '1500', ['返还1000金币', '额外加赠50%']],
  [{ gold_num: 3000, vip_add: 0.1 }, '3300', ['返还3000金币', '贵族再加300']],
  [{ gold_num: 5, double_num: 1.1, currency: 1 }, '55', ['返还50穗贝', '额外加赠10%']],
])('an offer with the data %o shows the total amount %s', (data, sum, lines) => {
  expect(comeBackText({ currency: 0, gold_num: 0, goods_time: 0, ...data })).toEqual({ sum, lines });
});

test('shows the bonus of the player’s VIP level or, if it has none, the bonus of the next level that has one', () => {
  expect(bonusText(5, 1, '金币')).toBe('已加送5%金币');
  expect(bonusText(0, 1, '金币')).toBe('再充6元加送5%金币');
  // Level 1 is the highest in the table, so without a bonus of their own there is no next level to
  // advertise, and the text is empty.
  hub.userManager.getLocalUserData(globalData.myUid).vip_level = 1;
  expect(bonusText(0, 1, '金币')).toBe('');

  // A missing `vip_tolevel` counts like 0 and gives 100 + 10 = 110 percent, whereas −1 leaves the
  // bonus out.
  const percents = [{ vip_tolevel: 0, vip_times: 10 }, { vip_times: 10 }, { vip_tolevel: -1, vip_times: 10 }].map(
    payoutPercent,
  );

  expect(percents).toEqual([110, 110, 100]);
  // 88,888 with 10% on top is about 97,777, shown in units of 10,000 with two decimals.
  expect(goodsAmountText({ goods_nums: 88_888, goods_reward: 2 }, { vip_times: 10 })).toBe('9.78万');
});

// Half of 246,912 is 123,456, and 1.5 times a million is written as 150万. In the crystal row, 333
// × 0.5 = 166.5 becomes 1665, so the factor of ten has to be applied before any rounding.
test.each([
  [0, 246_912, 500, '123456'],
  [0, 1_000_000, 1500, '150万'],
  [1, 333, 500, '1665'],
])(
  'in currency %i (1: crystals), a loss of %i of which %i thousandths are given back shows %s',
  (currency, gold_num, multiple, text) => {
    expect(refundText({ goods_id: 1, currency, gold_num, multiple, recv_type: 3 })).toBe(text);
  },
);

test('estimates how many coins a ready hand can still win', () => {
  const tiles = [
    { leavenum: 2, paiBeiShu: 3 },
    { leavenum: 1, paiBeiShu: 1 },
  ];
  // Two tiles at 3 and one at 1 with a stake of 100 give (2 × 3 + 1 × 1) × 100 = 700 for 2 + 1 = 3
  // tiles. The markup is removed so that the plain words can be compared.
  expect(winEstimateText(tiles, 100).replace(/<.*?>/g, '')).toBe('可胡3张，约赚700');
  expect(winEstimateText([{ leavenum: 0, paiBeiShu: 3 }], 100)).toBe('');
});

/**
 * A gift that isn't activated yet and can be activated in its own window. `reward` needs an entry
 * for each day, because its keys determine which days exist.
 */
const days = (overrides: Partial<FirstDays>): FirstDays => ({
  ...{ special: 1, join_method: 2, activate: 0, take_day: {}, reward: { 1: [], 2: [], 3: [] } },
  ...overrides,
});

// In `take_day`, 2 is claimed, 1 claimable and 0 not yet due. The currency 99999 stands for goods
// that aren't free. The fourth row shows that `join_method` 1 takes precedence over sharing.
test.each<[Partial<FirstDays>, number | undefined, string[], number]>([
  [{}, 99999, ['buy'], 0],
  [{}, 0, ['free'], 0],
  [{ share: 1, see_sd: 1 }, 99999, ['share', 'advert'], 0],
  [{ join_method: 1, share: 1 }, 99999, ['goto'], 0],
  [{ activate: 1, take_day: { 1: 2, 2: 1, 3: 0 } }, 99999, [], 2],
  [{ activate: 1, take_day: { 1: 2, 2: 2, 3: 0 } }, 99999, [], 0],
])(
  'a gift with the data %o and goods in the currency %s can be activated in the ways %j, and the player can claim the reward of day %i (0: none)',
  (data, currency, ways, day) => {
    expect([activationWays(days(data), currency), claimableDay(days(data))]).toEqual([ways, day]);
  },
);

// A level that is too low locks the goods. With a limit of 0, even nine purchases leave them open.
test.each([
  [3, 0, 0, 'locked'],
  [1, 5, 3, 'open'],
  [1, 5, 5, 'sold'],
  [2, 0, 9, 'open'],
])(
  'for a player of level 2, goods from level %i with a purchase limit of %i (0: none), of which %i were bought, are %s',
  (level, total, bought, expected) => {
    const entry = { goods_id: 1, level, can_buy: true, total_buy_count: total, current_buy_count: bought };
    expect(purchaseState(entry, 2)).toBe(expected);
  },
);

// With a limit of 0 or below there is no limit, so 0 purchases left doesn't mean sold out.
test.each([
  [3, 1, false],
  [3, 0, true],
  [0, 0, false],
  [-1, 0, false],
])('whether a cheap pack (limit: %i, purchases left: %i) is sold out is %s', (total, left, expected) => {
  expect(isSoldOut({ goods_id: 1, can_buy: 1, total_buy_count: total, remain_buy_count: left })).toBe(expected);
});

const refill = {
  shop_id: 7,
  trigger: [2],
  trigger_num: [3000],
  prop: [],
  time: 100,
  supply_num: 2,
  free_double_num: 0,
};
/**
 * Builds the data of a player who bought the refill for level 1 at `buy_time` and has used it
 * `use_count` times.
 */
const bought = (buy_time: number, use_count: number): LimitlessData => ({
  enjoy_arr: [{ level: 1, ...refill }],
  enjoy_data: [{ shop_id: 7, buy_time, use_count }],
  add_prop: [],
});

test('an automatic coin refill works until its time or its uses run out, and is offered to players who are short of coins', () => {
  // At time 100, a refill bought at 50 lasts until 50 + 100 = 150 and has 2 − 1 = 1 use left.
  expect(remainingRefill(bought(50, 1), 1, 100)).toEqual({ end: 150, count: 1 });
  // The first has used both refills. The second ends at 0 + 100, exactly now, which already counts
  // as expired.
  const usedUp = [remainingRefill(bought(50, 2), 1, 100), remainingRefill(bought(0, 0), 1, 100)];
  expect([...usedUp, remainingRefill(bought(50, 1), 2, 100)]).toEqual(Array(3).fill({ end: 0, count: 0 }));
  // The threshold of 3000 is inclusive: a balance of 3000 needs a refill, 3001 doesn't.
  expect([3000, 3001].map((balance) => needsRefill(bought(0, 0), 1, { item: 2, balance }))).toEqual([true, false]);
});

test('formats durations as text, beginning with the largest unit that isn’t 0', () => {
  expect([3661, 7200, 90_000, 45].map(durationText)).toEqual(['1小时1分钟1秒', '2小时', '25小时', '45秒']);
  // The short form keeps just the largest unit and rounds down: 3599 seconds are 59分钟, not an
  // hour.
  expect([183_600, 3599, 59].map(shortDurationText)).toEqual(['51小时', '59分钟', '59秒']);
  expect([273_900, 3900, 65].map((left) => remainingTimeText(left, 'dhm|hm|ms'))).toEqual([
    '3天4小时5分钟',
    '1小时5分钟',
    '1分钟5秒',
  ]);
});

// In the wide area the rewards stay in one row. In the squarer one, four become 2 × 2 and six
// become two rows of three.
test.each([
  [1, 400, 104, 1],
  [3, 400, 104, 3],
  [4, 214, 156, 2],
  [6, 214, 156, 3],
])('%i rewards in an area of %i by %i are arranged in %i columns', (count, width, height, columns) => {
  expect(bestGrid(count, { width, height }).columns).toBe(columns);
});
