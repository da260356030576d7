/*
 * Shows the levels that `hub.achieveMgr` holds and sends no fetch of its own. It redraws after
 * claims and whenever the manager has fetched the achievements again.
 */
import { listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import type { Prop } from '../../../core/wire/Prop.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { list } from '../../../ui/kit/elements/lists.ts';
import { achievementRow, showLevel } from './rows.ts';

const layout = dialog(
  { size: [840, 560], title: '成就等级奖励' },
  {
    'achieveLvLst@ListView': list({ at: [-6, -32], size: [760, 444], item: achievementRow }),
    'btnClose@': closeBtn(),
  },
);

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uiAchieveLevel: uiAchieveLevel;
  }
}

/** Lists the achievement levels with their rewards. */
@window('hall_achieve://uiAchieveLevel', layout)
export class uiAchieveLevel extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_up;
  }

  override reload(): void {
    // Read from the manager at each call, because sorting and fetching replace the array there
    // instead of changing it.
    this.achieveLvLst.show('levels', hub.achieveMgr.achieve_Level, showLevel);
  }

  /**
   * Points from a claimed achievement can make a level claimable, and a refetch sends this event
   * too. It may arrive while the window is closed, hence the check.
   */
  @listen_method(EventName.getAchieveAward)
  getAchieveAward(): void {
    if (this.node.active) this.reload();
  }

  @listen_method(EventName.getAchieveLevelAward)
  getAchieveLevelAward(rewards: Prop[]): void {
    // The manager has already sorted the claimed level to the end, so the list is up to date
    // behind the rewards.
    this.reload();
    hub.UiPropRewards.showProp({ props: rewards });
  }
}
