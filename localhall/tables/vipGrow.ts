import { VipPower } from '../../src/core/constants/VipPower.ts';
import { numberFormat } from '../../src/core/tools/numbers.ts';
import type { TableRows } from '../resources.ts';
import { vipGifts } from './shopGoods.vip.ts';

type Level = [
  yuan: number,
  coins: number,
  crystals: number,
  giftPacks: number,
  coinPacks: number,
  otherPacks: number,
  marks: number[],
];

/**
 * The benefits of each VIP level. `yuan` is the total that a player has to pay to reach it, and `coins` and `crystals`
 * are the amounts to which balances are topped up every day. The other numbers are bonuses in percent: for gift packs
 * with a `vip_power`, and for packs of coins and of crystals in the shop. `marks` shows which benefits are new (1) or
 * better (2) than before.
 */
// biome-ignore format: a table
const LEVELS: Level[] = [
  [0, 1000, 0, 0, 0, 0, [0, 0, 0, 0, 0, 0]],
  [6, 3000, 0, 5, 2, 0, [2, 0, 1, 1, 0, 0]],
  [30, 6000, 50, 10, 4, 2, [2, 1, 2, 2, 0, 1, 0]],
  [98, 10_000, 100, 15, 6, 4, [2, 2, 2, 2, 0, 2, 0]],
  [328, 20_000, 200, 20, 8, 6, [2, 2, 2, 2, 0, 2, 0]],
  [648, 30_000, 300, 25, 10, 8, [2, 2, 2, 2, 0, 2, 0]],
  [1500, 50_000, 400, 30, 12, 10, [2, 2, 2, 2, 0, 2, 0]],
  [3000, 80_000, 500, 35, 15, 12, [2, 2, 2, 2, 0, 2, 0]],
  [6000, 100_000, 800, 40, 18, 15, [2, 2, 2, 2, 0, 2, 0]],
  [10000, 200_000, 1000, 50, 20, 20, [2, 2, 2, 2, 0, 2, 0]],
];

/** Puts values at the indexes in `VipPower`. All other indexes are unused and 0. */
const powers = (own: Partial<Record<number, number>>): number[] =>
  Array.from({ length: VipPower.COMEBACK + 1 }, (_, at) => own[at] ?? 0);

const amount = (count: number): string => (count ? numberFormat(count) : '');

/** VIP levels start at 0. `vipValue` is in hundredths of a yuan. */
export const vipGrow: TableRows<'vipGrow'> = {
  id: 'vipLevel',
  rows: LEVELS.map(([yuan, coins, crystals, giftPacks, coinPacks, otherPacks, PowerMark], vipLevel) => ({
    id: vipLevel + 1,
    ABgroup: 0,
    vipLevel,
    vipValue: 100 * yuan,
    bigIcon: `art://vip-${vipLevel + 1}`,
    smallIcon: `art://vip-${vipLevel + 1}`,
    // The fifth text says how many of the discounted coin packs the player can buy.
    vipPowerInfo: ['-', amount(coins), amount(crystals), `${giftPacks}%`, '不限', `${coinPacks}%`].concat(
      otherPacks ? `${otherPacks}%` : [],
    ),
    PowerMark,
    vipPower: powers({
      [VipPower.DAILY_COINS]: coins,
      [VipPower.DAILY_CRYSTALS]: crystals,
      [VipPower.CHEAP_COINS]: giftPacks,
      [VipPower.COIN_PACKS]: coinPacks,
      [VipPower.PAYBACK]: giftPacks,
      [VipPower.OTHER_PACKS]: otherPacks,
      [VipPower.REBORN]: giftPacks,
      [VipPower.COMEBACK]: giftPacks,
    }),
    freeReward: vipLevel < 2 ? 201 : 202,
    // The highest levels share a reward. It contains no skin, because players can only own a skin once.
    levelReward: vipLevel ? 100 + Math.min(vipLevel, 5) : undefined,
    ActivityAdd: Math.min(vipLevel + 1, LEVELS.length - 1),
    ...vipGifts(vipLevel),
  })),
};
