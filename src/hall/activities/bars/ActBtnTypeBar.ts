import { SCENE_TYPE } from '../../../core/constants/SCENE_TYPE.ts';
import { log } from '../../../engine/log.ts';
import { registerClass } from '../../../engine/registry.ts';
import { ActivityBtnEnter } from '../../../services/activity/ActivityBtnEnter.ts';
import { typeButton } from './addresses.ts';

/** An activity bar for one fixed scene, whose buttons can have a design of their own. No window uses it yet. */
@registerClass('ActBtnTypeBar')
export class ActBtnTypeBar extends ActivityBtnEnter {
  actSceneType: number = SCENE_TYPE.NONE;

  override onLoad(): void {
    if (this.actSceneType === SCENE_TYPE.NONE) log.error('未设置活动类型');
    this.scene_type = this.actSceneType;
    super.onLoad();
  }

  override getPrefabName(_scene: number, type: number): string | undefined {
    return typeButton(type);
  }
}
