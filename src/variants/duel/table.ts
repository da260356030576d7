import { mahjong } from '../../table/mahjong.ts';
import { duelData } from './duelData.ts';
import { messages } from './messages.ts';
import { places } from './places.ts';
import { duelArrivals, duelSteps } from './steps.ts';

/** Mahjong for two: whoever declares his hand sees the other one, and may let a win go for twice as much. */
export default mahjong({
  messages,
  data: duelData,
  steps: duelSteps,
  arrivals: duelArrivals,
  replaces: {
    UiGameOper: 'UiGameErrenmjOper',
    // These look as everywhere.
    UiGameErrenmjScore: 'uigamescore',
    UiGameErrenmjTip: 'uiGametips',
  },
  beside: ['uiGameErrenmjBtns'],
  details: 'UiGameErrenmjResult',
  // Of 72 one is turned up as the treasure.
  tiles: 71,
  places,
});
