import { xuezddMjSoundBase } from '../../table/blood/xuezddMjSoundBase.ts';
import { mahjongArrivalHandlers, mahjongSteps } from '../../table/client/mahjongSteps.ts';
import { flowSteps } from '../../table/flow/flowSteps.ts';
import { messages } from '../../table/flow/messages.ts';
import { mahjongTable } from '../../table/mahjong.ts';
import { BattleClient } from './BattleClient.ts';
import { battleData } from './battleData.ts';
import { battleSteps } from './battleSteps.ts';

/**
 * The table of the battle rooms: a blood battle in which winners play on, with twelve red dragons that are wild. It has
 * a server connection of its own.
 */
export default mahjongTable({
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
  sideWindows: ['uigamebgbjgBtns'],
  places: {
    // Below the hand of the player opposite. Next to their panel is the hand of the player on the left.
    2: { freeAreaAt: [176, -95] },
    // Leaves space below the panel on the left, where the player's active items are listed. On phones, the panel and
    // the list are larger, so the panel is higher.
    3: { freeAreaAt: [170, -120], phoneY: 132 },
  },
  details: 'uigamebgbjgLiuShui',
  makeClient: () => new BattleClient({ ...mahjongSteps, ...flowSteps, ...battleSteps }, mahjongArrivalHandlers),
});
