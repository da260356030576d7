/*
 * Checks the rules of the exchange without opening a window. The first tests build small records
 * and awards by hand and compare the texts for stock, faults, locks and limits. The others load
 * the area tree once, choose areas by name and convert the choice to saved codes and back.
 */
import { beforeAll, expect, test } from 'vitest';
import { type AwardRow, exchangeFault, limitLines, lockReason, remainingStockText } from './awards.ts';
import { type CityInfo, MapManager } from './MapManager.ts';
import { type Choice, choiceOf, codesOf, isComplete, selectorsOf, withArea } from './places.ts';

/**
 * The defaults describe a prize that is on sale and not exchanged yet, so a test passes only what
 * it is about.
 */
const record = (remain_stock: number, current_ex_count = 0, sale_status = 1) => ({
  prize_id: 1,
  sale_status,
  remain_stock,
  current_ex_count,
  can_ex: 1,
  possess: 0,
});
/**
 * The cast hides the columns that are left out; code that reads one of them gets undefined.
 */
const award = (overrides: Partial<AwardRow>) => ({ cost_item_id: 1, cost_item_num: 10, ...overrides }) as AwardRow;

test.each([
  ['a prize with 7 pieces left shows that number', record(7), '剩余份数:7', ''],
  ['a prize without any pieces left is being restocked', record(0), '剩余份数:补货中', '商品补货中~'],
  ['a prize with -1 pieces left never runs out', record(-1), '剩余份数:充足', ''],
  ['a prize with -2 pieces left can’t be exchanged', record(-2), '剩余份数:充足', '商品补货中~'],
  ['a prize that isn’t on sale can’t be exchanged', record(7, 0, 0), '未上架', '商品未上架~'],
])('%s', (_, entry, stockText, fault) => {
  // The player has exactly the price of 10, so a fault can come only from the stock or the sale
  // status.
  expect([remainingStockText(entry), exchangeFault(award({}), entry, 10)]).toEqual([stockText, fault]);
});

test('a prize that the player can’t afford names the missing currency, and a locked prize names the account level before the VIP level', () => {
  const messages = [1, 2, 904].map((cost_item_id) => exchangeFault(award({ cost_item_id }), record(1), 9));
  expect(messages).toEqual(['钻石不足~', '金币不足~', '道具不足~']);
  const row = award({ level_unlock: 10, members_unlock: 2 });
  // Level 8 fails both conditions and level 10 only the VIP one. The text counts VIP levels one
  // higher than the column: 2 is shown as 3.
  const locks = [8, 10].map((account_level) => lockReason(row, { account_level, vip_level: 0 }));
  expect([...locks, lockReason(row, { account_level: 10, vip_level: 2 })]).toEqual(['10级解锁', '会员3级解锁', '']);
});

test('the limits of a prize show their period and how many are left in it', () => {
  const lines = (row: Partial<AwardRow>, entry = record(5, 1)) =>
    limitLines(award(row), entry).map((line) => line.replace(/<.*?>/g, ''));
  // One of three exchanges is used, which leaves 2/3.
  expect(lines({ personal_limit: 3, personal_limit_type: 2 })).toEqual(['剩：5份', '已兑：1份', '本周可兑：2/3份']);
  expect(lines({ personal_limit_type: 4 }, record(-1))).toEqual(['库存充足', '已兑：0份', '不限兑换次数']);
});

// ---- areas

const map = new MapManager();
beforeAll(() => map.init());

/**
 * Names must run from the province downwards. Searching the options of all three selectors finds
 * 东城区 directly below 北京市, where the city selector is hidden and empty.
 */
function choose(...names: string[]): Choice {
  let choice: Choice = [null, null, null];
  for (const name of names) {
    const options = selectorsOf(map.getProvinces(), choice).flatMap((selector) => selector.options as CityInfo[]);
    choice = withArea(choice, options.find((area) => area.name === name)!);
  }
  return choice;
}

test.each([
  [['四川省', '成都市', '锦江区'], '510000,510100,510104', true],
  [['四川省', '成都市'], '510000,510100,-1', false],
  // A municipality has no city level above its districts.
  [['北京市', '东城区'], '110000,-1,110101', true],
  // Choosing another province clears the city and the county.
  [['四川省', '成都市', '锦江区', '北京市'], '110000,-1,-1', false],
])('converts the address %s to area codes and back', (names, codes, complete) => {
  const choice = choose(...names);
  expect([codesOf(choice), isComplete(map.getProvinces(), choice)]).toEqual([codes, complete]);
  expect(codesOf(choiceOf(map.getProvinces(), codes))).toBe(codes);
});

test('selects only those areas of a saved address that still exist', () => {
  // Two codes instead of three give an empty choice. In the last case city 1 isn't found, so the
  // county selector has no options and 510104 is dropped, too.
  expect(['1,2', '', '510000,1,510104'].map((codes) => codesOf(choiceOf(map.getProvinces(), codes)))).toEqual([
    '-1,-1,-1',
    '-1,-1,-1',
    '510000,-1,-1',
  ]);
});
