import { AppConfig } from '../../core/config/AppConfig.ts';
import { Api } from '../../core/wire/httpCalls.ts';
import { hub } from '../../hub.ts';
import { callApi, dataOrShowFailure } from '../../net/http/callApi.ts';
import { SharePointType } from '../../net/share/SharePointType.ts';
import { enterReplay } from '../rooms/coinReplay.ts';
import { readJsonText } from '../shared/jsonText.ts';

/** A hand that can be replayed. */
export interface PlayedHand {
  /** When the hand ended, as a timestamp in seconds. */
  end_time: number;
  /** The number of the hand in its friend room. It starts at 0 in replay codes and at 1 in `enter_replay_by_bfInfo`. */
  index: number;
  desk_id: number;
  game_id: number;
  /** The total number of hands in the friend room. */
  max_jushu: number;
  playerNum: number;
  bf_pwd: number;
}

/** Requests a code with which other players can replay the hand. Passes null to the callback if there is none. */
export async function setReplayDataCode(hand: PlayedHand, callback: (code: string | null) => void): Promise<void> {
  const { end_time, index, desk_id, game_id, max_jushu, playerNum, bf_pwd } = hand;
  // The server expects the fields in this order.
  const game_info = JSON.stringify({ end_time, index, desk_id, game_id, max_jushu, playerNum, bf_pwd });
  callback(dataOrShowFailure(await callApi(Api.createReplayCode, { game_info })));
}

/**
 * Fetches the hand that belongs to a replay code. Returns null if the server doesn't know the code, and undefined if it
 * hasn't replied. In both cases, the player has seen an error.
 */
export async function getRecordBfInfoByReplayCode(code: string): Promise<PlayedHand | null | undefined> {
  const reply = await callApi(Api.getReplay, { code });
  const data = dataOrShowFailure(reply);
  return reply ? readJsonText(data?.playback_info) : undefined;
}

export function shareRecordCode(code: string, title: string): void {
  hub.shareHelper.doShare(SharePointType.type_13, { code }, null, title);
}

/** Opens the table of the game, where the hand is replayed. Afterwards, `reopenList` is called in the friends hall. */
export function enter_replay_by_bfInfo(hand: Omit<PlayedHand, 'max_jushu'>, reopenList?: () => void): void {
  const { game_id, desk_id, index: juidx, end_time, playerNum, bf_pwd } = hand;
  const replayInfo = { gid: game_id, deskID: desk_id, juidx, endTime: end_time * 1000, playerNum, bf_pwd, reopenList };

  enterReplay({ isNormal: true, bfID: desk_id, game_id, user_num: playerNum, replayInfo });
}

/** Returns the base address from which recorded hands are downloaded. */
export const getReplayBaseUrl = (): string => AppConfig.REPLAY_URL;
