import { D, rowsOf } from '../../core/config/D.ts';
import { GAME_ID } from '../../core/constants/GAME_ID.ts';
import { MAKE_TEN } from '../../core/constants/GameScence.ts';
import { ItemType } from '../../core/constants/items.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { RoomToEnter } from '../../core/state/tableRecords.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { hideWindows } from '../../ui/forms/hideWindows.ts';
import { C10TTL_EVENT, C10TTL_MODE, C10TTL_NETWORK } from './c10ttl.ts';
import { findRoom, isTableShown, prepareTable } from './entry.ts';
import { roomToEnter } from './roomRows.ts';

declare module '../../core/events/Events.ts' {
  interface Events {
    [C10TTL_EVENT.game_start]: [room: RoomToEnter, kind: 3];
  }
}

/**
 * Starts a make-ten game, on the device or against other players, if the player has enough stamina. `beforeOnlineGame`
 * runs only if it is against other players.
 */
export function checkAndEnterGameC10ttlByRoomId(mode: number, beforeOnlineGame?: () => void): void {
  if (!globalData.c10_GameDesk) {
    enterFromOutside(mode);
    return;
  }

  const service = hub.GC10ttlService;
  service.refreshStrength();

  const level = service.getLevelConfig(GAME_ID.c10ttl, mode);
  if (!level) return void hub.UiToast.showToast('关卡配置表异常');

  const runsOnDevice = level.netMode === C10TTL_NETWORK.SINGLE;
  if (!runsOnDevice) {
    startOnline(mode, level, beforeOnlineGame);
    return;
  }

  const canStart = hasStaminaOrOfferSome(mode, level.costNum);
  if (canStart) service.checkEnter(mode, () => startLocal(mode));
}

/** Starts a game against other players. It runs in a room that has the same id as the mode. */
function startOnline(mode: number, level: { netMode: number; costNum: number }, beforeOnlineGame?: () => void): void {
  const row = findRoom(mode);
  if (!row) return;

  const staminaCost = row.mincoins ?? level.costNum;
  if (!hasStaminaOrOfferSome(mode, staminaCost)) return;
  if (level.netMode !== C10TTL_NETWORK.NETWORK) {
    log.error('请配置关卡 netMode !');
    return;
  }

  globalData.chooseRoom(roomToEnter(row));
  beforeOnlineGame?.();
  prepareBoard(mode);
  enter_c10game_scene(row.gameid);
}

/**
 * Whether the player has enough stamina for the make-ten game. If not, offers them some. An endless game can always be
 * started.
 */
function hasStaminaOrOfferSome(mode: number, cost: number): boolean {
  const canStart = canEnter_c10ttl(cost, true) || mode === C10TTL_MODE.ENDLESS;
  if (!canStart) void hub.activityManager.checkC10EnterActList(true);
  return canStart;
}

/**
 * Starts a make-ten game while its scene isn't open, for example for a task in the hall. The scene loads the board,
 * which then starts the game.
 */
function enterFromOutside(room_id: number): void {
  void hub.scenceManager.enter_thirdGame(MAKE_TEN, () => {
    globalData.chooseRoom({ isNormal: true, room_id });
  });
}

function startLocal(mode: number): void {
  const board = globalData.c10_GameDesk;
  board.init();
  board.game_Data.game_mode = mode;
  board.game_start();
  hideWindows('c10ttlStart', 'c10ttlTaskCenter', 'c10ttlAchieve');
}

function prepareBoard(mode: number): void {
  const board = globalData.c10_GameDesk;
  board.game_Data.fight_mode = mode;
  board.game_Data.game_mode = mode;
  globalData.game_tools.netMode = C10TTL_NETWORK.NETWORK;
  board.topLayer.init();
  hideWindows('c10ttlTaskCenter', 'c10ttlAchieve');
}

/** Whether the player has an item that lets them play the make-ten game without using stamina. */
export const hasFreeStamina = (): boolean =>
  rowsOf(D.itemList).some(
    ({ itemId, itemType }) =>
      itemType === ItemType.FREE_STAMINA && hub.userBagManager.getValidItemCountById(itemId) > 0,
  );

/**
 * Whether the player has enough stamina for a make-ten game, or an item that makes the game free. If `shouldNotify` is
 * true, a message reminds them of that item.
 */
export function canEnter_c10ttl(cost: number, shouldNotify = false): boolean {
  const isFree = hasFreeStamina();
  if (isFree && shouldNotify) hub.UiToast.showToast('您拥有免体力道具，本局游戏不消耗体力', 2);
  return isFree || hub.GC10ttlService.strength >= cost;
}

/**
 * Opens the table of the make-ten game for the room in `entergame`, and returns true. If its board is already shown,
 * starts the game there and returns false.
 */
export function enter_c10game_scene(gameId: number): boolean {
  const room = globalData.entergame ?? {};
  prepareTable(room);

  const mustOpenTable = globalData.getMjconfig(gameId) && !isTableShown(gameId);
  if (mustOpenTable) {
    void hub.scenceManager.enter_game(gameId);
    return true;
  }

  // The table's client then starts the game. It ignores the number.
  eventMananger.sendEvent(C10TTL_EVENT.game_start, room, 3);
  return false;
}
