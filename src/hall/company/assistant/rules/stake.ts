import { format, setPrent } from '../../../../core/tools/numbers.ts';
import type { AssistantData } from '../../../../core/wire/hall/assistants.ts';

export const NO_COINS_TEXT = '您没有多的金币分给助理啦!';

/** Value of `dispatch_max_gold_nums` if the stake isn't limited. */
export const NO_LIMIT = -1;

interface Stake {
  /** False if the player has less than the minimum stake. */
  isAvailable: boolean;
  stake: number;
  /** The stake, and its percentage of the player's coins. */
  label: string;
  /** Why the player can't choose a higher stake, or any at all; shown instead of the label. */
  note: string;
}

/** Returns the stake for a position of the slider, from 0 to 1. */
export function stakeOf(
  record: Pick<AssistantData, 'dispatch_min_gold_nums' | 'dispatch_max_gold_nums'>,
  coins: number,
  sliderPosition: number,
): Stake {
  const minStake = Math.max(0, record.dispatch_min_gold_nums);
  const hasTooFewCoins = coins < minStake || coins <= 0;
  if (hasTooFewCoins) return { isAvailable: false, stake: 0, label: '', note: NO_COINS_TEXT };

  const assistantLimit = record.dispatch_max_gold_nums;
  const maxStake = assistantLimit === NO_LIMIT ? coins : Math.min(coins, assistantLimit);
  const chosenStake = minStake + Math.floor(sliderPosition * (maxStake - minStake));
  const stake = Math.min(maxStake, chosenStake);

  // At the end of the slider, explain why the player can't choose more, unless they don't have more coins anyway.
  const isAtEnd = sliderPosition >= 1;
  const isLimitedByAssistant = maxStake === assistantLimit;
  const limitNote = `该助理最多只能携带${format(stake)}金币`;

  return {
    isAvailable: true,
    stake,
    label: `${format(stake)}(${setPrent(stake / coins)}%)`,
    note: isAtEnd && isLimitedByAssistant ? limitNote : '',
  };
}
