import { AppConfig } from '../../core/config/AppConfig.ts';
import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import { enter_game_scene } from './entry.ts';

/** Whether the player may send their assistant into this coin room. */
export function getAssistantDelegete(room: number): boolean {
  if (!room || !D.assistant || !hub.assistantManager.isOpen) return false;
  return !!D.assisSwich[AppConfig.ApkID]?.roomId?.includes(room);
}

/**
 * A room of the battle-room games. `need_min` and `need_max` limit the player's balance; `need_max` 0 means no limit.
 */
export interface BattleRoom {
  need_min: number;
  need_max: number;
  room_id: number;
  playerCount: number;
  game_id: number;
}

/** Returns the first battle room that suits the player's balance, or null. */
export function getFastRoomInfo_bgbjg(): BattleRoom | null {
  const balance = hub.userBagManager.getMySongJingCount();
  const isSuitable = ({ need_min, need_max }: BattleRoom) =>
    balance >= need_min && (need_max <= 0 || balance <= need_max);
  return hub.BattleRoomConfig.battleRoomInfo.find(isSuitable) ?? null;
}

export function enter_bgbjgGame({ room_id, playerCount, game_id }: BattleRoom): void {
  globalData.entergame = { isNormal: true, room_id, user_num: playerCount, game_id, rule: '' };
  enter_game_scene(game_id);
}

/** Starts the hand that teaches new players the game. No other players take part. */
export function enterLesson(): void {
  globalData.entergame = { isNormal: true, room_id: 0, user_num: 3, game_id: 0, rule: '' };
  enter_game_scene(0, true);
}
