import { DataHelper } from '../../core/records/DataHelper.ts';
import { cacheable, watchable } from '../../core/records/watchable.ts';
import { roomRow } from './roomRows.ts';

/** Data about the player's rooms that is stored on the device. */
@watchable
class DeskRecord extends DataHelper {
  static customName = 'DeskManager';

  /** The last coin room, where the quick start continues; 0 if there is none. */
  @cacheable last_roomid = 0;
  /** The player's last settings for a friend room. */
  @cacheable lastCreateRule: any = null;
}

export const deskRecord = new DeskRecord();

/** The `gameType` of rooms that the quick start never returns to. */
const EXCLUDED_GAME_TYPE = 4;

/** Stores the room for the next quick start. */
export function rememberLastRoom(room: number): void {
  const row = roomRow(room);
  if (row && row.gameType !== EXCLUDED_GAME_TYPE) deskRecord.last_roomid = room;
}
