import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import { severalAdvised } from './adviceSteps.ts';
import { confirming, skies } from './animals.ts';
import { starFaces } from './faces.ts';
import { stars } from './messages.ts';
import { starSteps } from './starSteps.ts';
import { zodiacSteps } from './steps.ts';

/** The same sky without anger and cards. */
export default skies({
  messages: stars,
  faces: starFaces,
  steps: {
    ...zodiacSteps,
    ...starSteps,
    ...severalAdvised,
    [Opt_Enum_MJ.Gold_Score]: confirming(({ players2 }) => !players2),
  },
});
