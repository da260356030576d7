import type { Steps } from '../../table/client/steps.ts';
import { crazySteps, crazyWindows } from './crazy.ts';
import { kwxData } from './kwxData.ts';
import { shiyan as messages } from './messages.ts';
import { kawuxing } from './table.ts';

/** Messages from this id on belong to the hall. */
const FIRST_HALL_ID = 1000;
/** This game has fewer messages than the other 卡五星 games, so it only gets the steps for those that it has. */
const knownSteps = Object.entries(crazySteps).filter(
  ([id]) => Number(id) >= FIRST_HALL_ID || messages.layoutOf(Number(id)),
);

/** In this game, tiles on the table are only highlighted when the player touches an equal one. */
class shiyanData extends kwxData {
  override readonly highlightsDraws = false;
}

export default kawuxing({
  messages,
  data: shiyanData,
  steps: Object.fromEntries(knownSteps) as Steps,
  replaces: crazyWindows,
  details: 'uigameshiykwxresult',
});
