import { ActUserBackUiConFig } from '../../../core/constants/activityWindows.ts';
import { listen_method } from '../../../core/events/EventHelper.ts';
import type { ActivityEntry } from '../../../core/wire/hall/activities.ts';
import type { Node } from '../../../engine/Node.ts';
import { Layout } from '../../../engine/widgets/Layout.ts';
import { hub } from '../../../hub.ts';
import { ActivityButton } from '../../../services/activity/ActivityButton.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { group, screen, text, withComponent } from '../../../ui/kit/elements/basic.ts';
import { backBtn } from '../../../ui/kit/elements/buttons.ts';
import { screenName, screenTop } from '../../../ui/kit/elements/screenTop.ts';
import { darkPanel, panel } from '../../../ui/kit/elements/surfaces.ts';
import { INK, NIGHT } from '../../../ui/kit/palette.ts';
import { PAGE_SIZE } from '../../../ui/rules/activityPage.ts';
import { slideIn } from '../../main/edges.ts';
import { hallBg } from '../../widgets/HallBgComp.ts';
import { ActivityBtnEnter_ActUserBack } from '../bars/ActivityBtnEnter_ActUserBack.ts';
import { activityFormOf } from '../base/ActivityForm.ts';
import { HostedPages } from '../base/HostedPages.ts';
import type { HolidayData } from '../minigames/collections/uiActHolidayCollection.ts';

const [width, height] = PAGE_SIZE;
const column = { kind: 'column', spacingY: 16, padding: [10, 18, 10, 18] } as const;
const bar = darkPanel({ at: [-480, 236], anchor: [0.5, 1], size: [150, 0], radius: 20 }, {});

const layout = screen({
  bg: hallBg,
  'top@': screenTop({
    'btn_close@': backBtn(),
    head: screenName('欢迎回来'),
    words: text('好久不见！这里的好礼只为您准备', {
      at: [70, -48],
      fontSize: 30,
      weight: 700,
      color: INK.cream,
      outline: NIGHT,
      outlineWidth: 6,
    }),
  }),
  'activeBtnArr@ActivityBtnEnter': withComponent(
    withComponent(bar, 'Layout', Layout, () => column),
    'ActivityBtnEnter',
    ActivityBtnEnter_ActUserBack,
  ),
  floor: panel({ at: [70, -34], size: [width + 64, height + 56] }, { 'act_content@': group({ size: PAGE_SIZE }, {}) }),
});

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActRegressionUser: uiActRegressionUser;
  }
}

/**
 * A window for players who return after a long time: a bar with their activities, and the page of the selected activity
 * next to it.
 */
@window('hall_returning://uiActRegressionUser', layout)
export class uiActRegressionUser extends activityFormOf(layout) {
  declare currDetailData: HolidayData;
  private pages!: HostedPages;
  /** The activity that is selected again at the next opening. */
  private lastShowActId = 0;

  override init(node: Node): void {
    super.init(node);
    this.pages = new HostedPages(this.act_content, ActUserBackUiConFig);
    // Without buttons, the bar would be a small dark box.
    this.activeBtnArr.node.opacity = 0;
  }

  override onPlayShowEnd(): void {
    slideIn([{ group: this.top, fromY: 300 }]);
  }

  override onPlayHideEnd(): void {
    this.pages.hide();
    this.refreshRedPoint();
    super.onPlayHideEnd();
  }

  /** Shows the page of an activity. Called by the bar, sometimes for a page that is already shown. */
  showActContent(actId: number): void {
    const entry = this.list.find(({ act_id }) => act_id === actId);
    if (!entry) return;

    this.lastShowActId = actId;
    for (const button of this.activeBtnArr.content.children) {
      const highlight = button.component(ActivityButton)?.highlight;
      if (highlight) highlight.active = button.name === `${actId}`;
    }

    void this.pages.show(entry.act_type, { act_id: actId });
  }

  @listen_method('allbtn_createover')
  allbtn_createover(): void {
    if (!this.isRunning) return;
    // The buttons of activities that have ended are hidden.
    const buttons = this.activeBtnArr.content.children.filter(({ active }) => active);
    this.activeBtnArr.node.opacity = buttons.length > 0 ? 255 : 0;
    const button = buttons.find(({ name }) => name === `${this.lastShowActId}`) ?? buttons[0];
    if (button) void this.activeBtnArr.onClickActivityBtn(button);
  }

  protected override draw({ scene_id = 0 }: HolidayData): void {
    if (!scene_id) return;
    this.activeBtnArr.scene_type = scene_id;
    void hub.activityManager.checkStaticActive(scene_id);
  }

  private get list(): ActivityEntry[] {
    return hub.activityManager.cacheSceneActMap.get(this.activeBtnArr.scene_type) ?? [];
  }

  /** Removes this window's red dot when none of its activities has anything to claim. */
  private refreshRedPoint(): void {
    const hasRewards = this.list.some(({ act_id }) => hub.redPointHelper.actCount(act_id));
    if (this.currActiveData && !hasRewards) this.setRedDotCount(0);
  }
}
