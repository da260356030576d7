import { bloodData } from '../../table/blood/bloodData.ts';
import { bloodSteps } from '../../table/blood/bloodSteps.ts';
import { messages } from '../../table/blood/messages.ts';
import { xuezddMjSoundBase } from '../../table/blood/xuezddMjSoundBase.ts';
import { mahjong } from '../../table/mahjong.ts';

/** The blood battle: who has won leaves, the others play on. */
export default mahjong({
  messages,
  data: bloodData,
  steps: bloodSteps,
  voice: xuezddMjSoundBase,
  details: 'UiGamexzResult',
  replay: 'blood',
});
