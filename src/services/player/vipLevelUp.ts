import { D } from '../../core/config/D.ts';
import { withWaitingOverlay } from '../../core/tools/withWaitingOverlay.ts';
import { hub } from '../../hub.ts';
import { mergeProps, rewardOf } from './items.ts';
import { amountOf, cellOf, type RewardCell } from './rewards/rewards.ts';
import { PRIVILEGES, PrivilegeMark, type VipLevelRow } from './vipLevels.ts';

/** A new VIP level to announce. `from` is the previous level, or -1 for the reward of level 0. */
export interface LevelUp {
  from: number;
  to: number;
}

/** The content and the action of the popup for a new VIP level. */
export interface LevelUpView extends LevelUp {
  lines: PrivilegeLine[];
  /** The rewards of all VIP levels above `from`, up to `to`, added up. */
  rewards: RewardCell[];
  /** Claims the rewards for the new VIP levels. The popup closes afterwards, even if the claim failed. */
  claim(): Promise<void>;
}

export interface PrivilegeLine {
  caption: string;
  text: string;
  mark?: 'flag_new' | 'flag_up';
}

const MARK_FLAGS: Record<number, PrivilegeLine['mark']> = {
  [PrivilegeMark.NEW]: 'flag_new',
  [PrivilegeMark.IMPROVED]: 'flag_up',
};

/** Returns the content of the popup that announces a new VIP level. */
export function levelUpView({ from, to }: LevelUp): LevelUpView {
  const passedLevels = Array.from({ length: to - from }, (_, index) => from + 1 + index);
  const rewards = mergeProps(passedLevels.flatMap((level) => rewardOf(D.vipGrow[level]?.levelReward)));
  const knownRewards = rewards.filter(({ prop_id }) => D.itemList[prop_id]);
  const newLevel = D.vipGrow[to];

  return {
    from,
    to,
    lines: newLevel ? linesOf(newLevel) : [],
    rewards: knownRewards.map((prop) => cellOf(prop, amountOf)),
    claim: async () => {
      if (rewards.length) await withWaitingOverlay(hub.vipManager.usePri(0, 0, passedLevels, false));
    },
  };
}

/**
 * Returns a line for each privilege of this VIP level, except those that never get a mark for being new or improved.
 */
function linesOf({ vipPowerInfo, PowerMark }: VipLevelRow): PrivilegeLine[] {
  // The first text is unused.
  const [, ...privilegeTexts] = vipPowerInfo;
  const lines: PrivilegeLine[] = [];
  for (const [index, { caption, markIndex }] of PRIVILEGES.entries()) {
    const text = privilegeTexts[index];
    if (!text || markIndex === undefined) continue;

    const mark = PowerMark?.[markIndex] ?? 0;
    lines.push({ caption, text, mark: MARK_FLAGS[mark] });
  }

  return lines;
}
