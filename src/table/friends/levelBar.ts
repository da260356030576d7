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

const minExpOf = (level: number): number => Number(D.accountLevel[level]?.exp ?? 0);

/** Returns the account level for this experience as a decimal number: 3.5 is halfway from level 3 to level 4. */
export function preciseLevelAt(exp: number): number {
  const highestLevel = rowsOf(D.accountLevel).length;
  let level = 1;
  while (level < highestLevel && exp >= minExpOf(level + 1)) level++;
  if (level >= highestLevel) return highestLevel;

  const expOnLevel = exp - minExpOf(level);
  const expForNextLevel = minExpOf(level + 1) - minExpOf(level);
  return level + expOnLevel / expForNextLevel;
}

/** Shows how much experience the player has gained in the friend room, and fills the level bar accordingly. */
export function showLevel(parts: LevelBarParts, hands: number, gain: FriendRoomResult['exp'][number]): void {
  const { account_exp: gainedExp, final_account_exp: totalExp } = gain;
  parts.lb_gain.text = gainText(hands, gain);

  const startLevel = preciseLevelAt(totalExp - gainedExp);
  showProgress(parts, startLevel);
  if (gainedExp) fillBar(parts, startLevel, preciseLevelAt(totalExp));
}

/** Fills the bar from one level to another, which takes a second for each level. The next popup opens afterwards. */
function fillBar(parts: LevelBarParts, startLevel: number, endLevel: number): void {
  const seconds = Math.max(1, endLevel - startLevel);
  const shown = { level: startLevel };
  const showStep = () => {
    if (parts.bar.isValid) showProgress(parts, shown.level);
  };

  tween(shown)
    .to(seconds, { level: endLevel }, { step: showStep })
    .call(() => hub.userManager.showNextFun())
    .start();
}

/** Describes the experience gained in a friend room, or the limit that the player has reached. */
function gainText(hands: number, gain: FriendRoomResult['exp'][number]): string {
  const { account_exp: gainedExp, account_exp_week_limit: hasReachedWeeklyLimit } = gain;
  if (hasReachedWeeklyLimit) return '本周获取经验已达上限';
  const hasReachedDailyLimit = !gainedExp && hands > 1;
  return hasReachedDailyLimit ? '今日好友房获得经验值已达上限' : `等级经验+${gainedExp}`;
}

function showProgress({ bar, lb_level, lb_next }: LevelBarParts, preciseLevel: number): void {
  const highestLevel = rowsOf(D.accountLevel).length;
  const level = Math.floor(preciseLevel);
  lb_level.text = `${level}级`;
  lb_next.text = `${Math.min(highestLevel, level + 1)}级`;
  bar.progress = level < highestLevel ? preciseLevel - level : 1;
}
