import { AppConfig } from '../../core/config/AppConfig.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { getDay } from '../../core/tools/times.ts';
import { storage } from '../../engine/storage.ts';
import { showAndSetUp } from '../../ui/forms/showForm.ts';
import { readJsonText } from '../shared/jsonText.ts';
import { isAutoSelectable, isCanJoinByRoomId } from './roomChoice.ts';
import { roomRow, ruleRow } from './roomRows.ts';

/** When a higher room was last offered to the player, in milliseconds. */
interface Offer {
  time: number;
}

type RoomAction = ((room: number) => void) | null;

/**
 * Offers the player the highest suitable room of the rule set if it is higher than the given one. The offer is made at
 * most once a day for each room and `place`. Returns whether there is one. If `shouldShow` is false, it isn't shown.
 */
export function checkSession(
  ruleId: number,
  room: number,
  place: string,
  onMove: RoomAction = null,
  onStay: RoomAction = null,
  shouldShow = true,
): boolean {
  const higherRoom = findHigherRoom(ruleId, room);
  if (higherRoom === null || !isCanJoinByRoomId(room)) return false;

  const offerKey = place + higherRoom;
  const mayBeOffered = checkShowSession(offerKey);
  if (!mayBeOffered) return false;
  if (!shouldShow) return true;

  const move = () => onMove?.(higherRoom);
  const stay = () => onStay?.(room);
  askToMove(roomRow(higherRoom)?.roomname ?? '', move, stay);
  setLastSession({ time: globalData.getServerTime() }, offerKey);

  return true;
}

/** Returns the highest room of the rule set that suits the player, or null if it isn't higher than the given one. */
function findHigherRoom(ruleId: number, room: number): number | null {
  // The rooms of a rule set are listed from the lowest to the highest.
  const rooms = ruleRow(ruleId)?.roomid ?? [];
  const roomIndex = Math.max(0, rooms.lastIndexOf(room));
  const highestRoom = rooms.slice(roomIndex + 1).findLast(isAutoSelectable);
  return highestRoom !== undefined && highestRoom > room ? highestRoom : null;
}

/** Asks whether the player wants to move to the room with this name. */
function askToMove(name: string, move: () => void, stay: () => void): void {
  showAndSetUp('uihalldoubletip', (tip) => {
    tip.setTitle('温馨提示', 1);
    tip.setMessage(
      `<color=#0F148B>你现在可以前往</color><color=#A74E03>【${name}】</color><color=#0F148B>和更高水平\n的玩家一较高下了！\n</color><color=#0F148B>希望你能把握这个机会，取得更高的\n成就！</color>`,
    );

    tip.setBtnText(`征战${name}`, '留在本房间');
    tip.setCloseBtnShow(true);
    tip.setOkClickListener(() => {
      tip.hide();
      move();
    });

    tip.setCancelClickListener(() => {
      tip.hide();
      stay();
    });
  });
}

const storageKey = (key: string) => `Session_${AppConfig.ENV}_${key}`;

export function setLastSession(offer: Offer, key: string): void {
  storage.set(storageKey(key), JSON.stringify(offer));
}

export function getLastSession(key: string): Offer | null {
  return readJsonText(storage.get(storageKey(key)));
}

/** Whether a higher room may be offered again today. Days start at midnight UTC here. */
export function checkShowSession(key: string): boolean {
  const lastOffer = getLastSession(key);
  if (!lastOffer) return true;

  const now = globalData.getServerTime();
  return lastOffer.time < now && getDay(lastOffer.time) !== getDay(now);
}
