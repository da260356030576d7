import type { Steps } from '../../table/client/steps.ts';
import { crazyWindows } from './crazy.ts';
import { kwxData } from './kwxData.ts';
import { shiyan as messages } from './messages.ts';
import { kwxSteps } from './steps.ts';
import { kawuxing } from './table.ts';

const MAX_TABLE_ID = 1000;
/** This is the oldest of these tables and has fewer messages than the others, so it only gets the steps for those. */
const knownSteps = Object.entries(kwxSteps).filter(
  ([id]) => Number(id) > MAX_TABLE_ID || messages.layoutOf(Number(id)),
);

export default kawuxing({
  messages,
  data: kwxData,
  steps: Object.fromEntries(knownSteps) as Steps,
  replaces: crazyWindows,
  details: 'uigameshiykwxresult',
});
