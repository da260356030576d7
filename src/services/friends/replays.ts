import { AppConfig } from '../../core/config/AppConfig.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { notOpenYet } from '../../core/tools/notOpenYet.ts';
import { hub } from '../../hub.ts';
import { SharePointType } from '../../net/share/SharePointType.ts';
import { readJsonText } from '../shared/jsonText.ts';
import { callApi } from './callApi.ts';

/** A hand that can be shown again. */
export interface PlayedHand {
  /** Seconds. */
  end_time: number;
  /** Of the hand. */
  index: number;
  desk_id: number;
  game_id: number;
  /** Hands of the room. */
  max_jushu: number;
  playerNum: number;
  bf_pwd: number;
}

/** Asks for the code under which others find the hand; null when there is none to be had. */
export async function setReplayDataCode(hand: PlayedHand, tell: (code: string | null) => void): Promise<void> {
  const { end_time, index, desk_id, game_id, max_jushu, playerNum, bf_pwd } = hand;
  // In the order that the server knows.
  const game_info = JSON.stringify({ end_time, index, desk_id, game_id, max_jushu, playerNum, bf_pwd });
  tell(await callApi(AppConfig.HTTPOTHER, 1, { game_info }));
}

export async function getRecordBfInfoByReplayCode(code: string): Promise<PlayedHand | null> {
  const data = await callApi(AppConfig.HTTPOTHER, 2, { code });
  return readJsonText(data?.playback_info);
}

export function shareRecordCode(code: string, title: string): void {
  hub.shareHelper.doShare(SharePointType.type_13, { code }, null, title);
}

export function enter_replay_by_bfInfo(hand: Omit<PlayedHand, 'max_jushu'>): void {
  const { game_id, desk_id, index: juidx, end_time, playerNum, bf_pwd } = hand;
  const replayInfo = { gid: game_id, deskID: desk_id, juidx, endTime: end_time * 1000, playerNum, bf_pwd };
  globalData.IsReplaying = true;
  globalData.entergame = { isNormal: true, bfID: desk_id, game_id, user_num: playerNum, replayInfo };
  if (hub.deskManager.enter_game_scene(game_id)) return;
  globalData.IsReplaying = false;
  notOpenYet();
}

/** Where the recorded hands lie. */
export const getReplayBaseUrl = (): string => AppConfig.REPLAY_URL;
