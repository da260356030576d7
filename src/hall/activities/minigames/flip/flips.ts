import { D } from '../../../../core/config/D.ts';
import { MiniGameError } from '../../../../core/constants/miniGames.ts';

/** The details of the card-flipping game, as sent by the server. */
export interface FlipData {
  /** The payment tiers: a player who has paid `num` yuan today gets `tnum` more flips. */
  money?: { num: number; tnum: number }[];
  /** How much the player has paid today, in yuan. */
  all_pay: number;
  /** The number of flips that the player has received, and how many of them were used. */
  max_num: number;
  use_num: number;
  /** The value of each card; 0 if it lies face down. */
  flip_statue?: number[];
  /** The amount in the jackpot of the card-flipping game. */
  score: number;
}

/** The tiles on the cards: four of each wind, and two dragons. */
const WINDS = [1, 3, 2, 4];
const GREEN_DRAGON = { value: 17, tile: 6 };
const RED_DRAGON = { value: 18, tile: 5 };
const MAX_FLIPS = 18;

const CARDS_PER_WIND = 4;
const DRAGON_GROUP = WINDS.length;

/** Returns the group of a card: one for each wind, and one for both dragons. -1 if the card lies face down. */
export function cardGroup(value: number): number {
  const isFaceDown = value === 0;
  return isFaceDown ? -1 : Math.min(DRAGON_GROUP, Math.floor((value - 1) / CARDS_PER_WIND));
}

export function cardTile(value: number): number {
  if (value === GREEN_DRAGON.value) return GREEN_DRAGON.tile;
  if (value === RED_DRAGON.value) return RED_DRAGON.tile;
  return WINDS[cardGroup(value)] ?? 0;
}

export const flipsLeft = ({ max_num, use_num }: FlipData): number => Math.max(0, max_num - use_num);

export const sortedTiers = ({ money = [] }: FlipData) => [...money].sort((one, other) => one.num - other.num);

/** Returns whether the player has used all card flips and can't get more of them today. */
function isUsedUp({ money = [], use_num }: FlipData): boolean {
  const purchasableFlips = money.reduce((sum, { tnum }) => sum + tnum, 0);
  const areAllPurchasedFlipsUsed = purchasableFlips > 0 && use_num >= purchasableFlips;
  return areAllPurchasedFlipsUsed || use_num >= MAX_FLIPS;
}

/**
 * Explains why the player can't flip a card, and how to get more flips. Returns an empty string if there is nothing to
 * explain.
 */
export function flipHint(data: FlipData, errId = 0): string {
  const { all_pay: paidYuan } = data;
  const nextTier = sortedTiers(data).find(({ num: requiredYuan }) => requiredYuan > paidYuan);
  if (nextTier) {
    const { num: requiredYuan, tnum: extraFlips } = nextTier;
    // Payments may include fractions of a yuan.
    const missingYuan = Number((requiredYuan - paidYuan).toFixed(2));
    return `再充值${missingYuan}元即可获得${extraFlips}次翻牌机会`;
  }

  if (errId) return D.errorCode[errId]?.errorInfo ?? '';
  return isUsedUp(data) ? USED_UP_TEXT : '';
}

const USED_UP_TEXT = '今日翻牌次数已用完，请明日再来';

/**
 * Returns what to show when a flip is refused: the `question` whether to load the cards again, or the `reason`. Null if
 * the error isn't about flips.
 */
export function flipRefusal(data: FlipData, errId: number): { question: string } | { reason: string } | null {
  if (errId === MiniGameError.NO_TURN) return { reason: flipHint(data, errId) };
  if (errId !== MiniGameError.RESET) return null;

  // A new day has begun, so the cards have to be loaded again.
  if (flipsLeft(data)) return { question: '活动数据已重置,请重新获取翻牌次数' };
  return { reason: isUsedUp(data) ? USED_UP_TEXT : flipHint(data, errId) };
}

/** Returns the indexes of the face-up cards that belong to the same group as a card with this value. */
export function cardsOfSameGroup(cardValues: readonly number[], value: number): number[] {
  const group = cardGroup(value);
  return [...cardValues.keys()].filter((index) => {
    const otherValue = cardValues[index]!;
    return otherValue !== 0 && cardGroup(otherValue) === group;
  });
}
