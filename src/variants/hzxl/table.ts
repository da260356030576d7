import { xuezddMjSoundBase } from '../../table/blood/xuezddMjSoundBase.ts';
import { mahjong } from '../../table/mahjong.ts';
import { hzxlData } from './hzxlData.ts';
import { messages } from './messages.ts';
import { hzxlSteps } from './steps.ts';

/** The blood battle that flows on: winners stay, and win again. */
export default mahjong({
  messages,
  data: hzxlData,
  steps: hzxlSteps,
  voice: xuezddMjSoundBase,
  replaces: { uigamegoldscore: 'uigamehzxlHuType' },
  beside: ['uigamehzxlBtns'],
  replay: 'blood',
});
