import type { Prop } from '../../../../core/wire/Prop.ts';
import { barAt } from '../frame/motions.ts';

interface Level {
  id: number;
  /** Games to play for it. */
  desk_num: number;
  reward: number;
  reward_num: number;
  reward_higha: number;
  reward_higha_num: number;
  reward_highb: number;
  reward_highb_num: number;
}

interface Received {
  is_receive: number;
}

export interface LadderData {
  confs: Level[];
  u_data: {
    game_count: number;
    /** By level: the free reward, and both of the superior ones. */
    normal_info?: Received[];
    superior_info?: Received[];
    /** Of `Track`. */
    is_unlock_superior: number;
  };
  /** What opens the superior rewards. */
  goods_id: number;
}

export const Track = { FOR_SALE: 1, OPEN: 2 } as const;
/** Of a reward; 1 as well as 0 is not yet. */
export const RewardState = { AHEAD: 1, OPEN: 2, CLAIMED: 3 } as const;
/** As a claim names it. */
export const RewardKind = { FREE: 1, SUPERIOR: 2 } as const;

/** A reward of a level. */
export interface Rung extends Prop {
  id: number;
  status: number;
  unlocked: boolean;
  reward_type: number;
}

export interface Row {
  id: number;
  desk_num: number;
  itemlist: Rung[];
}

export function rowsOf({ confs, u_data }: LadderData): Row[] {
  const isOpen = u_data.is_unlock_superior === Track.OPEN;
  return confs.map((level, at) => {
    const free = {
      id: level.id,
      status: u_data.normal_info?.[at]?.is_receive ?? RewardState.AHEAD,
      unlocked: true,
      reward_type: RewardKind.FREE,
    };
    const superior = {
      ...free,
      status: u_data.superior_info?.[at]?.is_receive ?? RewardState.AHEAD,
      unlocked: isOpen,
      reward_type: RewardKind.SUPERIOR,
    };
    return {
      id: level.id,
      desk_num: level.desk_num,
      itemlist: [
        { prop_id: level.reward, prop_num: level.reward_num, ...free },
        { prop_id: level.reward_higha, prop_num: level.reward_higha_num, ...superior },
        { prop_id: level.reward_highb, prop_num: level.reward_highb_num, ...superior },
      ],
    };
  });
}

const isDue = ({ status, unlocked }: Rung): boolean => status === RewardState.OPEN && unlocked;
export const hasDue = ({ itemlist }: Row): boolean => itemlist.some(isDue);

/** The level that the player wants to see: the first with something to claim, or else the last that he has reached. */
export function levelInView(rows: readonly Row[], games: number): number {
  const due = rows.findIndex(hasDue);
  return due >= 0
    ? due
    : Math.max(
        0,
        rows.findLastIndex(({ desk_num }) => desk_num <= games),
      );
}

/** How far the bar is filled that runs through the middles of the levels. */
export function filled(rows: readonly Row[], games: number): number {
  const way = barAt(
    rows.map(({ desk_num }) => desk_num),
    games,
  );
  if (way >= rows.length) return 1;
  return (way < 1 ? way / 2 : way - 0.5) / rows.length;
}
