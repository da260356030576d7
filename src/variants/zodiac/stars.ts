import { defineSteps } from '../../table/client/steps.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import { multipleAdviceSteps } from './adviceSteps.ts';
import { paymentStep } from './animals.ts';
import { starFaces } from './faces.ts';
import { animalKinds } from './kinds.ts';
import { stars } from './messages.ts';
import { starMoveReaders } from './recorded.ts';
import { starArrivalHandlers, starSteps } from './starSteps.ts';
import { zodiacSteps } from './steps.ts';
import { voiceFor } from './voice.ts';
import { zodiac } from './zodiac.ts';
import { starData } from './zodiacData.ts';

/**
 * The voice of this table. If several players win on one discard, it announces each win only once, when the tile moves
 * to the winner, and not again when all winners are shown together.
 */
class StarVoice extends voiceFor(animalKinds) {
  override playHutypeSound(site: Seat, text: string): void {
    if (text) super.playHutypeSound(site, text);
  }
}

/**
 * The table whose tiles show star signs. Melds and wins with these tiles light up stars, which multiply the player's
 * wins. Unlike at the related tables, there are no cards that multiply a single win.
 */
export default zodiac({
  data: starData,
  voice: StarVoice,
  replaces: { UiGameOper: 'uiGameSexzOper', uigame12xzTuiJian: 'uigamesexzTuiJian' },
  messages: stars,
  faces: starFaces,
  tiles: 99,
  arrivals: starArrivalHandlers,
  moveReaders: starMoveReaders,
  steps: defineSteps(stars, {
    ...zodiacSteps,
    ...starSteps,
    ...multipleAdviceSteps,
    coinsPaid: paymentStep(({ players2 }) => !players2?.length),
  }),
});
