import { D, rowsOf } from '../../core/config/D.ts';
import type { UserData } from './UserData.ts';
import { vipNumber } from './vipNumber.ts';

declare module '../../core/config/D.ts' {
  interface Tables {
    vipGrow: VipLevelRow;
  }
}

/** A VIP level. Levels count from 0, but players see a number that is one higher. */
export interface VipLevelRow {
  vipLevel: number;
  /** Total payment needed for this level, in hundredths of a yuan. */
  vipValue: number;
  bigIcon?: string;
  smallIcon?: string;
  /**
   * Texts of the level's privileges. Text 0 is unused, texts 1 and 2 are the amounts to which coins and second currency
   * are topped up every day, and the others are about purchases.
   */
  vipPowerInfo: string[];
  /**
   * For each privilege, a `PrivilegeMark` if this level adds or improves it, or 0 if it is the same as on the level
   * below.
   */
  PowerMark?: number[];
  /** The privileges as numbers. `VipPower` lists their indexes. */
  vipPower?: number[];
  /** `rewardConfig` ids: `levelReward` is given once for reaching the level, `freeReward` every day. */
  levelReward?: number;
  freeReward?: number;
  /** Goods ids of the gift packs for this level. */
  rewardBuy?: number;
  rewardBuy1?: number;
  rewardBuy2?: number;
  /** The next higher VIP level with a bonus in activities. */
  ActivityAdd?: number;
}

/** Returns the VIP level that the player has after paying this many more yuan. */
export function levelAfter({ vip_level, vip_exp }: UserData, yuan: number): number {
  const reachedRows = rowsOf(D.vipGrow).filter(({ vipValue }) => vipValue <= vip_exp + 100 * yuan);
  return Math.max(vip_level, ...reachedRows.map((row) => row.vipLevel));
}

/** Values of `PowerMark` for privileges that a VIP level adds or improves. */
export const PrivilegeMark = { NEW: 1, IMPROVED: 2 } as const;

/**
 * The privileges that are shown to players, in the order of their texts in `vipPowerInfo`, where the first text is
 * unused. `markIndex` is the index of the privilege in `PowerMark`; privileges without it never get a mark.
 */
export const PRIVILEGES: readonly { caption: string; markIndex?: number }[] = [
  { caption: '每日登录金币补足至', markIndex: 0 },
  { caption: '每日登录穗贝补足至', markIndex: 1 },
  { caption: '购买指定金币礼包', markIndex: 2 },
  { caption: '指定金币礼包次数' },
  { caption: '商城购买金币', markIndex: 3 },
  { caption: '商城购买穗贝礼包', markIndex: 5 },
];
/** Index in `vipPowerInfo` of the text about the bonus on coin gift packs. */
const GIFT_BONUS_TEXT = 3;

/**
 * Returns the progress to the next VIP level: the yuan still to pay, and the fraction already paid. Null at the highest
 * level.
 */
export function nextLevelProgress({ vip_level, vip_exp }: UserData): { yuan: number; part: number } | null {
  const nextLevel = D.vipGrow[vip_level + 1];
  if (!nextLevel) return null;
  return { yuan: (nextLevel.vipValue - vip_exp) / 100, part: vip_exp / nextLevel.vipValue };
}

/**
 * Returns the text about the higher VIP level that a purchase leads to, or an empty string if the level stays the same.
 */
export function upgradeTextOf(player: UserData, yuan: number): string {
  const level = levelAfter(player, yuan);
  const bonus = D.vipGrow[level]?.vipPowerInfo[GIFT_BONUS_TEXT] ?? '';
  return level > player.vip_level ? `本次消费可升级至贵族${vipNumber(level)}，购买礼包加送${bonus}` : '';
}
