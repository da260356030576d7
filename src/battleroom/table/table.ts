import { xuezddMjSoundBase } from '../../table/blood/xuezddMjSoundBase.ts';
import { mahjongArrivals, mahjongSteps } from '../../table/client/mahjongSteps.ts';
import { flowSteps } from '../../table/flow/flowSteps.ts';
import { messages } from '../../table/flow/messages.ts';
import { mahjong } from '../../table/mahjong.ts';
import { BattleClient } from './BattleClient.ts';
import { battleData } from './battleData.ts';
import { battleSteps } from './battleSteps.ts';

/** The flowing battle with twelve wild dragons, on a line of its own. */
export default mahjong({
  messages,
  data: battleData,
  voice: xuezddMjSoundBase,
  replaces: {
    UiGameMain: 'uiGamebgbjgMain',
    UiGameUser: 'uiGameBgbjgUser',
    UiGameOper: 'uiGamebgbjgOper',
    uiGameting: 'uiGametingbgbjg',
    uigamegoldscore: 'uigamebgbjggoldscore',
    UiGamexuezhuansz: 'UiGamebgbjghuansz',
    UiGamexuezdingq: 'UiGamebgbjgdingq',
    uiGamexuezuserflg: 'uiGamebgbjguserflg',
    uigamehzxlLiuShui: 'uigamebgbjgLiuShui',
  },
  beside: ['uigamebgbjgBtns'],
  // The player's working items are listed below the panel at the left.
  places: { 3: { free: [170, -120] } },
  details: 'uigamebgbjgLiuShui',
  makeClient: () => new BattleClient({ ...mahjongSteps, ...flowSteps, ...battleSteps }, mahjongArrivals),
});
