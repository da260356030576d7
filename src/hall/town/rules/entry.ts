import type { TargetTown } from '../../../core/wire/hall/town.ts';
import { TownAction, TownItemID } from './kinds.ts';
import { canBeAttacked } from './streets.ts';

export const NO_BUILDING_TEXT = 'TA的小镇还没有可以拆的房子';

/** What the player needs to enter other towns: visits left today, and items in the bag. */
interface Resources {
  visits: number;
  count(item: number): number;
}

/** Returns a message explaining why the player can't enter a town for this action, or an empty string if they can. */
export function entryRefusal(action: TownAction, town: TargetTown, { visits, count }: Resources): string {
  const { can_fish, tuxi_found, building_info } = town;
  if (action === TownAction.RAID && !tuxi_found && !count(TownItemID.TownItem_TuxiCard))
    return '没有突袭炸弹，您可以去打牌获取';
  if (action === TownAction.ATTACK && !count(TownItemID.TownItem_AttCard)) return '没有攻击导弹，您可以去打牌获取';
  if (action === TownAction.ATTACK && !building_info.some(canBeAttacked)) return NO_BUILDING_TEXT;
  if (action !== TownAction.VISIT) return '';
  if (visits <= 0) return '今日次数已用完，请明天再来！';
  if (can_fish === 0) return 'TA的金库还没存满，等会儿再试吧！';
  return can_fish === -1 ? '你今天已经对TA捞太多次了，明天再来吧！' : '';
}
