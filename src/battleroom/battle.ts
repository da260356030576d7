import { BattleRoomConfig } from './model/BattleRoomConfig.ts';
import { BattleUtils } from './model/BattleUtils.ts';
import { GameModel } from './model/GameModel.ts';
import './model/itemPictures.ts';
import { type BattleConnection, battleConnection } from './net/BattleConnection.ts';

declare module '../hub.ts' {
  interface Hub {
    /** The connection to the battle rooms' server. */
    SocketManager2: { inst: BattleConnection };
    BattleRoomConfig: typeof BattleRoomConfig;
    BattleUtils: typeof BattleUtils;
    GameModel: typeof GameModel;
  }
}

/**
 * Creates the objects through which the hub offers the battle rooms. The hall needs their rooms, amounts and items
 * before any player sits down.
 */
export const createBattle = () => ({
  SocketManager2: { inst: battleConnection },
  BattleRoomConfig,
  BattleUtils,
  GameModel,
});
