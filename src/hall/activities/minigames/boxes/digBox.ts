import { GetType } from '../../../../core/constants/miniGames.ts';
import type { Prop } from '../../../../core/wire/Prop.ts';

interface BoxPrize extends Prop {
  is_receive: number;
}

export interface Stage {
  /** Prizes to win for it. */
  num: number;
  /** Of `rewardConfig`. */
  reward_id: number;
  is_receive: number;
}

export interface DigBoxData {
  prize: BoxPrize[];
  accumulated_rewards: Stage[];
  /** Left today by each way; -1 is without end. */
  free: number;
  share: number;
  advert: number;
  jewel: number;
  /** Diamonds. */
  jewel_num: number;
  /** Only in the answer to a blow: the place of what was won. */
  reward_inx?: number;
}

export const PrizeState = { WON: 1, LEFT: 2 } as const;
export const StageState = { CLAIMED: 1, OPEN: 2, AHEAD: 3 } as const;
/** Steps of the bar beside the box. */
export const STEPS = 9;

const isLeft = (count: number) => count > 0 || count === -1;

/**
 * How the next blow is paid for; nothing when there is none, or nothing left to win. Where nothing can be shared, that
 * way is passed over.
 */
export function wayOf({ prize, free, share, advert, jewel }: DigBoxData, canShare: boolean): number | undefined {
  if (!prize.some(({ is_receive }) => is_receive === PrizeState.LEFT)) return undefined;
  const ways: [number, number][] = [
    [GetType.FREE, free],
    [GetType.SHARE, canShare ? share : 0],
    [GetType.AD, advert],
    [GetType.DIAMOND, jewel],
  ];
  return ways.find(([, count]) => isLeft(count))?.[0];
}

/** What waits without any price. */
export const hasGift = ({ free, accumulated_rewards }: DigBoxData): boolean =>
  isLeft(free) || accumulated_rewards.some(({ is_receive }) => is_receive === StageState.OPEN);

export const wonCount = ({ prize }: DigBoxData): number =>
  prize.filter(({ is_receive }) => is_receive === PrizeState.WON).length;

/** Where on the bar, from 0 to 1, a number of prizes stands. */
export const stepOf = (prizes: number): number => Math.max(0, prizes - 1) / (STEPS - 1);
