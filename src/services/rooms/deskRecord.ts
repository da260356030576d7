import { DataHelper } from '../../core/records/DataHelper.ts';
import { cacheable, watchable } from '../../core/records/watchable.ts';
import { roomRow } from './roomRows.ts';

/** What the device keeps of the player's rooms. */
@watchable
class DeskRecord extends DataHelper {
  static customName = 'DeskManager';

  /** The last coin room, from which the fast start goes on; 0 for none. */
  @cacheable last_roomid = 0;
  /** How the player last set up a friends room. */
  @cacheable lastCreateRule: any = null;
}

export const deskRecord = new DeskRecord();

const NEVER_LED_BACK_TO = 4;

export function rememberRoom(room: number): void {
  const row = roomRow(room);
  if (row && row.gameType !== NEVER_LED_BACK_TO) deskRecord.last_roomid = room;
}
