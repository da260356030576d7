import { globalData } from '../../core/state/GlobalData.ts';
import { ruleValue } from '../../table/client/roomOf.ts';
import { mahjongTable } from '../../table/mahjong.ts';
import { duelData } from './duelData.ts';
import { messages } from './messages.ts';
import { places } from './places.ts';
import { duelArrivals, duelSteps } from './steps.ts';

/** Indexes in the list of a friend room's rules, which can leave out the flowers and the treasure tile. */
const [NO_FLOWERS_RULE, NO_TREASURE_RULE] = [0, 1];
const [ALL_TILES, FLOWERS, TREASURE_TILES] = [72, 8, 1];

/** Counts the tiles that are dealt or drawn. The treasure tile is turned up before the first discard. */
function countWallTiles(): number {
  const drawnTiles = ALL_TILES - TREASURE_TILES;
  if (!globalData.isAmongFriends()) return drawnTiles;
  return drawnTiles - FLOWERS * ruleValue(NO_FLOWERS_RULE) + TREASURE_TILES * ruleValue(NO_TREASURE_RULE);
}

/**
 * Two-player mahjong. A player who declares a ready hand sees the opponent's tiles, and may pass on a win to double the
 * next one.
 */
export default mahjongTable({
  messages,
  data: duelData,
  steps: duelSteps,
  arrivals: duelArrivals,
  replaces: {
    UiGameOper: 'UiGameErrenmjOper',
  },
  sideWindows: ['uiGameErrenmjBtns'],
  details: 'UiGameErrenmjResult',
  tiles: countWallTiles,
  places,
});
