import { D, rowsOf } from '../../core/config/D.ts';
import type { UserData } from './UserData.ts';
import { vipNumber } from './vipNumber.ts';

declare module '../../core/config/D.ts' {
  interface Tables {
    vipGrow: VipLevelRow;
  }
}

/** A VIP level, by its number from 0; players read one more. */
export interface VipLevelRow {
  vipLevel: number;
  /** Hundredths of a yuan that must have been paid in all. */
  vipValue: number;
  bigIcon?: string;
  smallIcon?: string;
  /** What the level brings, as texts: 1 and 2 daily coins and second currency, 3 to 6 bonuses on purchases. */
  vipPowerInfo: string[];
  /** For each text: 1 new at this level, 2 more than before. */
  PowerMark?: number[];
  /** The same in numbers. */
  vipPower?: number[];
  /** `rewardConfig` ids: once for reaching the level, and every day. */
  levelReward?: number;
  freeReward?: number;
  /** Goods ids of gifts for this level. */
  rewardBuy?: number;
  rewardBuy1?: number;
  rewardBuy2?: number;
  /** A higher level with a bonus in activities. */
  ActivityAdd?: number;
}

/** The level that the player has after paying so many yuan more. */
export function levelAfter({ vip_level, vip_exp }: UserData, yuan: number): number {
  const reached = rowsOf(D.vipGrow).filter(({ vipValue }) => vipValue <= vip_exp + 100 * yuan);
  return Math.max(vip_level, ...reached.map((row) => row.vipLevel));
}

/** What the positions of `vipPowerInfo` tell, from the second on, and where in `PowerMark` their marks stand. */
export const PRIVILEGES: readonly [caption: string, mark?: number][] = [
  ['每日登录金币补足至', 0],
  ['每日登录穗贝补足至', 1],
  ['购买指定金币礼包', 2],
  ['指定金币礼包次数'],
  ['商城购买金币', 3],
  ['商城购买穗贝礼包', 5],
];

/** How far it is to the next level: yuan still to pay, and the part that is paid. Null at the top. */
export function wayUp({ vip_level, vip_exp }: UserData): { yuan: number; part: number } | null {
  const next = D.vipGrow[vip_level + 1];
  return next ? { yuan: (next.vipValue - vip_exp) / 100, part: vip_exp / next.vipValue } : null;
}

/** What a player is told of a purchase that lifts him to a higher level; empty when it does not. */
export function upgradeTextOf(player: UserData, yuan: number): string {
  const level = levelAfter(player, yuan);
  const bonus = D.vipGrow[level]?.vipPowerInfo[3] ?? '';
  return level > player.vip_level ? `本次消费可升级至贵族${vipNumber(level)}，购买礼包加送${bonus}` : '';
}
