import { hub } from '../../../hub.ts';
import { showQuestion } from '../../../net/questions.ts';
import { isNewcomer } from '../../../services/rooms/roomChoice.ts';
import { balanceIn, currencyOf, type RoomRow } from '../../../services/rooms/roomRows.ts';
import { hasMaximum, isOpenNow } from './lobbyRules.ts';

/**
 * Tells `checkSession`, which offers the player a higher room, that it is called from the lobby. There, each higher
 * room is offered at most once a day.
 */
const SESSION_PLACE = 'Inhall';

/**
 * Enters a room from the lobby, unless it is closed, a higher room suits the player better, or their balance is too
 * high.
 */
export function enterRoom(row: RoomRow, isRecommended: boolean): void {
  if (!isOpenNow(row)) {
    const [openHour, closeHour] = row.Opentime!;
    showQuestion({ message: `本房间限时开启，每天${openHour}:00-${closeHour}:00可进入`, ok: '确定' }, () => {});
    return;
  }

  const enter = (roomId: number) => void hub.deskManager.checkAndEnterGameByRoomId(roomId);

  // New players are led to the lowest room, so they aren't offered a higher one.
  const mayMoveUp = isRecommended && !isNewcomer();
  if (mayMoveUp) {
    // If there is a suitable higher room, `checkSession` asks the player which of the two rooms to enter.
    const isAsking = hub.deskManager.checkSession(row.playId, row.roomid, SESSION_PLACE, enter, enter);
    if (isAsking) return;
  }

  const acceptsBalance = !hasMaximum(row) || balanceIn(row.roomid) <= row.maxcoins;
  if (acceptsBalance) {
    enter(row.roomid);
    return;
  }

  const message = `您的${currencyOf(row.roomid).name}数已超过本房间上限\n请前往更高等级的房间游戏`;
  showQuestion({ message, ok: '前往', cancel: '取消' }, () => {
    enter(hub.deskManager.getFastEnterRoomIdByRuleId(row.playId));
  });
}
