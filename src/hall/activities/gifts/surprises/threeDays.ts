export interface ThreeDaysData {
  user_info?: {
    /** The current day, counted from 1; 0 or absent before the first day. */
    day_num?: number;
    day_one_receive_status: number;
    day_two_receive_status: number;
    day_three_receive_status: number;
    big_reward_receive_statue: number;
  };
  /** The prize of each day. Day 4 stands for the grand prize. */
  prize_confs: { day_num: number; prize_id: number }[];
}

/** The state of a day's reward. `play` means that the player gets it for playing a hand today. */
export type DayState = 'later' | 'play' | 'open' | 'taken' | 'missed';

export interface GiftDay {
  day: number;
  prizeId: number;
  state: DayState;
  /** Whether the grand prize can't be won any more because a day was missed. */
  isLost: boolean;
}

const LAST_DAY_INDEX = 2;
const GRAND_INDEX = 3;
/** The state of a reward in the three-day gift, by the status that the server reports. */
const STATES: Record<number, DayState> = { 1: 'open', 2: 'taken' };

/** Returns the three days and the grand prize, or an empty list before the first day. */
export function giftDays({ user_info: info, prize_confs }: ThreeDaysData): GiftDay[] {
  const todayIndex = (info?.day_num ?? 0) - 1;
  if (!info || todayIndex < 0) return [];

  const statuses = [
    info.day_one_receive_status,
    info.day_two_receive_status,
    info.day_three_receive_status,
    info.big_reward_receive_statue,
  ];
  const states = statuses.map((status, index) => stateOf(status, index, todayIndex));

  const hasGrandPrize = !!info.big_reward_receive_statue;
  const isGrandPrizeLost = !hasGrandPrize && states.includes('missed') && areAllDaysOver(states, todayIndex);

  return states.map((state, index) => ({
    day: index + 1,
    prizeId: prize_confs.find(({ day_num }) => day_num === index + 1)?.prize_id ?? 0,
    state,
    isLost: index === GRAND_INDEX && isGrandPrizeLost,
  }));
}

/** Returns true after the last day, and also on the last day once its reward has been claimed. */
function areAllDaysOver(states: readonly DayState[], todayIndex: number): boolean {
  if (todayIndex === LAST_DAY_INDEX) return states[LAST_DAY_INDEX] === 'taken';
  return todayIndex > LAST_DAY_INDEX;
}

function stateOf(status: number, index: number, todayIndex: number): DayState {
  if (status) return STATES[status] ?? 'later';

  // The player hasn't got the reward yet.
  if (index < todayIndex) return 'missed';
  const isTodaysReward = index === todayIndex && index !== GRAND_INDEX;
  return isTodaysReward ? 'play' : 'later';
}
