import { ActC10ttlUiConfig } from '../../../../core/constants/activityWindows.ts';
import { SCENE_TYPE } from '../../../../core/constants/SCENE_TYPE.ts';
import { listen_method } from '../../../../core/events/EventHelper.ts';
import { eventMananger } from '../../../../core/events/EventMananger.ts';
import { EventName } from '../../../../core/events/EventName.ts';
import type { ActivityEntry } from '../../../../core/wire/hall/activities.ts';
import type { Node } from '../../../../engine/Node.ts';
import { HostedPages } from '../../../../hall/activities/base/HostedPages.ts';
import { hub } from '../../../../hub.ts';
import { ACTIVITY_KINDS } from '../../../../services/activity/kinds.ts';
import { openActivity } from '../../../../services/activity/opening.ts';
import { window } from '../../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../../ui/forms/UiFrmBase.ts';
import { group } from '../../../../ui/kit/elements/basic.ts';
import { closeBtn } from '../../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../../ui/kit/elements/dialog.ts';
import { type Tab, tabList } from '../../../../ui/kit/elements/tabList.ts';
import { buildNode } from '../../../../ui/kit/layout.ts';
import { PAGE_SIZE } from '../../../../ui/rules/activityPage.ts';
import { c10ttlEveryDayTask, DAILY, taskPage, WEEKLY } from './c10ttlEveryDayTask.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    c10ttlTaskCenter: c10ttlTaskCenter;
  }
}

declare module '../../../../core/events/Events.ts' {
  interface Events {
    on_notice_close_task_center: [];
  }
}

const TASK_TABS: readonly Tab[] = [
  { id: DAILY, name: '每日任务', dot: '30' },
  { id: WEEKLY, name: '每周任务', dot: '32' },
];

const layout = dialog(
  { size: [1152, 636], title: '任务中心' },
  {
    'tabs@TabList': tabList({ at: [-438, -31], size: [212, 500], tab: [208, 64] }),
    'content@': group({ at: [114, -31], size: PAGE_SIZE }, {}),
    'btnClose@': closeBtn(),
  },
);

/** Whether an activity is shown as a page of the task center. Other activities open a window of their own. */
const isPage = ({ act_type }: ActivityEntry): boolean => !!ActC10ttlUiConfig[act_type];

/** Whether an activity has a tab in the task center. Some only have one while there is something to claim. */
function isOffered(entry: ActivityEntry): boolean {
  if (isPage(entry)) return true;
  const { window, needsClaim } = ACTIVITY_KINDS[entry.act_type] ?? {};
  const isClaimable = !needsClaim || entry.canGet !== false;
  return !!window && isClaimable;
}

/** Tasks of the make-ten game, and the activities that belong to it. */
@window('ui_c10pages://c10ttlTaskCenter', layout)
export class c10ttlTaskCenter extends formOf(layout) {
  private tasks!: c10ttlEveryDayTask;
  private pages!: HostedPages;
  private activities: readonly ActivityEntry[] = [];
  /**
   * ID of the page whose tab the player tapped last. That page opens again next time. If there is none, the top page
   * opens.
   */
  private tappedId = 0;
  private shownId = 0;

  override init(node: Node): void {
    super.init(node);

    const page = buildNode(taskPage, 'tasks', this.content);
    this.tasks = page.addComponent(c10ttlEveryDayTask);
    this.tasks.init(page);
    page.active = false;
    this.pages = new HostedPages(this.content, ActC10ttlUiConfig);
    this.tabs.chosen.on(({ id }) => this.open(id));
  }

  override reload(): void {
    void this.load();
  }

  override renew(): void {
    void this.load();
  }

  private async load(): Promise<void> {
    const isCurrent = this.trackOpening();
    const listedActivities = await hub.activityManager.checkStaticActive(SCENE_TYPE.MAKE_TEN_TASKS);
    if (!isCurrent()) return;

    this.activities = (listedActivities ?? []).filter(isOffered);
    const activityTabs = this.activities.map(({ act_id: id, act_type, act_name }) => ({
      id,
      name: act_name || (ACTIVITY_KINDS[act_type]?.name ?? ''),
      dot: `act_${id}`,
    }));
    this.tabs.show([...activityTabs, ...TASK_TABS]);

    // Open the page that the player tapped last, or the first one if that is missing.
    const lastTappedId = this.tappedId;
    const pageIds = [...this.activities.filter(isPage).map(({ act_id }) => act_id), DAILY, WEEKLY];
    const openedId = pageIds.includes(lastTappedId) ? lastTappedId : pageIds[0]!;
    this.tabs.choose(openedId);
    // `choose` has also changed `tappedId`, so restore it. If the player's page is only missing because of a slow
    // connection, it opens again next time.
    this.tappedId = lastTappedId;
  }

  private open(id: number): void {
    const activity = this.activities.find(({ act_id }) => act_id === id);
    if (activity && !isPage(activity)) {
      this.openWindow(id);
      return;
    }

    this.tappedId = this.shownId = id;
    this.hidePages();
    if (activity) void this.showPage(activity);
    else this.tasks.show(id === WEEKLY ? WEEKLY : DAILY);
  }

  /** If the page couldn't be loaded, its tab can be tapped again. */
  private async showPage({ act_id, act_type }: ActivityEntry): Promise<void> {
    const isLoaded = await this.pages.show(act_type, { act_id });
    if (!isLoaded && this.isValid) this.tabs.deselect();
  }

  /** Opens an activity in its own window. The page that was open before stays selected. */
  private openWindow(id: number): void {
    this.tabs.choose(this.shownId);
    const entry = hub.activityManager.getBtnData(SCENE_TYPE.MAKE_TEN_TASKS, id);
    if (entry) void openActivity(entry);
  }

  private hidePages(): void {
    this.pages.hide();
    if (this.tasks.node.active) this.tasks.hide();
  }

  @listen_method(EventName.on_hide_c10ttl_task_center)
  on_hide_c10ttl_task_center(): void {
    if (this.node.active) this.hide();
  }

  override onPlayHideEnd(): void {
    this.hidePages();
    eventMananger.sendEvent(EventName.on_notice_close_task_center);
  }
}
