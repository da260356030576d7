import { xuezddMjSoundBase } from '../../table/blood/xuezddMjSoundBase.ts';
import { flowData } from '../../table/flow/flowData.ts';
import { flowSteps } from '../../table/flow/flowSteps.ts';
import { messages } from '../../table/flow/messages.ts';
import { mahjong } from '../../table/mahjong.ts';

/** The blood battle that flows on: winners stay, and win again. */
export default mahjong({
  messages,
  data: flowData,
  steps: flowSteps,
  voice: xuezddMjSoundBase,
  replaces: { uigamegoldscore: 'uigamehzxlHuType' },
  beside: ['uigamehzxlBtns'],
  replay: 'blood',
});
