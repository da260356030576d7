import { withWaitingOverlay } from '../../core/tools/withWaitingOverlay.ts';
import { hub } from '../../hub.ts';
import { battleConnection } from '../net/BattleConnection.ts';
import { battleServer } from '../net/schema.ts';
import { BattleRoomConfig } from './BattleRoomConfig.ts';
import { itemConfig } from './itemConfig.ts';
import { RoleData } from './RoleData.ts';

const showDisconnected = () => hub.UiToast.showToast('网络已断开，重新连接中！');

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
      if (!battleConnection.send(battleServer.C2s_Event_condition, { name, req })) showDisconnected();
    },

    /** Opens an offer that the player has tapped, with a waiting message if the reply takes long. */
    async openOffer(name: string): Promise<void> {
      const { C2s_Event_condition, C2s_Rsp_Event_condition } = battleServer;
      const reply = battleConnection.request(C2s_Event_condition, { name, req: '' }, C2s_Rsp_Event_condition);
      const isConnected = await withWaitingOverlay(reply);
      if (!isConnected) showDisconnected();
    },
  },

  itemConfig,
};
