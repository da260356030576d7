import { hub } from '../../hub.ts';
import { battleLine } from '../net/BattleLine.ts';
import { BattleRoomConfig } from './BattleRoomConfig.ts';
import { itemConfig } from './itemConfig.ts';
import { RoleData } from './RoleData.ts';

/** What the battle rooms know of the player and their rooms, at the table and away from it. */
export const GameModel = {
  role: new RoleData(),

  battleRoomData: {
    /** The room that is played in, or was last. */
    battleRoomIndex: 1,
    battleRoomInfos: BattleRoomConfig.battleRoomInfo,
  },

  battleData: {
    /** Until when the player can come back who has run out of coins, in the server's seconds; 0 when he has some. */
    ruinEnds: 0,

    /** Asks for an offer by its name; the answer opens its window. */
    sendEventCondition(name: string, req = ''): void {
      if (!battleLine.send('C2s_Event_condition', { name, req })) hub.UiToast.showToast('网络已断开，重新连接中！');
    },
  },

  itemConfig,
};
