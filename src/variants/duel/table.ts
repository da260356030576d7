import { mahjongTable } from '../../table/mahjong.ts';
import { duelData } from './duelData.ts';
import { messages } from './messages.ts';
import { places } from './places.ts';
import { moveReaders } from './recorded.ts';
import { duelArrivals, duelSteps } from './steps.ts';
import { countWallTiles } from './wall.ts';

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
  moveReaders,
  tiles: countWallTiles,
  places,
});
