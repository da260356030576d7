import { ShopCurrency } from '../../../../core/constants/shopGoods.ts';
import { ClaimState } from '../../../../core/wire/ClaimState.ts';
import type { Prop } from '../../../../core/wire/Prop.ts';

export const ACTIVATED_ELSEWHERE = 1;

/** The details of a gift that is activated once and then gives a reward every day. */
export interface FirstDays {
  activity_title?: string;
  /** The id of the goods that the player can buy or take to activate the gift. */
  special: number;
  take_special?: number;
  /**
   * `ACTIVATED_ELSEWHERE` if the player has to activate the gift in another window. With any other value they activate
   * it in this window: by sharing, by watching an advertisement, or by getting the goods `special`.
   */
  join_method: number;
  /** 1 if the player can activate the gift by sharing (`share`), or by watching an advertisement (`see_sd`). */
  share?: number;
  see_sd?: number;
  /** 1 once the gift has been activated. */
  activate: number;
  /** The state of each day's reward. */
  take_day: Record<string, ClaimState>;
  reward: Record<string, { id: number; num: number; day_title?: string }[]>;
  /** The row of `systemUI` for the window in which the gift is activated. */
  goto?: number;
}

/** Ways to activate the gift. Several may be offered at the same time. */
export type ActivationWay = 'share' | 'advert' | 'goto' | 'free' | 'buy';

/** Returns the ways in which the player can activate the gift. `currency` is that of the goods `special`. */
export function activationWays(
  { activate, join_method, share, see_sd: isAdvertOffered }: FirstDays,
  currency?: number,
): ActivationWay[] {
  if (activate) return [];
  if (join_method === ACTIVATED_ELSEWHERE) return ['goto'];

  const ways: ActivationWay[] = [];
  if (share === 1) ways.push('share');
  if (isAdvertOffered === 1) ways.push('advert');
  if (!ways.length) ways.push(currency === ShopCurrency.free ? 'free' : 'buy');

  return ways;
}

/** Returns the days in order, each with its state and rewards. */
export const daysOf = ({ take_day, reward }: FirstDays) =>
  Object.keys(reward)
    .map(Number)
    .sort((one, other) => one - other)
    .map((day) => ({ day, state: take_day[day] ?? ClaimState.NOT_YET, props: reward[day]! }));

export const propsOf = (reward: FirstDays['reward'][string] = []): Prop[] =>
  reward.map(({ id: prop_id, num: prop_num }) => ({ prop_id, prop_num }));

/** Returns the first day whose reward can be claimed now, or 0 if there is none. */
export function claimableDay(data: FirstDays): number {
  if (!data.activate) return 0;
  return daysOf(data).find(({ state }) => state === ClaimState.CLAIMABLE)?.day ?? 0;
}
