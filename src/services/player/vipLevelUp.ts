import { D } from '../../core/config/D.ts';
import { withWaitingOverlay } from '../../core/tools/withWaitingOverlay.ts';
import type { Prop } from '../../core/wire/Prop.ts';
import { hub } from '../../hub.ts';
import { mergeProps, rewardOf } from './items.ts';
import { amountOf, cellOf, type RewardCell } from './rewards/rewards.ts';
import type { VipLevelRow } from './vipLevels.ts';

/** A level-up to announce. `from` is -1 for the reward of level 0. */
export interface LevelUp {
  from: number;
  to: number;
}

/** Everything that the level-up popup shows. */
export interface LevelUpView extends LevelUp {
  lines: PrivilegeLine[];
  /** The rewards of all levels above `from`, up to `to`, added up. */
  rewards: RewardCell[];
  /** Claims the rewards. The popup closes afterwards, even if the claim failed. */
  claim(): Promise<void>;
}

export interface PrivilegeLine {
  caption: string;
  text: string;
  mark?: 'flag_new' | 'flag_up';
}

/**
 * The listed privileges, each with the index of its text in `vipPowerInfo`. They are in the order of `PowerMark`; null
 * stands for a privilege that isn't listed.
 */
const PRIVILEGE_LINES: ([caption: string, text: number] | null)[] = [
  ['每日登录金币补足至', 1],
  ['每日登录穗贝补足至', 2],
  ['购买指定金币礼包', 3],
  ['商城购买金币', 5],
  null,
  ['商城购买穗贝礼包', 6],
  null,
];
const MARK_FLAGS: Record<number, PrivilegeLine['mark']> = { 1: 'flag_new', 2: 'flag_up' };

export function levelUpView({ from, to }: LevelUp): LevelUpView {
  const level = D.vipGrow[to];
  const levels = Array.from({ length: to - from }, (_, index) => from + 1 + index);
  const reward = mergeProps(levels.flatMap((passedLevel) => rewardOf(D.vipGrow[passedLevel]?.levelReward)));
  const isKnown = ({ prop_id }: Prop) => !!D.itemList[prop_id];
  return {
    from,
    to,
    lines: level ? linesOf(level) : [],
    rewards: reward.filter(isKnown).map((prop) => cellOf(prop, amountOf)),
    claim: async () => {
      if (reward.length) await withWaitingOverlay(hub.vipManager.usePri(0, 0, levels, false));
    },
  };
}

function linesOf({ vipPowerInfo, PowerMark }: VipLevelRow): PrivilegeLine[] {
  return PRIVILEGE_LINES.flatMap((line, index) => {
    const text = line && vipPowerInfo[line[1]];
    return text ? [{ caption: line[0], text, mark: MARK_FLAGS[PowerMark?.[index] ?? 0] }] : [];
  });
}
