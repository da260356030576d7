import { SCENE_TYPE } from '../../core/constants/SCENE_TYPE.ts';
import { app } from '../../engine/app.ts';
import { log } from '../../engine/log.ts';
import type { Node } from '../../engine/Node.ts';
import { hub } from '../../hub.ts';
import { ActivityBtnEnter } from './ActivityBtnEnter.ts';
import type { ActBtnData } from './activityTypes.ts';

/** The windows with the result of a hand, by the names of their nodes. */
const RESULTS: Record<string, string | undefined> = {
  uigamediss: 'uiGamediss',
  uigamedbxldiss: 'uiGamedbxldiss',
  uigamesexzdiss: 'uiGamesexzdiss',
  uigamexskwxdiss: 'uiGamexskwxdiss',
  uiGame12xzdiss: 'uiGame12xzdiss',
};

/** The button on the result's screen into which the activity's popup flies when it closes. */
export function getSpecialHide({ scene_id, type, act_id }: ActBtnData): Node | null {
  if (scene_id !== SCENE_TYPE.TYPE_3) return null;
  try {
    const result = app.scene.canvas.children.find(({ name }) => RESULTS[name]);
    const form = result && (hub.uiManager.get_loaded_ui(RESULTS[result.name]!) as { activeBtnArr?: Node } | null);
    return form?.activeBtnArr?.component(ActivityBtnEnter)?.getActBtnNode(type, act_id) ?? null;
  } catch (error) {
    log.info('查找活动节点失败', error);
    return null;
  }
}
