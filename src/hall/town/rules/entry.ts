import type { TargetTown } from '../../../core/wire/hall/town.ts';
import { TownAction, TownItemID, VaultAccess } from './kinds.ts';
import { canBeAttacked } from './streets.ts';

export const NO_BUILDING_TEXT = 'TA的小镇还没有可以拆的房子';

/** What the player has available for actions in other towns. */
interface Resources {
  /** Number of other towns from whose vault the player can still take coins today. */
  visits: number;
  /** Returns how many of an item the player has. */
  count(item: number): number;
}

/** Returns a message explaining why the player can't enter a town for this action, or an empty string if they can. */
export function entryRefusal(action: TownAction, town: TargetTown, { visits, count }: Resources): string {
  if (action === TownAction.RAID) {
    // The player can continue an unfinished raid without another bomb.
    const isRaidUnfinished = !!town.tuxi_found?.length;
    if (!isRaidUnfinished && !count(TownItemID.TownItem_TuxiCard)) return '没有突袭炸弹，您可以去打牌获取';
  }

  if (action === TownAction.ATTACK) {
    if (!count(TownItemID.TownItem_AttCard)) return '没有攻击导弹，您可以去打牌获取';
    if (!town.building_info.some(canBeAttacked)) return NO_BUILDING_TEXT;
  }

  if (action === TownAction.VISIT) {
    if (visits <= 0) return '今日次数已用完，请明天再来！';
    if (town.can_fish === VaultAccess.NOT_FULL) return 'TA的金库还没存满，等会儿再试吧！';
    if (town.can_fish === VaultAccess.TOO_OFTEN) return '你今天已经对TA捞太多次了，明天再来吧！';
  }

  return '';
}
