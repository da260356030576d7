import { formatDate } from '../../../core/tools/times.ts';
import { withWaitingOverlay } from '../../../core/tools/withWaitingOverlay.ts';
import { files } from '../../../engine/assets/files.ts';
import { log } from '../../../engine/log.ts';
import { hub } from '../../../hub.ts';
import type { ReplayInfo } from '../../../services/rooms/coinReplay.ts';
import { roomRow } from '../../../services/rooms/roomRows.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { readDetails } from './details_user.ts';

declare module '../../../hub.ts' {
  interface Hub {
    recordDetailsManager: typeof recordDetailsManager;
  }
}

/** Last number in the name of the file that shows how a hand ended. Replays are stored in files with lower numbers. */
const SUMMARY_INDEX = 10001;
const TIMEOUT = 10_000;

interface PlayedHand {
  room_id: number;
  desk_id: number;
  /** When the hand ended, in seconds. */
  end_time: number;
}

/** Shows how a hand of a coin room ended. */
export const recordDetailsManager = {
  async data_Details({ room_id, desk_id, end_time }: PlayedHand): Promise<void> {
    const room = roomRow(room_id);
    if (!room) return;

    await recordDetailsManager.download_Data({
      gid: room.gameid,
      deskID: desk_id,
      juidx: SUMMARY_INDEX,
      endTime: end_time * 1000,
      playerNum: room.personnum,
      // Number of the friend room. A coin room has none.
      bf_pwd: 0,
    });
  },

  async download_Data({ gid, deskID, juidx, endTime }: ReplayInfo): Promise<void> {
    const folder = hub.stateRoomManger.getReplayBaseUrl() + formatDate('yyyyMMdd', endTime);
    const download = files.bytes(`${folder}/replay_data_${deskID}_${juidx}.dat`, TIMEOUT).catch((error) => {
      log.info('no summary', error);
      return new ArrayBuffer(0);
    });

    const bytes = await withWaitingOverlay(download, TIMEOUT / 1000);
    recordDetailsManager.parse_Data(new Uint8Array(bytes), gid);
  },

  parse_Data(bytes: Uint8Array, gameId = 0): void {
    const details = readDetails(bytes);
    if (details) showForm('uihallresult', details, gameId);
    else hub.UiToast.showToast('暂无战绩详情');
  },
};
