/*
 * Checks the rules behind the assistants' windows: visible buttons, texts, stakes, reports and
 * tutorials. The tests call plain functions and compare values, so no window is opened. Most cases
 * spread a few changed fields over one shared record, or over a shared report further down. The
 * functions look names, prices and limits up in the config tables `D`, which are filled once
 * before the tests, so expected values depend on those rows as well as on the case.
 */
import { beforeAll, expect, test } from 'vitest';
import { D } from '../../../../core/config/D.ts';
import type { AssistantData, AssistantReport } from '../../../../core/wire/hall/assistants.ts';
import { dueStage } from './dueStage.ts';
import { reportView } from './report.ts';
import { stakeOf } from './stake.ts';
import { assistantView } from './view.ts';

/**
 * Owned, at rest, with one of two stars, 30 of 100 experience and no advertisements. The cases
 * rely on these defaults, so changing one here shifts many expected results. The cast allows
 * fields to be left out that these rules don't need.
 */
const anna = {
  assistant_id: 2,
  a_id: 300002,
  is_lock: 1,
  star_lv: 1,
  xp1: 30,
  xp2: 100,
  hp: 60,
  cohesion: 7,
  tech_val: 55,
  luck_val: 45,
  assistant_status1: 0,
  assistant_status2: 0,
  adv_free_play_tour: 0,
  adv_free_add_hp: 0,
  give_coins_now: 0,
  coins_max: 2,
  dispatch_min_gold_nums: 1000,
  dispatch_max_gold_nums: 20_000,
} as AssistantData;

beforeAll(() => {
  const row = { maxLevel: 2, shopID: 9, giveCoinsLimit: 2, giveCoinsCost: [100, 300], crusadeCost: [10] };
  const bags = { crusadeBonusName: ['布福袋'], crusadeBonusPic: ['art://bag'] };
  D.assistant[2] = { ...row, ...bags } as never;
  // There is no row for star level 3 or above, which lets a later test use level 7 as an unknown
  // one. The second cost of star 2 has a count of 0 and must not appear among the costs.
  D.EXPUP = { 1: { VITlimit: 100 }, 2: { VITlimit: 110, costItemID: [2, 1], costItemCount: [5000, 0] } } as never;
  D.shopGoods[9] = { goods_id: 9 } as never;
  D.itemList[5] = { itemName: '牌谱' } as never;
});

/**
 * Lists the visible buttons without their `btn_` prefix, in the order in which `assistantView`
 * declares them. Reordering the properties of `shown` therefore breaks the expected strings.
 * Sections and toggles are left out.
 */
const visibleButtons = (view: ReturnType<typeof assistantView>) =>
  Object.entries(view!.shown).flatMap(([name, on]) => (on && name.startsWith('btn_') ? name.slice(4) : []));

// Each case gives changes to the record, options for the view, and the expected buttons. With 100
// of 100 experience, `starup` replaces `expup`, but at star 2, the row's `maxLevel`, both are
// gone.
test.each<[string, Partial<AssistantData>, object, string]>([
  ['an assistant at rest can be sent out', {}, {}, 'active1 expup item coin energy record gobattle'],
  [
    'an assistant with enough experience can get the next star',
    { xp1: 100, assistant_status2: 1 },
    {},
    'active2 starup item coin energy record gobattle',
  ],
  [
    'an assistant with all stars can’t get another one',
    { xp1: 100, star_lv: 2 },
    {},
    'active1 item coin energy record gobattle',
  ],
  [
    'an assistant who is playing can’t be sent out',
    { assistant_status1: 3 },
    {},
    'active1 expup item coin energy record',
  ],
  [
    'an assistant who has returned from playing has a button that opens the report on her games',
    { assistant_status1: 2 },
    {},
    'active1 expup item coin energy record getreport',
  ],
  [
    'an assistant whom the player doesn’t own can’t be upgraded, given presents or sent out to play',
    { is_lock: 0, adv_free_play_tour: 1, adv_free_add_hp: 1 },
    {},
    '',
  ],
  [
    'closeness and energy can be earned with advertisements, if there are any',
    { adv_free_play_tour: 1, adv_free_add_hp: 1 },
    {},
    'active1 expup item closeness_ad energy_small energy_ad record gobattle',
  ],
  [
    'players who prefer to pay coins aren’t offered an advertisement',
    { adv_free_play_tour: 1 },
    { paysCoins: true },
    'active1 expup item coin energy record gobattle',
  ],
  [
    'the buttons for advertisements disappear if no advertisement was available',
    { adv_free_play_tour: 1, adv_free_add_hp: 1 },
    { noAdvert: true },
    'active1 expup item coin energy record gobattle',
  ],
])('%s', (_, change, options, expected) => {
  expect(visibleButtons(assistantView({ ...anna, ...change }, { vip_level: 0, ...options })).join(' ')).toBe(expected);
});

// The extra presents come from the record, not from the VIP level: 5 - 2 = 3, mentioned if the
// level is above 0. After three presents, the price list [100, 300] is exhausted, so its last
// price applies.
test.each<[Partial<AssistantData>, number, string, string]>([
  [{}, 0, '今日打赏次数:0/2', '100 打赏'],
  [{ give_coins_now: 3, coins_max: 5 }, 3, '今日打赏次数:3/2 (会员+3)', '300 打赏'],
  [{ give_coins_now: 3, coins_max: 5 }, 0, '今日打赏次数:3/2', '300 打赏'],
  [{ give_coins_now: 5, coins_max: 5 }, 3, '今日打赏次数已用完,请明日再来', '300 打赏'],
])(
  'with the coin presents %o and VIP level %i, the window shows how many were given today and what the next one costs',
  (change, vip_level, left, price) => {
    const view = assistantView({ ...anna, ...change }, { vip_level })!;
    expect([view.texts.lb_left, view.texts.lb_coin]).toEqual([left, price]);
    // Both texts with a count contain an ASCII colon and the one for used-up presents doesn't, so
    // the colon tells whether another present is possible.
    expect(view.canGive).toBe(left.includes(':'));
  },
);

test('the price of the next star is shown once the assistant has enough experience', () => {
  const costs = (xp1: number) => assistantView({ ...anna, xp1 }, { vip_level: 0 })!.costs;
  expect([costs(99), costs(100)]).toEqual([[], [{ item: 2, count: 5000 }]]);
});

test('bars are capped at full, and an assistant with an unknown star level is not shown', () => {
  // Energy of 130 is cut to the star's limit of 100, and 250 of 100 experience would otherwise
  // fill the bar 2.5 times.
  const view = assistantView({ ...anna, hp: 130, xp1: 250 }, { vip_level: 0 })!;
  expect([view.texts.lb_energybar, view.bars]).toEqual(['100/100', { bar_exp: 1, bar_energy: 1 }]);
  expect(assistantView({ ...anna, is_lock: 0 }, { vip_level: 0 })!.goods).toBe(9);
  expect(assistantView({ ...anna, star_lv: 7 }, { vip_level: 0 })).toBeNull();
});

const EMPTY = '您没有多的金币分给助理啦!';
// For 40,000 coins and the slider at 0.5, the stake is 1000 + 0.5 * (20,000 - 1000) = 10,500. That
// is 26.25% of the coins, shown as 26.2 because the percentage is cut off, not rounded. With
// exactly 1000 coins, minimum and maximum coincide and the slider has no effect.
test.each<[coins: number, limit: number, slide: number, stake: number, label: string, note: string]>([
  [999, 20_000, 1, 0, '', EMPTY],
  [1000, 20_000, 0.3, 1000, '1000(100%)', ''],
  [3000, 20_000, 0, 1000, '1000(33.3%)', ''],
  [3000, 20_000, 1, 3000, '3000(100%)', ''],
  [40_000, 20_000, 0.5, 10_500, '10500(26.2%)', ''],
  [40_000, 20_000, 1, 20_000, '20000(50%)', '该助理最多只能携带20000金币'],
  [40_000, -1, 1, 40_000, '40000(100%)', ''],
])(
  'an assistant never takes along more than the player’s %i coins or the limit of %i (-1 for none), with the slider at %f',
  (coins, limit, slide, stake, label, note) => {
    const record = { ...anna, dispatch_max_gold_nums: limit };
    expect(stakeOf(record, coins, slide)).toEqual({ isAvailable: note !== EMPTY, stake, label, note });
  },
);

/**
 * 90,061 seconds are 25 hours, 1 minute and 1 second; the hours don't wrap into days.
 */
const report: AssistantReport = {
  assistant_id: 2,
  long_time: 90_061,
  gold_nums: 1200,
  game_nums: 3,
  win_nums: 2,
  consume_hp: 10,
  get_xp1: 40,
  prop_info: [
    { prop_id: 1, prop_num: 2, gold_num: 400, drop_prop_info: [{ prop_id: 5, prop_num: 1 }] },
    { prop_id: 9, prop_num: 1, gold_num: 1, drop_prop_info: [] },
  ],
  bag_golds: 400,
  gold_num_2: 6100,
  busness_type: 1,
  busness_times: 2,
  diamond_nums: 0,
  stop_punish_gold_nums: 100,
};

// The remaining coins leave out the games' result: 6100 - 1200 = 4900, and 6100 + 900 = 7000 after
// a loss. Doubling doesn't change them. Without any games, the win rate is 0% instead of a
// division by zero.
test.each<[Partial<AssistantReport>, number, string, string]>([
  [{}, 1, '25:01:01 66.6% +1200', '+4900（停止派遣-100）'],
  [{}, 2, '25:01:01 66.6% +2400(已翻倍)', '+4900（停止派遣-100）'],
  [{ gold_nums: -900, game_nums: 4, win_nums: 0 }, 1, '25:01:01 0% -900', '+7000（停止派遣-100）'],
  [{ gold_nums: 0, game_nums: 0, stop_punish_gold_nums: 0 }, 1, '25:01:01 0% +0', '+6100'],
])(
  'for the report %o on an assistant’s games, the displayed winnings are multiplied by %i',
  (change, times, expected, left) => {
    const { texts, sums } = reportView({ ...report, ...change }, times);
    expect([texts.lb_time, texts.lb_shenglv, sums.lb_zhanji.text].join(' ')).toBe(expected);
    expect(sums.lb_left.text).toBe(left);
  },
);

// Two bags become x4, their 400 coins 800 and the single item x2. Kind 9 has no entry in
// `crusadeBonusName`, so that bag is dropped.
test('if the player doubles an assistant’s winnings, the contents of her lucky bags are doubled, too; bags without a name aren’t listed', () => {
  const name = '<color=#808080>布福袋</c>x4';
  expect(reportView(report, 2).bags).toEqual([{ name, picture: 'art://bag', content: '金币 x800\n牌谱 x2' }]);
});

// The last case also shows that an assistant who isn't owned counts neither as the second one nor
// as short of energy.
test.each<[number, string, Partial<AssistantData>[], number, string]>([
  [0, 'is due for a new player', [{ assistant_id: 1 }], 0, ''],
  [
    1,
    'is due once the player has a second assistant, even if later tutorials were seen',
    [{ assistant_id: 1 }, {}],
    0,
    '023',
  ],
  [2, 'is due while its reward can still be claimed', [{ assistant_id: 1 }], 0, '0'],
  [3, 'is due if an assistant has less than 50 energy', [{ assistant_id: 1, hp: 49 }], 1, '0'],
  [
    -1,
    '(none) is due if all owned assistants have enough energy',
    [
      { assistant_id: 1, hp: 50 },
      { is_lock: 0, hp: 0 },
    ],
    1,
    '0',
  ],
])('when the assistants’ window opens, tutorial number %i %s', (stage, _, list, guidance, seen) => {
  const assistant_arr = list.map((changes) => ({ ...anna, ...changes }));
  // Each digit is the number of a finished tutorial: '023' becomes { 0: 1, 2: 1, 3: 1 }.
  const progress = Object.fromEntries([...seen].map((number) => [number, 1]));
  expect(dueStage({ assistant_arr, guidance }, progress)).toBe(stage);
});
