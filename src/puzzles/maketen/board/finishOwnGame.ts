import { hub } from '../../../hub.ts';
import { C10TTL_MODE } from '../../../services/rooms/c10ttl.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { c10ttlConditionManager } from '../c10ttlConditionManager.ts';
import { c10_condition_type } from '../rules/conditions.ts';
import { countDraws } from '../rules/draw.ts';
import { isStuck } from '../rules/judge.ts';
import type { c10ttlGameDesk } from './c10ttlGameDesk.ts';
import { saveDeadEnds } from './deadEnds.ts';
import { forgetLevel } from './savedLevel.ts';

/** How long the last pair remains visible before the result covers it, in seconds. */
const RESULT_DELAY = 0.5;

/**
 * Shows how a game that the player played alone has ended. A passed tower floor or a score stays saved until the server
 * has received it, even if the page is closed. A time isn't kept, because the clock of a saved game goes on running.
 */
export function finishOwnGame(desk: c10ttlGameDesk, isWin: boolean): void {
  const game = desk.game!;
  // A game can also be lost because the time is up.
  const gotStuck = !isWin && isStuck(game);
  if (gotStuck) game.deadEnds = { count: game.deadEnds.count + 1, at: countDraws(game) };
  // The next game takes into account how often the player got stuck.
  saveDeadEnds(game.deadEnds);
  // If the player continues a lost game by shuffling its tiles, the next pair starts a new chain.
  desk.game_Data.combo.end();

  hub.GC10ttlService.refreshStrength();
  if (desk.game_Data.is_ClimbingTower) finishFloor(desk, isWin);
  else finishLevel(desk, isWin);
}

/** Calls `showResult` once the player has seen the last pair leave the board. */
function afterLastPair(desk: c10ttlGameDesk, showResult: () => void): void {
  desk.scheduleOnce(() => {
    // The player may have tapped the back button in the meantime, which asks whether to leave.
    desk.closeQuestion();
    showResult();
  }, RESULT_DELAY);
}

function finishFloor(desk: c10ttlGameDesk, isWin: boolean): void {
  if (isWin) tickOffFinalGoals();
  const isPassed = isWin && c10ttlConditionManager.condition_succeed();
  if (!isPassed) forgetLevel();
  afterLastPair(desk, () => showForm('c10ttlCTowerDiss', isPassed));
}

/**
 * Ticks off the goals of winning and of being in time. The game ends when the time is up, so a player who wins was in
 * time. The other goals were checked during the game.
 */
function tickOffFinalGoals(): void {
  c10ttlConditionManager.condition_check(c10_condition_type.G_WIN, 1);
  c10ttlConditionManager.condition_check(c10_condition_type.TIME, 0, true);
}

function finishLevel(desk: c10ttlGameDesk, isWin: boolean): void {
  const isScoreUnsent = desk.game_Data.game_mode === C10TTL_MODE.RANK_SCORE;
  if (!isScoreUnsent) forgetLevel();
  afterLastPair(desk, () => showForm('c10ttlDiss', isWin));
}
