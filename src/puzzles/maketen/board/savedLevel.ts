import { hub } from '../../../hub.ts';
import { C10TTL_NETWORK } from '../../../services/rooms/c10ttl.ts';
import { SavedGame } from '../../shared/SavedGame.ts';
import { c10ttlConditionManager } from '../c10ttlConditionManager.ts';
import { levelOf, MAKE_TEN_GAME, timeLimitOf } from '../levels.ts';
import { c10_condition_type } from '../rules/conditions.ts';
import { type Game, openTops, tilesOf } from '../rules/Game.ts';
import { isWon } from '../rules/judge.ts';
import type { c10ttlGameDesk } from './c10ttlGameDesk.ts';
import { type Clock, secondsOn } from './TopLayer.ts';

interface Level {
  mode: number;
  /** The tower floor's number on the server; 0 in other games. */
  floor: number;
  game: Game;
  clock: Clock;
  score: number;
  /**
   * The longest chain of pairs in this game, as in `Combo.longest`. The chain in progress isn't saved, because it would
   * end within seconds anyway.
   */
  best: number;
}

const savedLevel = new SavedGame<Level>(MAKE_TEN_GAME, canBeContinued);

/**
 * A saved game can be continued until its time limit has passed. A won game can also be continued later, because its
 * result may not have been sent yet.
 */
function canBeContinued({ mode, floor, game, clock }: Level): boolean {
  const timeLimit = timeLimitOf(floor);
  const isInTime = timeLimit === 0 || secondsOn(clock) < timeLimit;
  return !!levelOf(mode) && tilesOf(game).length > 0 && (isInTime || isWon(game));
}

export function saveLevel({ game_Data, topLayer }: c10ttlGameDesk, game: Game): void {
  const { game_mode: mode, real_ClimbingTower_level: floor, combo } = game_Data;
  savedLevel.save({ mode, floor, game, clock: topLayer.clock, score: topLayer.all_Score, best: combo.longest });
}

export const forgetLevel = (): void => savedLevel.forget();

/** Offers to continue a saved level. Returns false if there is none. */
export function offerSavedLevel(desk: c10ttlGameDesk): boolean {
  return savedLevel.offer((level) => resumeLevel(desk, level));
}

function resumeLevel(desk: c10ttlGameDesk, { mode, floor, game, clock, score, best: longestChain }: Level): void {
  const { game_Data, topLayer } = desk;
  game_Data.net_mode = C10TTL_NETWORK.SINGLE;
  game_Data.game_mode = mode;
  if (floor) game_Data.enterTower(floor);

  game_Data.combo.longest = longestChain;
  // Lists the goals of a tower floor, so that those already reached can be ticked off.
  desk.showNotes();
  c10ttlConditionManager.condition_check(c10_condition_type.LIAN_JI, longestChain);

  topLayer.init();
  topLayer.restore(clock, score);

  const hasBegun = openTops(game).length > 0;
  if (hasBegun) {
    desk.resumeGame(game);
  } else {
    // The page was closed while the player was choosing a row to begin with, so open the first one.
    desk.showGame(game, 'choosing');
    void desk.oping_fanpai(0);
  }

  hub.uiManager.HideFrm('c10ttlStart');
}
