import { globalData } from '../../../core/state/GlobalData.ts';
import { successOrNull, successOrShowFailure } from '../../../core/tools/replies.ts';
import { retryUntilReply } from '../../../core/tools/retryUntilReply.ts';
import { hub } from '../../../hub.ts';
import { C10TTL_MODE } from '../../../services/rooms/c10ttl.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { levelOf, MAKE_TEN_GAME } from '../levels.ts';
import { switchToMatch } from './modes.ts';

/** Friend rooms of the make-ten game. They always play the endless game with two players. */

/**
 * The rules and options with which friend rooms of the make-ten game are created. The player can't change any of them.
 */
const ROOM_RULE = [2, 6, 0, 2, 2, 1, 2];
const ROOM_OPTIONS = {
  game_id: MAKE_TEN_GAME,
  ju_shu: 1,
  di_jin: 100,
  pay_type: 2,
  play_type: 1,
  user_num: 2,
  last_key: 0,
  rule: ROOM_RULE,
  rule_num: ROOM_RULE.length,
  gps_x: 50_000_000,
  gps_y: 50_000_000,
  flg_ip: 0,
  flg_gps: 0,
  flg_gps_out: 0,
  flg_emo: 0,
  flg_voice: 0,
  flg_ready: 1,
};

/** Whether the player has enough stamina for the endless game. If not, more is offered. */
export function canPlayEndless(): boolean {
  const level = levelOf(C10TTL_MODE.ENDLESS);
  if (!level) {
    hub.UiToast.showToast('关卡配置表异常');
    return false;
  }

  const canPay = hub.deskManager.canEnter_c10ttl(level.costNum);
  if (!canPay) void hub.activityManager.checkC10EnterActList(true);
  return canPay;
}

let isCreating = false;

/** Creates a friend room and enters it. */
export async function createRoom(): Promise<void> {
  if (isCreating || !canPlayEndless()) return;

  isCreating = true;
  const response = await hub.stateRoomService.createStateRoom({
    ...ROOM_OPTIONS,
    ip: await hub.stateRoomService.getIP(),
  });
  isCreating = false;

  const room = successOrShowFailure(response);
  if (room) await enterRoom(room.bf_id);
}

/** Enters a friend room after creating it, joining it, playing again or logging in. */
export async function enterRoom(id: number): Promise<void> {
  globalData.waitForFriends({
    isNormal: true,
    bfID: id,
    game_id: MAKE_TEN_GAME,
    room_id: C10TTL_MODE.ENDLESS,
    user_num: 2,
    rule: ROOM_RULE,
  });

  const room = successOrNull(await retryUntilReply(() => hub.stateRoomService.getStateRoomInfo({ bf_id: id })));
  if (!room) {
    leaveRoom();
    return;
  }

  const hasLeftMeanwhile = globalData.bfID !== id;
  if (hasLeftMeanwhile) return;

  switchToMatch(C10TTL_MODE.ENDLESS);
  // Close the windows from which a room can be entered.
  for (const name of ['c10ttlJoinBf', 'c10ttlEndlessMatching', 'c10ttlStart', 'c10ttlGoldDiss'] as const)
    hub.uiManager.HideFrm(name);
  showForm('c10ttlBfReadyView', room);
}

/** Leaves the friend room, or clears up after it has ended, and opens the start page of the endless game. */
export function leaveRoom(): void {
  hub.stateRoomManger.clearbfData();
  globalData.init_game(MAKE_TEN_GAME);
  hub.uiManager.HideFrm('c10ttlBfReadyView');
  hub.uiManager.HideFrm('c10ttlUser');
  globalData.c10_GameDesk?.init();
  hub.deskManager.checkAndEnterGameC10ttlByRoomId(C10TTL_MODE.ENDLESS);
}
