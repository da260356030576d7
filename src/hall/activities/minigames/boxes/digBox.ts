import { GetType } from '../../../../core/constants/miniGames.ts';
import { ClaimState } from '../../../../core/wire/ClaimState.ts';
import type { Prop } from '../../../../core/wire/Prop.ts';

interface BoxPrize extends Prop {
  is_receive: number;
}

export interface Stage {
  /** How many prizes the player has to win in the box to get this extra reward. */
  num: number;
  /** The row of `rewardConfig` with the extra reward for winning several prizes. */
  reward_id: number;
  is_receive: number;
}

export interface DigBoxData {
  prize: BoxPrize[];
  accumulated_rewards: Stage[];
  /** How many digs are left today for each way to pay; -1 means there is no limit. */
  free: number;
  share: number;
  advert: number;
  jewel: number;
  /** The price of a dig, in diamonds. */
  jewel_num: number;
  /** The index of the prize that was won; only in the response to a dig. */
  reward_inx?: number;
}

export const PrizeState = { WON: 1, LEFT: 2 } as const;
/**
 * Converts the state of an extra reward from `is_receive` or to it: the server sends 1 for `CLAIMED`, 2 for `CLAIMABLE`
 * and 3 for `NOT_YET`.
 */
export const reverseState = (state: number) => (3 - state) as ClaimState;
/** The steps of the progress bar next to the box of prizes: the numbers of won prizes that are marked on it. */
export const BAR_STEPS = [1, 2, 3, 4, 5, 6, 7, 8, 9];

const UNLIMITED = -1;
const hasDigsLeft = (count: number) => count > 0 || count === UNLIMITED;

/**
 * Returns how the next dig is paid for, or undefined if there are no digs or no prizes left. Sharing is skipped where
 * it isn't possible.
 */
export function nextPayType({ prize, free, share, advert, jewel }: DigBoxData, canShare: boolean): number | undefined {
  const hasPrizeLeft = prize.some(({ is_receive }) => is_receive === PrizeState.LEFT);
  if (!hasPrizeLeft) return undefined;
  if (hasDigsLeft(free)) return GetType.FREE;
  if (canShare && hasDigsLeft(share)) return GetType.SHARE;
  if (hasDigsLeft(advert)) return GetType.AD;
  return hasDigsLeft(jewel) ? GetType.DIAMOND : undefined;
}

/** Returns whether the player has a free dig or an extra reward to claim. */
export const hasFreeReward = ({ free, accumulated_rewards }: DigBoxData): boolean =>
  hasDigsLeft(free) || accumulated_rewards.some(({ is_receive }) => reverseState(is_receive) === ClaimState.CLAIMABLE);

export const wonCount = ({ prize }: DigBoxData): number =>
  prize.filter(({ is_receive }) => is_receive === PrizeState.WON).length;

/** Returns where this number of won prizes is marked on the progress bar, from 0 to 1. */
export const barPosition = (prizes: number): number => Math.max(0, prizes - 1) / (BAR_STEPS.length - 1);
