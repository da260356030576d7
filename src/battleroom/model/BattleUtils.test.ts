/*
 * Checks how BattleUtils prepares amounts, remaining times and winning patterns for display, using
 * the real fan table and a mocked server clock.
 */
import { expect, test, vi } from 'vitest';
import { serverTime } from '../../core/tools/serverTime.ts';
import { CARD_TYPE_X8G, FanConfig, HU_TYPE_X8G } from '../rules/FanConfig.ts';
import { BattleUtils } from './BattleUtils.ts';

test.each([
  [0.5, '0'],
  [-0.5, '-1'],
  [2900, '2900'],
  [10_050, '1万'],
  [12_300, '1.23万'],
  [99_999_999, '9999.99万'],
  [234_567_890, '2.34亿'],
  [3_500_000_000_000, '3.5万亿'],
])('an amount of %d coins is shown as %s', (amount, text) => {
  expect(BattleUtils.numToTxtForM(amount)).toBe(text);
});

test('describes how long an item can still be used', () => {
  // The clock returns milliseconds, so it stands at second 1, which is why 1 is added to each end
  // below.
  vi.spyOn(serverTime, 'now').mockReturnValue(1000);
  const [hour, day] = [3600, 86_400];
  const left = [0, 0.5 * hour, 1.5 * hour, 1.9 * day, 800 * day];
  const texts = left.map((seconds) => BattleUtils.getItemRemainTime(1 + seconds));
  expect(texts).toEqual(['0', '不足1小时', '1小时', '1天', '2年']);
});

test('shows the most valuable fan (winning pattern) of all winners, and leaves out fans that another one includes', () => {
  const mostValuable = FanConfig.fanInfo.find(({ exclusion }) => exclusion.length);
  const includedId = mostValuable!.exclusion[0]!;

  // Each exclusion removes a single copy, so the second one stays.
  expect(BattleUtils.delArrHuhc([includedId, mostValuable!.id, includedId])).toEqual([mostValuable!.id, includedId]);
  expect(BattleUtils.getHudataToEffert([{ cTypes: [includedId] }, { cTypes: [mostValuable!.id, includedId] }])).toBe(
    mostValuable!.id,
  );
  expect(BattleUtils.getHudataToEffert([{ cTypes: [] }])).toBe(0);

  // A win after a kong is announced as such, although the kong itself counts just as much.
  const { Daigen, Shuangminggang } = CARD_TYPE_X8G;
  const { Flower } = HU_TYPE_X8G;
  // The order of `fanInfo` decides, not that of `cTypes`, so Flower is found although it comes
  // last here.
  expect(BattleUtils.getHudataToEffert([{ cTypes: [Shuangminggang, Daigen, Flower] }])).toBe(Flower);
});
