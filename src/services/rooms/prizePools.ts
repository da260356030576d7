import { ActiveType } from '../../core/constants/ActiveType.ts';
import { ActiveSubType } from '../../core/constants/activityKinds.ts';
import type { SCENE_TYPE } from '../../core/constants/SCENE_TYPE.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { addMissingFields } from '../../core/wire/defaultFields.ts';
import { hub } from '../../hub.ts';
import { readJsonText } from '../shared/jsonText.ts';

export interface PrizePool {
  room_id: number;
  /** The coins that can be won from the pool, from the smallest prize to the largest. */
  reward_pool_gold: number[];
  /** How much is in the pool so far. The pool is full at `need_gold`. */
  complete_gold: number;
  need_gold: number;
}

/** A player who won a jackpot. */
export interface Winner {
  /** When the player won, as a timestamp in seconds. */
  time: number;
  uid: number;
  gold: number;
  /** The size of the prize, from 1 for the smallest to 4 for the largest. */
  reward_type: number;
}

export interface RoomPools {
  room_list: PrizePool[];
}

export interface WinnerLog {
  log_list: Winner[];
}

/** The values of `hall` in requests about all pools and about a single one. */
const [ALL_POOLS, SINGLE_POOL] = ['0', '2'];

/**
 * Returns the prize pools of these coin rooms. Returns null if there are none, or if the player is in a friend room or
 * a tournament; so do the next two functions.
 */
export async function checkBlessingBigReward(scene: SCENE_TYPE, room_ids: number[]): Promise<RoomPools | null> {
  const activity = await loadPoolActivity(scene, { hall: ALL_POOLS, room_ids });
  const pools = readJsonText<RoomPools>(activity?.act_data);
  return pools && addMissingFields(pools, { room_list: [{ complete_gold: 0 }] });
}

/** Returns the players who won from this room's prize pool. */
export async function checkBlessingBigRewardRank(scene: SCENE_TYPE, room: number): Promise<WinnerLog | null> {
  const activity = await loadPoolActivity(scene, { hall: SINGLE_POOL, room_id: String(room) });
  const winners = readJsonText<WinnerLog>(activity?.act_data);
  return winners && addMissingFields(winners, { log_list: [] });
}

/** Returns the address of the text that explains this room's prize pool. */
export async function checkBlessingBigRule(scene: SCENE_TYPE, room: number): Promise<string | null> {
  const activity = await loadPoolActivity(scene, { hall: SINGLE_POOL, room_id: String(room) });
  return activity?.act_rule ?? null;
}

async function loadPoolActivity(scene: SCENE_TYPE, extra: object) {
  if (!globalData.isForCoins()) return null;
  const { ActTypeBlessingBigReward } = ActiveType;
  return hub.activityManager.getActivityDetailInfoByExtra(scene, ActTypeBlessingBigReward, ActiveSubType.None, extra);
}
