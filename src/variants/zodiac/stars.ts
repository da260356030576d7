import { defineSteps } from '../../table/client/steps.ts';
import { multipleAdviceSteps } from './adviceSteps.ts';
import { paymentStep } from './animals.ts';
import { starFaces } from './faces.ts';
import { animalKinds } from './kinds.ts';
import { stars } from './messages.ts';
import { starSteps } from './starSteps.ts';
import { zodiacSteps } from './steps.ts';
import { voiceFor } from './voice.ts';
import { zodiac } from './zodiac.ts';
import { starData } from './zodiacData.ts';

/**
 * The table with star signs, which light up stars that multiply a win. Unlike the related tables, it has no wins in
 * anger and no cards that decide their multiple.
 */
export default zodiac({
  data: starData,
  voice: voiceFor(animalKinds),
  replaces: { UiGameOper: 'uiGameSexzOper', uigame12xzTuiJian: 'uigamesexzTuiJian' },
  messages: stars,
  faces: starFaces,
  tiles: 99,
  steps: defineSteps(stars, {
    ...zodiacSteps,
    ...starSteps,
    ...multipleAdviceSteps,
    coinsPaid: paymentStep(({ players2 }) => !players2?.length),
  }),
});
