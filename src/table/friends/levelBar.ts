import { D, rowsOf } from '../../core/config/D.ts';
import type { FriendRoomResult } from '../../core/wire/hall/friendsRooms.ts';
import { tween } from '../../engine/tween.ts';
import type { Label } from '../../engine/widgets/Label.ts';
import type { ProgressBar } from '../../engine/widgets/ProgressBar.ts';
import { hub } from '../../hub.ts';

interface LevelBarParts {
  bar: ProgressBar;
  lb_gain: Label;
  lb_level: Label;
  lb_next: Label;
}

const minExpOf = (level: number): number => Number((D.accountLevel[level] as { exp?: number } | undefined)?.exp ?? 0);

/** The level for this experience, with the progress to the next one: 3.5 is halfway through the third. */
export function preciseLevelAt(exp: number): number {
  const highestLevel = rowsOf(D.accountLevel).length;
  let level = 1;
  while (level < highestLevel && exp >= minExpOf(level + 1)) level++;
  return level < highestLevel
    ? level + (exp - minExpOf(level)) / (minExpOf(level + 1) - minExpOf(level))
    : highestLevel;
}

/** Shows how much experience the room has brought the player. */
export function showLevel(parts: LevelBarParts, hands: number, gain: FriendRoomResult['exp'][number]): void {
  const { account_exp: gainedExp, final_account_exp: totalExp, account_exp_week_limit: isCapped } = gain;
  const isUsedUp = !gainedExp && hands > 1;
  const limit = isCapped ? '本周获取经验已达上限' : isUsedUp ? '今日好友房获得经验值已达上限' : '';
  parts.lb_gain.text = limit || `等级经验+${gainedExp}`;
  const animated = { level: preciseLevelAt(totalExp - gainedExp) };
  showProgress(parts, animated.level);
  if (!gainedExp) return;
  const targetLevel = preciseLevelAt(totalExp);
  tween(animated)
    .to(
      Math.max(1, targetLevel - animated.level),
      { level: targetLevel },
      { step: () => parts.bar.isValid && showProgress(parts, animated.level) },
    )
    .call(() => hub.userManager.showNextFun())
    .start();
}

function showProgress({ bar, lb_level, lb_next }: LevelBarParts, preciseLevel: number): void {
  const highestLevel = rowsOf(D.accountLevel).length;
  const level = Math.floor(preciseLevel);
  lb_level.text = `${level}级`;
  lb_next.text = `${Math.min(highestLevel, level + 1)}级`;
  bar.progress = level < highestLevel ? preciseLevel - level : 1;
}
