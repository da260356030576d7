import { globalData } from '../../core/state/GlobalData.ts';
import type { RoomToEnter } from '../../core/state/tableRecords.ts';
import { showNotOpenYet } from '../../core/tools/showNotOpenYet.ts';
import { hub } from '../../hub.ts';
import { findRoom } from './entry.ts';

declare module '../../core/state/tableRecords.ts' {
  interface RoomToEnter {
    /** The recorded hand that the table replays. */
    replayInfo?: ReplayInfo;
    a_id?: number;
  }
}

export interface ReplayInfo {
  gid: number;
  deskID: number;
  /** Number of the hand in its room, starting at 1. */
  juidx: number;
  /** When the hand ended, in milliseconds. */
  endTime: number;
  playerNum: number;
  bf_pwd: number;
  /** Opens the list in which the player chose the hand. Called when they have left the replay. */
  reopenList?: () => void;
}

/**
 * Replays a hand of a coin room. A hand played by an assistant is shown from the assistant's seat. Afterwards,
 * `reopenList` is called in the hall.
 */
export function toGlodGameReplay(
  record: { room_id: number; desk_id: number; end_time: number; a_id?: number },
  reopenList?: () => void,
): void {
  const row = findRoom(record.room_id);
  if (!row) return;

  const { gameid, personnum, roomid } = row;
  const replayInfo = {
    gid: gameid,
    deskID: record.desk_id,
    juidx: 1,
    endTime: record.end_time * 1000,
    playerNum: personnum,
    bf_pwd: 0,
    reopenList,
  };

  enterReplay({
    isNormal: true,
    game_id: gameid,
    user_num: personnum,
    replayInfo,
    play_type: 0,
    a_id: record.a_id ?? 0,
    room_id: roomid,
  });
}

/** Opens the table of the game, where the hand is replayed. */
export function enterReplay(room: RoomToEnter & { game_id: number }): void {
  globalData.chooseRoom(room);
  const isEntering = hub.deskManager.enter_game_scene(room.game_id);
  if (isEntering) return;

  globalData.leaveEvent();
  showNotOpenYet();
}
