import { entrancePrefab } from '../../../core/constants/ActBtnEntrance.ts';
import { ActUserBackUiConFig } from '../../../core/constants/activityWindows.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import type { Node } from '../../../engine/Node.ts';
import { registerClass } from '../../../engine/registry.ts';
import { hub } from '../../../hub.ts';
import { ActivityBtnEnter } from '../../../services/activity/ActivityBtnEnter.ts';
import type { ActBtnData } from '../../../services/activity/activityTypes.ts';
import type { WindowName } from '../../../ui/forms/Forms.ts';

declare module '../../../core/events/Events.ts' {
  interface Events {
    allbtn_createover: [];
  }
}

/** The activity bar in the window for returning players. That window shows some of the activities as its own pages. */
@registerClass('ActivityBtnEnter_ActUserBack')
export class ActivityBtnEnter_ActUserBack extends ActivityBtnEnter {
  override getPrefabName(_scene: number, type: number): string | undefined {
    return entrancePrefab(type, 'user_back');
  }

  protected override async refresh(entries: ReadonlyMap<number, ActBtnData>): Promise<void> {
    await super.refresh(entries);
    eventMananger.sendEvent('allbtn_createover');
  }

  protected override async open(entry: ActBtnData, window: WindowName, fields: object): Promise<boolean> {
    // Some activities open as a page in the window for returning players instead of in a window of their own. For
    // these, `act_scene` is set.
    const isPage = ActUserBackUiConFig[entry.type]?.component === window;
    entry.act_scene = isPage ? entry.scene_id : undefined;
    return super.open(entry, isPage ? 'uiActRegressionUser' : window, fields);
  }

  override async onClickActivityBtn(button: Node): Promise<void> {
    await super.onClickActivityBtn(button);
    hub.activityManager.clearTaskShowList();
  }
}
