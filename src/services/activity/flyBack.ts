import { SCENE_TYPE } from '../../core/constants/SCENE_TYPE.ts';
import type { Node } from '../../engine/Node.ts';
import { hub } from '../../hub.ts';
import type { ActBtnData } from './activityTypes.ts';

/** Returns the button on the settlement screen into which the activity's popup flies when it closes. */
export function getSpecialHide({ scene_id, type, act_id }: ActBtnData): Node | null {
  if (scene_id !== SCENE_TYPE.AFTER_HAND) return null;
  return hub.uiManager.get_loaded_ui('uiGamediss')?.activeBtnArr.getActBtnNode(type, act_id) ?? null;
}
