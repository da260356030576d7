export interface ThreeDaysData {
  user_info?: {
    /** From 1; 0, or nothing, before the first day. */
    day_num?: number;
    day_one_receive_status: number;
    day_two_receive_status: number;
    day_three_receive_status: number;
    big_reward_receive_statue: number;
  };
  /** Day 4 is the grand prize. */
  prize_confs: { day_num: number; prize_id: number }[];
}

/** `play`: a hand today earns it. */
export type DayState = 'later' | 'play' | 'open' | 'taken' | 'missed';

export interface GiftDay {
  day: number;
  prizeId: number;
  state: DayState;
  /** The grand prize, after a day was missed. */
  isLost: boolean;
}

const GRAND = 3;
const STATES: Record<number, DayState> = { 1: 'open', 2: 'taken' };

/** The three days and the grand prize; nothing before the first day. */
export function giftDays({ user_info: info, prize_confs }: ThreeDaysData): GiftDay[] {
  const now = (info?.day_num ?? 0) - 1;
  if (!info || now < 0) return [];
  const statuses = [
    info.day_one_receive_status,
    info.day_two_receive_status,
    info.day_three_receive_status,
    info.big_reward_receive_statue,
  ];
  const states = statuses.map((status, at): DayState => {
    if (status) return STATES[status] ?? 'later';
    if (at < now) return 'missed';
    return at === now && at !== GRAND ? 'play' : 'later';
  });
  const isDecided = now >= GRAND || (now === GRAND - 1 && states[now] === 'taken');
  return states.map((state, at) => ({
    day: at + 1,
    prizeId: prize_confs.find(({ day_num }) => day_num === at + 1)?.prize_id ?? 0,
    state,
    isLost: at === GRAND && isDecided && states.includes('missed') && !statuses[at],
  }));
}
