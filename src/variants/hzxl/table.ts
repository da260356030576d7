import { xuezddMjSoundBase } from '../../table/blood/xuezddMjSoundBase.ts';
import { flowData } from '../../table/flow/flowData.ts';
import { flowArrivalHandlers, flowSteps } from '../../table/flow/flowSteps.ts';
import { messages } from '../../table/flow/messages.ts';
import { mahjongTable } from '../../table/mahjong.ts';

/** The blood battle in which winners play on and can win again. */
export default mahjongTable({
  messages,
  data: flowData,
  steps: flowSteps,
  arrivals: flowArrivalHandlers,
  voice: xuezddMjSoundBase,
  replaces: { uigamegoldscore: 'uigamehzxlHuType' },
  sideWindows: ['uigamehzxlBtns'],
  details: 'uigamehzxlLiuShui',
  detailsName: '流水',
  replay: 'blood',
  tiles: 108,
});
