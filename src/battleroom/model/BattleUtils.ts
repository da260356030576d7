import { serverTime } from '../../core/tools/serverTime.ts';
import { FanConfig, fanOf } from '../rules/FanConfig.ts';
import { itemConfig } from './itemConfig.ts';

const MINUTES_PER_DAY = 24 * 60;
const [TEN_THOUSAND, HUNDRED_MILLION] = [1e4, 1e8];

/** Cuts off everything after the second decimal. */
function truncate(value: number): number {
  // A division may have returned slightly too little, so the value is rounded to six decimals first.
  const millionths = Math.round(value * 1e6);
  return Math.floor(millionths / 1e4) / 100;
}

/** Splits an amount into a number with at most two decimals, which is never rounded up, and a unit. */
function numToTxtForMs(amount: number, useLetters = false): [value: number, unit: string] {
  const [tenThousandSign, hundredMillionSign] = useLetters ? ['W', 'Y'] : ['万', '亿'];
  const wholeAmount = Math.floor(amount);

  let value = Math.abs(wholeAmount);
  let unit = '';
  while (value >= HUNDRED_MILLION) {
    value /= HUNDRED_MILLION;
    unit += hundredMillionSign;
  }

  if (value >= TEN_THOUSAND) {
    value /= TEN_THOUSAND;
    unit = tenThousandSign + unit;
  }

  // `|| 0` replaces -0 and NaN.
  return [Math.sign(wholeAmount) * truncate(value) || 0, unit];
}

export const BattleUtils = {
  numToTxtForMs,

  /** Formats an amount in the battle rooms, for example 12300 as 1.23万. */
  numToTxtForM: (amount: number, useLetters = false): string => numToTxtForMs(amount, useLetters).join(''),

  /**
   * Returns the fan (winning pattern) with the highest factor among all winners on one tile, which is shown with the
   * winning effect; 0 if there is none.
   */
  getHudataToEffert(huData: readonly { cTypes: readonly number[] }[]): number {
    const wonFans = huData.flatMap(({ cTypes }) => BattleUtils.delArrHuhc(cTypes));
    return FanConfig.fanInfo.find(({ id }) => wonFans.includes(id))?.id ?? 0;
  },

  /** Returns the fans (winning patterns) without those that another one already includes. */
  delArrHuhc(cTypes: readonly number[]): number[] {
    const remaining = [...cTypes];
    const includedFans = cTypes.flatMap((id) => fanOf(id)?.exclusion ?? []);
    for (const fan of includedFans) {
      const index = remaining.indexOf(fan);
      if (index >= 0) remaining.splice(index, 1);
    }

    return remaining;
  },

  /** Returns the ids of all items of a kind and level. `type` is one of `E_ITEM_TYPE`. */
  getLevelEqualItemIDs: (level: number, type: number): number[] =>
    Object.keys(itemConfig)
      .map(Number)
      .filter((id) => itemConfig[id]!.level === level && itemConfig[id]!.type === type),

  /** Describes the time left until `end`, which is in seconds. */
  getItemRemainTime(end: number): string {
    const seconds = end - serverTime.now() / 1000;
    if (seconds < 1) return '0';

    const minutes = Math.floor(seconds / 60);
    const days = Math.floor(minutes / MINUTES_PER_DAY);
    if (days >= 365) return `${Math.floor(days / 365)}年`;
    if (days) return `${days}天`;

    return minutes >= 60 ? `${Math.floor(minutes / 60)}小时` : '不足1小时';
  },
};
