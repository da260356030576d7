import { globalData } from '../../core/state/GlobalData.ts';
import { BattleUtils } from '../model/BattleUtils.ts';
import { fanOf } from '../rules/FanConfig.ts';
import type { BattleScores } from './payments.ts';

/**
 * Lowest factor at which the name of a fan (winning pattern) fills the whole screen, for the player's own win and for
 * another player's.
 */
const MIN_LARGE_FACTOR = { own: 8, other: 32 };
/** How long the name fills the screen, in seconds. */
export const LARGE_SECONDS = 0.9;

function hasLargeFan(win: BattleScores['wins'][number]): boolean {
  const fan = fanOf(BattleUtils.getHudataToEffert([win]));
  const minFactor = win.site === globalData.mySite ? MIN_LARGE_FACTOR.own : MIN_LARGE_FACTOR.other;
  return !!fan && fan.multiple >= minFactor;
}

/**
 * Returns the fan (winning pattern) whose name fills the whole screen before the coins are shown: the best one whose
 * factor is high enough. There is none if several players have won on the same discard, which is announced instead.
 */
export function screenFillingFan({ wins, players2: settlements = [] }: Pick<BattleScores, 'wins' | 'players2'>) {
  // In the crazy hours, players win on different tiles, and each win has its own settlement.
  const haveSharedDiscard = settlements.length < 2 && new Set(wins.map(({ site }) => site)).size > 1;
  return haveSharedDiscard ? undefined : fanOf(BattleUtils.getHudataToEffert(wins.filter(hasLargeFan)));
}
