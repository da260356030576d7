import { BattleRoomConfig } from './model/BattleRoomConfig.ts';
import { BattleUtils } from './model/BattleUtils.ts';
import { GameModel } from './model/GameModel.ts';
import './model/itemPictures.ts';
import { type BattleLine, battleLine } from './net/BattleLine.ts';

declare module '../hub.ts' {
  interface Hub {
    /** The connection of the battle rooms. */
    SocketManager2: { inst: BattleLine };
    BattleRoomConfig: typeof BattleRoomConfig;
    BattleUtils: typeof BattleUtils;
    GameModel: typeof GameModel;
  }
}

/**
 * The single instances of the battle rooms. The hall needs their rooms, amounts and items before any player sits down.
 */
export const createBattle = () => ({
  SocketManager2: { inst: battleLine },
  BattleRoomConfig,
  BattleUtils,
  GameModel,
});
