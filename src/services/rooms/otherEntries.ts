import { AppConfig } from '../../core/config/AppConfig.ts';
import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { successOrNull } from '../../core/tools/replies.ts';
import { log } from '../../engine/log.ts';
import { storage } from '../../engine/storage.ts';
import { hub } from '../../hub.ts';
import { checkAndEnterGameByRoomId, enter_game_scene, enterRoom } from './entry.ts';
import { gethallFastGame } from './roomChoice.ts';
import { balanceIn, roomRow } from './roomRows.ts';

/** A game of two against two, in which players can't meet a streamer. */
const PAIRS_GAME = 1002;

// ---- coin rooms

/** Handles the hall's quick start. */
export function on_fastGame(): void {
  void checkAndEnterGameByRoomId(gethallFastGame());
}

/** Enters the room of a live streamer, or another one that suits the player better. */
export function snipeAnchor(room: number, streamer: number): void {
  if (globalData.deskID > 0) return void log.error('already at a desk', globalData.deskID);

  const row = roomRow(room);
  if (!row) return void on_fastGame();
  if (row.gameid === PAIRS_GAME) return void hub.UiToast.showToast('该场次暂不支持狙击');

  const balance = balanceIn(room);
  const hasTooLittle = balance < row.mincoins;
  const hasTooMuch = row.maxcoins > 0 && balance > row.maxcoins;
  if (hasTooLittle) void checkAndEnterGameByRoomId(room);
  else if (hasTooMuch) on_fastGame();
  else enterRoom(row, { anchorId: streamer });
}

/** Whether the player may send their assistant into this coin room. */
export function getAssistantDelegete(room: number): boolean {
  if (!room || !D.assistant || !hub.assistantManager.isOpen) return false;
  return !!D.assisSwich[AppConfig.ApkID]?.roomId?.includes(room);
}

// ---- battle rooms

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
  globalData.chooseRoom({ isNormal: true, room_id, user_num: playerCount, game_id, rule: '' });
  enter_game_scene(game_id);
}

// ---- the lesson for new players

/**
 * Whether a new player still has to see the tutorial for their first hand. Returns false if `gameId` is 0 or the
 * request fails.
 */
export async function checkGameCount(gameId: number): Promise<boolean> {
  const key = `enter_cjwfkwx4131_NewHandGuide${globalData.myUid}`;
  if (!gameId || storage.get(key)) return false;

  const reply = successOrNull(await hub.userService.getLXNewHand());
  if (!reply) return false;

  const hasSeenTutorial = reply.is_received !== 0;
  if (hasSeenTutorial) storage.set(key, 'true');
  return !hasSeenTutorial;
}

/** Starts the hand that teaches new players the game. No other players take part. */
export function enterLesson(): void {
  globalData.chooseRoom({ isNormal: true, room_id: 0, user_num: 3, game_id: 0, rule: '' });
  enter_game_scene(0, true);
}
