import { entrancePrefab } from '../../../core/constants/ActBtnEntrance.ts';
import type { Node } from '../../../engine/Node.ts';
import { registerClass } from '../../../engine/registry.ts';
import { hub } from '../../../hub.ts';
import { ActivityBtnEnter } from '../../../services/activity/ActivityBtnEnter.ts';
import type { ActBtnData } from '../../../services/activity/activityTypes.ts';

/**
 * The activity bar in the window of a holiday event. It shows large buttons, at most one for each position in the
 * window.
 */
@registerClass('ActivityBtnEnter_ActCollection')
export class ActivityBtnEnter_ActCollection extends ActivityBtnEnter {
  /** Nodes at whose positions the activity buttons are placed, set by the holiday window. */
  posArr: Node[] = [];

  override getPrefabName(_scene: number, type: number): string | undefined {
    return entrancePrefab(type, 'big');
  }

  protected override refresh(entries: ReadonlyMap<number, ActBtnData>): Promise<void> {
    return super.refresh(new Map([...entries].slice(0, this.posArr.length)));
  }

  protected override placeButton(button: Node, at: number): void {
    button.worldPosition = this.posArr[at]!.worldPosition;
  }

  override async onClickActivityBtn(button: Node): Promise<void> {
    await super.onClickActivityBtn(button);
    hub.activityManager.clearTaskShowList();
  }
}
