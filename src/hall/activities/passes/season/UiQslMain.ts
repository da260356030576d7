/*
 * Builds and runs the season pass window: a header, three tabs and one page per tab. Opening it
 * selects the levels tab with the pages hidden, loads the activity's details, hands them to
 * `hub.qslManager`, fetches the player's states, and then draws and reveals the pages. The
 * selected tab, the player's progress and the red dot counts live in that manager, which the pages
 * read too, so drawing needs no arguments. Events either redraw from this shared state or refresh
 * the task or shop page that is in view. After each wait, loading stops if its `isCurrent` check
 * fails.
 */
import { D } from '../../../../core/config/D.ts';
import { kOrnamentType, kPreviewFrom } from '../../../../core/constants/dress.ts';
import { listen_method } from '../../../../core/events/EventHelper.ts';
import { EventName } from '../../../../core/events/EventName.ts';
import { globalData } from '../../../../core/state/GlobalData.ts';
import { showErrorCode } from '../../../../core/tools/errorMessages.ts';
import { formatDate, formatTime_obj } from '../../../../core/tools/times.ts';
import type { ActivityDetail } from '../../../../core/wire/hall/activities.ts';
import type { Node } from '../../../../engine/Node.ts';
import { hub } from '../../../../hub.ts';
import type { ActBtnData } from '../../../../services/activity/activityTypes.ts';
import { SEASON_PASS } from '../../../../services/activity/passNames.ts';
import { dressOf } from '../../../../services/player/items.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../../ui/forms/showForm.ts';
import { window } from '../../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../../ui/forms/UiFrmBase.ts';
import { dim, group, heading, image, rich, screen, text } from '../../../../ui/kit/elements/basic.ts';
import { backBtn, btn, roundBtn } from '../../../../ui/kit/elements/buttons.ts';
import { countDownTo } from '../../../../ui/kit/elements/countDownTo.ts';
import { tabs } from '../../../../ui/kit/elements/inputs.ts';
import { dot } from '../../../../ui/kit/elements/marks.ts';
import { screenName, screenTop } from '../../../../ui/kit/elements/screenTop.ts';
import { card, darkPanel } from '../../../../ui/kit/elements/surfaces.ts';
import { slideIn } from '../../../main/edges.ts';
import { pictureOf } from '../../../shop/previews.ts';
import { hallBg } from '../../../widgets/HallBgComp.ts';
import { showFittedPicture } from '../../../widgets/showFittedPicture.ts';
import { levelBar, showLevel } from '../track/levelBar.ts';
import { LevelPage, levelPage } from './levelPage.ts';
import { DAILY_TASKS } from './season.ts';
import { ShopPage, shopPage } from './shopPage.ts';
import { TaskPage, taskPage } from './taskPage.ts';

/**
 * Used both for the image in the layout and for fitting the loaded picture, so the two must stay
 * the same size.
 */
const PRIZE_SIZE = [164, 92] as const;
/**
 * Each tab further down moves the dot by 68: tab 0 has it at y = 272, tab 1 at 204 and tab 2 at
 * 136. The dots start hidden until `setRedPoint` has counts to show.
 */
const tabDot = (at: number) => dot({ at: [88, 272 - 68 * at], hidden: true });

/**
 * The class reaches keys with an `@` as fields named by the part before it, such as `top` and
 * `actTime`, so renaming such a key means renaming its uses below.
 */
const layout = screen({
  'bg@HallBgComp': hallBg,
  'btn_mask@': dim(0.4),
  'top@': screenTop({
    'btn_back@': backBtn(),
    name: screenName(SEASON_PASS, { at: [-540, -48] }),
    level: group(
      { at: [-130, -48], size: [500, 64], edge: { left: 250 } },
      {
        bar: levelBar({ at: [-60, 0] }),
        'btn_buylevel@': btn('购买等级', { at: [176, 0], size: [158, 54], color: 'blue' }),
      },
    ),
    time: card(
      { at: [380, -48], size: [310, 68], edge: { right: 96 } },
      {
        'actTime@RichText': rich('', { at: [0, 15], fontSize: 20 }),
        'leftTime@RichText': rich('', { at: [0, -15], fontSize: 20 }),
      },
    ),
    'btn_rule@': roundBtn('art://glyph-help', { at: [590, -48], edge: { right: 22 } }),
  }),
  left: darkPanel(
    { at: [-516, -38], size: [212, 588], edge: { left: 16 }, radius: 18 },
    {
      'toggle_group@ToggleContainer': tabs(['等级奖励', '升级任务', '等级商店'], {
        at: [0, 180],
        upright: true,
        tab: [188, 58],
      }),
      'level_redPoint@': tabDot(0),
      'task_redPoint@': tabDot(1),
      'shop_redPoint@': tabDot(2),
      prize: card(
        { at: [0, -54], size: [188, 244] },
        {
          caption: heading('终极大奖', { at: [0, 98], align: 'center', fontSize: 26 }),
          'sp_finalreward@Sprite': image(null, { at: [0, 28], size: PRIZE_SIZE }),
          'lb_finalreward@Label': text('', { at: [0, -40], size: [172, 28], fit: 'shrink', fontSize: 22, weight: 700 }),
          'btn_previewDress@': btn('上桌预览', { at: [0, -84], size: [150, 50], color: 'jade' }),
        },
      ),
      'btn_previewReward@': btn('奖励总览', { at: [0, -230], size: [188, 58], color: 'paper' }),
    },
  ),
  'center@': group(
    { at: [114, -38], edge: { left: 244, right: 16 } },
    { 'levels@': levelPage, 'tasks@': taskPage, 'shop@': shopPage },
  ),
});

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    UiQslMain: UiQslMain;
  }
}

/**
 * The values are positions: they must match the order of the labels given to `tabs` and the
 * arguments of `tabDot`.
 */
const Tab = { LEVELS: 0, TASKS: 1, SHOP: 2 } as const;

/** The season pass: its levels, the tasks that raise the player's level, and a shop. */
@window('hall_passes://UiQslMain', layout)
export class UiQslMain extends formOf(layout) {
  /** Windows with this field count as activities, so `hideAllActUi` closes them to keep them from covering a table. */
  isGotReward = false;
  /**
   * Runs once, when the window has finished hiding, and is then dropped; it must be set again for
   * the next opening.
   */
  onHideCallBack: (() => void) | null = null;
  /**
   * The prefab of the final prize's skin, set by `showFinalPrize`. It is empty if the prize isn't
   * a skin or has no prefab.
   */
  dressPrefab = '';
  /**
   * This is the very object passed to `reload`, so writes to `detail_data` are visible to the
   * caller. Filled details save a request in `loadAndShow`; null forces one.
   */
  private parms: Pick<ActBtnData, 'act_id' | 'detail_data'> = { act_id: 0 };
  private levelPage!: LevelPage;
  private taskPage!: TaskPage;
  private shopPage!: ShopPage;

  override init(node: Node): void {
    super.init(node);
    this.levelPage = new LevelPage(this);
    this.taskPage = new TaskPage(this, () => this.hide());
    this.shopPage = new ShopPage(this);
    UIEventListener.Get(this.btn_rule).Click(() => {
      showForm('UiActRule', { url: hub.qslManager.currActiveData?.act_rule });
    });

    UIEventListener.Get(this.btn_previewReward).Click(() => showForm('UiQslRewardPreview'));
    UIEventListener.Get(this.btn_buylevel).Click(() => showForm('UiQslBuyLevel'));
    UIEventListener.Get(this.btn_previewDress).Click(() => this.previewDress());
    this.toggle_group.chosen.on((_, tab) => {
      this.showPage(tab);
    });
  }

  override reload(parms: Pick<ActBtnData, 'act_id' | 'detail_data'>): void {
    this.parms = parms;
    this.isGotReward = false;
    slideIn([{ group: this.top, fromY: 160 }]);

    // Each opening starts with the daily tasks and the levels, whatever was selected when the
    // window was last open.
    hub.qslManager.currSubIndex = DAILY_TASKS;
    this.selectTab(Tab.LEVELS);

    // The pages stay hidden until the season is loaded.
    this.center.active = false;
    void this.loadAndShow();
  }

  /** Another season may have begun, so the details are fetched again. */
  override renew(): void {
    this.parms.detail_data = null;
    void this.loadAndShow();
  }

  /**
   * Serves both a new opening and a renewal. They differ in whether `center` is hidden at the
   * start: `reload` hides it, `renew` leaves it as it is.
   */
  private async loadAndShow(): Promise<void> {
    const isCurrent = this.trackOpening();
    const { act_id, detail_data } = this.parms;
    const detail = detail_data ?? (await hub.activityService.getActiveDetail(act_id));
    // This comes before the failure branch, so that a late failure of an outdated request doesn't
    // close the window.
    if (!isCurrent()) return;
    if (!detail) {
      this.closeAfterFailure();
      return;
    }

    // After a reconnect, the player keeps seeing the levels to which they have scrolled.
    const goesToFocus = !this.center.active;
    // The manager must have the activity before the next step, because `getUserStates` is called
    // there without naming one.
    this.setActUi(detail);
    await this.refreshCommonUI(goesToFocus);
    if (!isCurrent()) return;

    // `showPage` stops early while `center` is inactive, so it is activated first. The tab is read
    // from the manager because the player may have chosen another one during loading.
    this.center.active = true;
    this.showPage(hub.qslManager.currTabIndex, goesToFocus);
  }

  setActUi(detail: ActivityDetail): void {
    this.parms.detail_data = detail;
    hub.qslManager.setActivity(detail);
  }

  /** Shows the player's current progress. */
  @listen_method(EventName.on_qsl_refreshexp)
  async refreshCommonUI(goesToFocus = true): Promise<void> {
    // The event can arrive while the window is hidden; no request is made then.
    if (!this.node.active) return;

    const isCurrent = this.trackOpening();
    // The reply only tells whether the request succeeded. `drawAll` reads the player's progress
    // from the manager.
    const reply = await hub.qslManager.getUserStates();
    if (!isCurrent()) return;
    if (!reply) {
      this.closeAfterFailure({ showsError: true });
      return;
    }

    this.drawAll();
    // During an opening `center` is still inactive, so this is skipped and `loadAndShow` scrolls
    // at its end through `showPage`. It matters when progress changes while the levels are in
    // view.
    if (goesToFocus && this.levels.activeInTree) this.track.goToFocus(0.5);
    // A new level unlocks goods, so update the shop.
    if (this.shop.activeInTree) void this.shopPage.refresh();
  }

  /**
   * Closes the window after a failed request. If the connection was lost, it stays open, because the request is
   * repeated after the next login.
   */
  private closeAfterFailure({ showsError = false } = {}): void {
    if (!globalData.loginState) return;
    if (showsError) showErrorCode(undefined);
    this.hide();
  }

  /**
   * Redraws the header, the dots, the levels and the tasks from what the manager holds, without a
   * request of its own. The shop isn't included, since refreshing it fetches its goods.
   */
  @listen_method([EventName.on_qsl_buy, EventName.on_qsl_levelstatechanged, EventName.on_qsl_redpointchange])
  drawAll(): void {
    // Events can arrive before the configuration is loaded. Skipping them loses nothing, because
    // `refreshCommonUI` draws after loading.
    if (!this.node.active || !hub.qslManager.currConfig) return;
    this.setUI();
    this.setRedPoint();
    this.levelPage.draw();
    this.taskPage.draw();
  }

  /**
   * A task page that is out of view can be skipped, because `showPage` refreshes it when its tab
   * is selected. The same holds for the shop below.
   */
  @listen_method(EventName.on_qsl_taskstatechanged)
  on_qsl_taskstatechanged(): void {
    if (this.tasks.activeInTree) void this.taskPage.refresh();
  }

  @listen_method(EventName.on_bag_itemChange)
  on_bag_itemChange(): void {
    if (this.shop.activeInTree) void this.shopPage.refresh();
  }

  private setRedPoint(): void {
    const { levelredpoint, taskredpoint_1, taskredpoint_2, shopredpoint } = hub.qslManager;
    this.level_redPoint.active = levelredpoint > 0;
    // Both groups of tasks share this dot: counts of 0 and 2 add up to 2, so it shows. The task
    // page then marks its own parts.
    this.task_redPoint.active = taskredpoint_1 + taskredpoint_2 > 0;
    this.shop_redPoint.active = shopredpoint > 0;
    this.taskPage.showRedDots();
  }

  @listen_method(EventName.on_qsl_showleveltab)
  on_qsl_showrewardtab(): void {
    this.selectTab(Tab.LEVELS);
  }

  private selectTab(tab: number): void {
    // This only moves the selection without announcing it, so the page has to be switched by the
    // next call.
    this.toggle_group.chooseSilently(tab);
    this.showPage(tab);
  }

  /**
   * Records the tab and activates its page alone. While the season is loading it stops there, so
   * switching tabs sends no requests until `loadAndShow` calls it again.
   */
  private showPage(tab: number, goesToFocus = true): void {
    hub.qslManager.currTabIndex = tab;
    this.levels.active = tab === Tab.LEVELS;
    this.tasks.active = tab === Tab.TASKS;
    this.shop.active = tab === Tab.SHOP;
    if (!this.center.active) return;

    if (tab === Tab.LEVELS && goesToFocus) this.track.goToFocus(0.5);
    if (tab === Tab.TASKS) void this.taskPage.refresh();
    if (tab === Tab.SHOP) void this.shopPage.refresh();
  }

  // ---- the header

  private setUI(): void {
    const { user, currActiveData, currConfig, isAtTopLevel } = hub.qslManager;
    const { user_lv, user_exp } = user;
    // The experience needed is stored with the level to be reached, so a player at level 5 is
    // measured against the row after it. Without a next level the need is 0.
    const requiredExp = hub.qslManager.getNextLevel(user_lv)?.exp ?? 0;
    showLevel(this, { level: user_lv, exp: user_exp, need: requiredExp, isTop: isAtTopLevel });
    this.btn_buylevel.active = !isAtTopLevel;

    // The times arrive in seconds and are formatted from milliseconds, so 1,700,000,000 becomes
    // 1,700,000,000,000. A missing time counts as 0.
    const formatDay = (seconds = 0) => formatDate('M月d日', seconds * 1000);
    const period = `${formatDay(currActiveData?.act_time1)} - ${formatDay(currActiveData?.act_time2)}`;
    this.actTime.text = `<color=#0b5588>活动时间：${period}</c>`;
    // The countdown runs to the end in the season's configuration, while the period above comes
    // from the activity, so the two can differ.
    countDownTo(this, this.leftTime, currConfig?.time_end ?? 0, { write: formatTimeLeft });

    this.showFinalPrize();
  }

  private showFinalPrize(): void {
    const { qslManager } = hub;
    // Only the first item of the reward is presented as the final prize.
    const [prize] = qslManager.packageData(qslManager.currConfig?.finalrewardid);
    const item = D.itemList[prize?.prop_id ?? 0];

    // The prize may be a skin. If it is one for the table, the player can preview it.
    const dress = dressOf(item);
    // Set before the return for a missing item, so that the preview of an earlier prize isn't left
    // available.
    this.dressPrefab = dress?.dressPrefab ?? '';
    this.btn_previewDress.active = dress?.dressType === kOrnamentType.DESKTOP;
    if (!item) return;

    // The preview of a portrait frame is an animation, not a picture.
    const isFrame = dress?.dressType === kOrnamentType.HEAD_FRAME;
    const previewPicture = dress && !isFrame ? pictureOf(dress) : '';
    const hasPreviewPicture = previewPicture.includes('://');
    const picture = hasPreviewPicture ? previewPicture : item.itemIcon;
    void showFittedPicture(this.sp_finalreward, picture, PRIZE_SIZE);
    this.lb_finalreward.text = item.itemName;
  }

  private previewDress(): void {
    // The button is shown for table skins only, so the message is for a table skin without a
    // prefab.
    if (this.dressPrefab) showForm('uiTablePreview', kPreviewFrom.QSL_INHall, { deskName: this.dressPrefab });
    else hub.UiToast.showToast('无法预览');
  }

  override onPlayHideEnd(): void {
    // `LevelPage` makes the same call when its button is pressed, so closing the window ends both
    // pointing-hand hints as if they had been followed.
    for (const hint of ['levelfinger', 'taskfinger'] as const) hub.qslManager.setAnimFinger(hint);
    // Makes the next opening fetch the details again.
    this.parms.detail_data = null;
    // The field is cleared before the call, so a callback that sets a new one doesn't have it
    // wiped afterwards.
    const callback = this.onHideCallBack;
    this.onHideCallBack = null;
    callback?.();
  }
}

/**
 * With at least a day left only the days are written, otherwise hours and minutes: 90,000 seconds
 * give one day, while 11,220 give 3 hours and 7 minutes. At 0 or below, the text says that the
 * activity is over.
 */
function formatTimeLeft(seconds: number): string {
  const { d, dd, hh, mm } = formatTime_obj(seconds);
  const rest = d ? `${dd}天` : `${hh}小时${mm}分`;
  return `<color=#0b5588>${seconds > 0 ? `距离活动结束: ${rest}` : '活动已结束'}</c>`;
}
