import { globalData } from '../../core/state/GlobalData.ts';
import { BattleUtils } from '../model/BattleUtils.ts';
import { fanOf } from '../rules/FanConfig.ts';
import type { BattleScores } from './payments.ts';

/**
 * Lowest factor at which the name of a single winner's fan (winning pattern) fills the whole screen, for the player's
 * own win and for another player's.
 */
const MIN_LARGE_FACTOR = { own: 8, other: 32 };
/** How long the name fills the screen, in seconds. */
export const LARGE_SECONDS = 0.9;

/**
 * Returns the fan (winning pattern) whose name fills the whole screen before the coins are shown. There is none if
 * several players have won, or if the best fan has a low factor.
 */
export function screenFillingFan(wins: BattleScores['wins']) {
  const [winner, ...otherWinners] = new Set(wins.map(({ site }) => site));
  const fan = fanOf(BattleUtils.getHudataToEffert(wins));
  const isOnlyWinner = winner !== undefined && !otherWinners.length;
  if (!fan || !isOnlyWinner) return undefined;

  const minFactor = winner === globalData.mySite ? MIN_LARGE_FACTOR.own : MIN_LARGE_FACTOR.other;
  return fan.multiple >= minFactor ? fan : undefined;
}
