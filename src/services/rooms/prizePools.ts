import { ActiveType } from '../../core/constants/ActiveType.ts';
import { ActiveSubType } from '../../core/constants/activityKinds.ts';
import type { SCENE_TYPE } from '../../core/constants/SCENE_TYPE.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import { readJsonText } from '../shared/jsonText.ts';

/** Prize pools of coin rooms. Null at other tables and when there is none, as in the next two. */
export async function checkBlessingBigReward(scene: SCENE_TYPE, room_ids: number[]): Promise<any> {
  return readJsonText((await detail(scene, { hall: '0', room_ids }))?.act_data);
}

/** Who won from the room's pool. */
export async function checkBlessingBigRewardRank(scene: SCENE_TYPE, room: number): Promise<any> {
  return readJsonText((await detail(scene, { hall: '2', room_id: String(room) }))?.act_data);
}

export async function checkBlessingBigRule(scene: SCENE_TYPE, room: number): Promise<string | null> {
  return (await detail(scene, { hall: '2', room_id: String(room) }))?.act_rule ?? null;
}

async function detail(scene: SCENE_TYPE, extra: object) {
  if (globalData.bfID > 0 || globalData.matchID > 0) return null;
  const { ActTypeBlessingBigReward } = ActiveType;
  return hub.activityManager.getActivityDetailInfoByExtra(scene, ActTypeBlessingBigReward, ActiveSubType.None, extra);
}
