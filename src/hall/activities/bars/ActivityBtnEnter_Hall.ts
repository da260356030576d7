import { eventMananger } from '../../../core/events/EventMananger.ts';
import type { Node } from '../../../engine/Node.ts';
import { registerClass } from '../../../engine/registry.ts';
import { ActivityBtnEnter } from '../../../services/activity/ActivityBtnEnter.ts';
import type { ActBtnData } from '../../../services/activity/activityTypes.ts';

declare module '../../../ui/kit/layout.ts' {
  interface Kinds {
    ActivityBtnEnter_Hall: ActivityBtnEnter_Hall;
  }
}

declare module '../../../core/events/Events.ts' {
  interface Events {
    Show_MoreAct: [scene: number, hasMore: boolean];
  }
}

/** The activity bar of the hall. It reports whether it has more buttons than fit. */
@registerClass('ActivityBtnEnter_Hall')
export class ActivityBtnEnter_Hall extends ActivityBtnEnter {
  /** The number of buttons that fit into the bar, counting any that are always in it. */
  capacity = 8;

  protected override async refresh(entries: ReadonlyMap<number, ActBtnData>): Promise<void> {
    await super.refresh(entries);
    // Without any activities, no button has reported the change.
    this.reportCount();
  }

  override setActivityBtnShow(entry: ActBtnData, button: Node): void {
    super.setActivityBtnShow(entry, button);
    this.reportCount();
  }

  private reportCount(): void {
    const visibleCount = this.content.children.filter(({ active }) => active).length;
    eventMananger.sendEvent('Show_MoreAct', this.scene_type, visibleCount > this.capacity);
  }
}
