import { hub } from '../../../hub.ts';
import { C10TTL_MODE } from '../../../services/rooms/c10ttl.ts';
import { c10ttlConditionManager } from '../c10ttlConditionManager.ts';
import { c10_condition_type } from '../rules/conditions.ts';
import { drawsOf } from '../rules/draw.ts';
import { isDead } from '../rules/judge.ts';
import type { c10ttlGameDesk } from './c10ttlGameDesk.ts';
import { saveDeadEnds } from './deadEnds.ts';
import { forgetLevel } from './savedLevel.ts';

/**
 * Shows how the player's own level or floor ended. A passed floor or a score stays saved until the hall has received
 * it, even if the page is closed. A time can't be saved like this, because the clock would run on.
 */
export function showEnd(desk: c10ttlGameDesk, isWin: boolean): void {
  const game = desk.game!;
  if (!isWin && isDead(game)) game.deadEnds = { count: game.deadEnds.count + 1, at: drawsOf(game) };
  saveDeadEnds(game.deadEnds);
  hub.GC10ttlService.refreshStrength();
  if (desk.game_Data.is_ClimbingTower) {
    const isPassed = isWin && areConditionsMet();
    if (!isPassed) forgetLevel();
    hub.uiManager.getUiFrm('c10ttlCTowerDiss', (form) => form.show(isPassed));
  } else {
    if (desk.game_Data.game_mode !== C10TTL_MODE.RANK_SCORE) forgetLevel();
    hub.uiManager.getUiFrm('c10ttlDiss', (form) => form.show(isWin));
  }
}

/**
 * A player who clears a floor was always in time, because the game ends when the time is up. The other goals were
 * checked during the game.
 */
function areConditionsMet(): boolean {
  c10ttlConditionManager.condition_check(c10_condition_type.G_WIN, 1);
  c10ttlConditionManager.condition_check(c10_condition_type.TIME, 0, true);
  return c10ttlConditionManager.condition_succeed();
}
