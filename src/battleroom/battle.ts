import { BattleRoomConfig } from './model/BattleRoomConfig.ts';
import { BattleUtils } from './model/BattleUtils.ts';
import { GameModel } from './model/GameModel.ts';
import './model/itemPictures.ts';
import { type BattleLine, battleLine } from './net/BattleLine.ts';

declare module '../hub.ts' {
  interface Hub {
    /** The battle rooms' line. */
    SocketManager2: { inst: BattleLine };
    BattleRoomConfig: typeof BattleRoomConfig;
    BattleUtils: typeof BattleUtils;
    GameModel: typeof GameModel;
  }
}

/** The single instances of the battle rooms: the hall needs rooms, amounts and items before anybody sits down. */
export const createBattle = () => ({
  SocketManager2: { inst: battleLine },
  BattleRoomConfig,
  BattleUtils,
  GameModel,
});
