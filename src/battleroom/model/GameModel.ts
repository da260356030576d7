import { hub } from '../../hub.ts';
import { battleConnection } from '../net/BattleConnection.ts';
import { battleServer } from '../net/schema.ts';
import { BattleRoomConfig } from './BattleRoomConfig.ts';
import { itemConfig } from './itemConfig.ts';
import { RoleData } from './RoleData.ts';

/** The battle rooms' data about the player and the rooms, both at the table and elsewhere. */
export const GameModel = {
  role: new RoleData(),

  battleRoomData: {
    /** The room in which the player is playing, or played last. */
    battleRoomIndex: 1,
    battleRoomInfos: BattleRoomConfig.battleRoomInfo,
  },

  battleData: {
    /**
     * Until when a player who has lost all coins can buy new ones and play on, in seconds of the server's clock;
     * otherwise 0.
     */
    ruinEnds: 0,

    /** Requests an offer by its name. The reply opens its window. */
    sendEventCondition(name: string, req = ''): void {
      if (!battleConnection.send(battleServer.C2s_Event_condition, { name, req }))
        hub.UiToast.showToast('网络已断开，重新连接中！');
    },
  },

  itemConfig,
};
