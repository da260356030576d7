import { DataHelper } from '../../core/records/DataHelper.ts';
import { cacheable, watchable } from '../../core/records/watchable.ts';
import { roomRow } from './roomRows.ts';

/** Settings for coin rooms and friend rooms that are stored on the device. */
@watchable
class DeskRecord extends DataHelper {
  static customName = 'DeskManager';

  /** The coin room that the hall's quick start tries first; 0 if the player hasn't played yet. */
  @cacheable last_roomid = 0;
  /** The options that the player chose when they last created a friend room. */
  @cacheable lastCreateRule: any = null;
}

export const deskRecord = new DeskRecord();

/** The `gameType` of rooms that aren't remembered for the hall's quick start. */
const EXCLUDED_GAME_TYPE = 4;

/** Makes the hall's quick start try this room first, except for rooms to which it never returns. */
export function rememberLastRoom(room: number): void {
  const row = roomRow(room);
  if (row && row.gameType !== EXCLUDED_GAME_TYPE) deskRecord.last_roomid = room;
}
