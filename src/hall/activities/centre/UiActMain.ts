import { ActMainUiConfig } from '../../../core/constants/activityWindows.ts';
import { SCENE_TYPE } from '../../../core/constants/SCENE_TYPE.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import type { ActivityEntry } from '../../../core/wire/hall/activities.ts';
import type { Node } from '../../../engine/Node.ts';
import { Layout } from '../../../engine/widgets/Layout.ts';
import { hub } from '../../../hub.ts';
import type { CentreLists } from '../../../services/activity/activityCentre.ts';
import type { ActivityWindow } from '../../../services/activity/activityTypes.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { group } from '../../../ui/kit/elements/basic.ts';
import { closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { emptyNote } from '../../../ui/kit/elements/emptyNote.ts';
import { tabs } from '../../../ui/kit/elements/inputs.ts';
import { dot } from '../../../ui/kit/elements/marks.ts';
import { tabList } from '../../../ui/kit/elements/tabList.ts';
import { buildNode } from '../../../ui/kit/layout.ts';
import { ACTIVITY_COINS_POINT } from '../../../ui/redDots/RedPointHelper.ts';
import { PAGE_SIZE } from '../../../ui/rules/activityPage.ts';
import { HostedPages } from '../base/HostedPages.ts';
import { firstTag, listsFreeCoins, listsOf, Tag, withFreeCoins } from './centreTabs.ts';

declare module '../../../core/events/Events.ts' {
  interface Events {
    on_actmain_hide: [];
  }
}

const SIDEBAR_WIDTH = 212;
const SIDEBAR_X = -438;

const layout = dialog(
  { size: [1152, 636], title: '活动中心' },
  {
    'tags@ToggleContainer': tabs(['活动', '福利', '公告'], {
      at: [SIDEBAR_X, 196],
      size: [SIDEBAR_WIDTH, 46],
      tab: [66, 46],
      gap: 7,
    }),
    'act_toggle_group@TabList': tabList({
      at: [SIDEBAR_X, -62],
      size: [SIDEBAR_WIDTH, 438],
      tab: [SIDEBAR_WIDTH - 4, 64],
    }),
    'empty@': emptyNote('暂无活动', { at: [114, -31] }),
    'act_content@': group({ at: [114, -31], size: PAGE_SIZE }, {}),
    'btnClose@': closeBtn(),
  },
);

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiActMain: UiActMain;
  }
}

/** The activity center. It lists the current activities by category, and shows each of them on a page of its own. */
@window('hall_activities://UiActMain', layout)
export class UiActMain extends formOf(layout) implements ActivityWindow {
  isGotReward = false;
  onHideCallBack: (() => void) | null = null;
  /** The activities in the selected category of the activity center. */
  cur_list: ActivityEntry[] = [];
  /** The red dots on the categories of the activity center, in their order. */
  declare active_redPoint: Node;
  declare welfare_redPoint: Node;
  declare notice_redPoint: Node;
  private lists: ActivityEntry[][] = [];
  private pages!: HostedPages;
  private _canClickClose = true;
  /** The activity whose page is shown next; 0 if there is none. */
  private activityToShow = 0;

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    this.pages = new HostedPages(this.act_content, ActMainUiConfig);

    const addRedDot = (tag: number) => buildNode(dot({ hidden: true }), 'redPoint', this.tags.toggles[tag]!.node);
    this.active_redPoint = addRedDot(Tag.ACTIVE);
    this.welfare_redPoint = addRedDot(Tag.WELFARE);
    this.notice_redPoint = addRedDot(Tag.NOTICE);

    // Empty categories are hidden, so the layout moves the others together.
    this.tags.node.addComponent(Layout, { spacingX: 7, align: 'start', fit: false });

    // A tap on a category lists its activities and opens one of them.
    this.tags.chosen.on((_, tag) => {
      this.initToggles(this.lists[tag]!);
      this.act_toggle_group.choose(this.activityToShow);
    });

    this.act_toggle_group.chosen.on(({ id }) => {
      this.setCanClickClose(true);
      void this.showActContent(id);
    });

    UIEventListener.Get(this.btnClose).Click(() => this.tryClose(), AudioName.btnclose);
    UIEventListener.Get(this.background).Click(() => this.tryClose(), AudioName.btnclose);
  }

  override reload(lists: CentreLists): void {
    this.hideLastShowActUi();
    this.lists = listsOf(lists);

    const selectedTag = firstTag(lists);
    for (const [tag, toggle] of this.tags.toggles.entries()) {
      toggle.node.active = this.lists[tag]!.length > 0;
      toggle.setSilently(tag === selectedTag);
    }

    const isEmpty = selectedTag < 0;
    this.empty.active = isEmpty;
    this.act_toggle_group.node.active = !isEmpty;

    // `initToggles` chooses the activity to show. Its page opens when the window's opening animation has ended.
    this.activityToShow = 0;
    if (!isEmpty) this.initToggles(this.lists[selectedTag]!, lists.default_actid);
  }

  override onPlayShowEnd(): void {
    if (this.activityToShow) this.act_toggle_group.choose(this.activityToShow);
  }

  override onPlayHideEnd(): void {
    this.hideLastShowActUi();
    const callback = this.onHideCallBack;
    this.onHideCallBack = null;
    callback?.();
    eventMananger.sendEvent(EventName.on_actmain_hide);
  }

  /** Creates a tab for each activity in the list. The requested activity, or else the first one, will be shown. */
  initToggles(list: readonly ActivityEntry[], requestedActId = 0): void {
    this.cur_list = withFreeCoins(list);

    const requestedActivity = this.cur_list.find(({ act_id }) => act_id === requestedActId);
    const activity = requestedActivity ?? this.cur_list[0]!;
    this.activityToShow = activity.act_id;

    // The page with the free coins updates their red dots when it opens. If another page opens, that happens here.
    if (!listsFreeCoins(activity)) void hub.activityManager.checkSpecialRedPoint();

    const entries = this.cur_list.map((entry) => ({
      id: entry.act_id,
      name: entry.act_name ?? '',
      corner: entry.act_corner,
      dot: listsFreeCoins(entry) ? ACTIVITY_COINS_POINT : `act_${entry.act_id}`,
    }));
    this.act_toggle_group.show(entries);
  }

  async showActContent(actId: number): Promise<void> {
    const entry = this.cur_list.find(({ act_id }) => act_id === actId);
    if (!entry || this.pages.shown === actId) return;
    const activity = hub.activityManager.getBtnData(SCENE_TYPE.ACTIVITY_CENTRE, actId);
    const isLoaded = await this.pages.show(entry.act_type, { ...activity, act_id: actId });
    if (!isLoaded && this.isValid) this.act_toggle_group.deselect();
  }

  hideLastShowActUi(): void {
    this.pages.hide();
  }

  /** Pages use this to keep the activity center open while the player is typing. */
  setCanClickClose(flag: boolean): void {
    this._canClickClose = flag;
  }

  private tryClose(): void {
    if (this._canClickClose) this.scheduleOnce(() => this.hide(true));
  }
}
