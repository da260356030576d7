import { ManagerHelper } from '../../core/cache/ManagerHelper.ts';
import { D } from '../../core/config/D.ts';
import { ActiveType } from '../../core/constants/ActiveType.ts';
import { SCENE_TYPE } from '../../core/constants/SCENE_TYPE.ts';
import { listen_method } from '../../core/events/EventHelper.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import type { NavigationTarget } from '../../core/tools/navigation.ts';
import { successOrNull } from '../../core/tools/replies.ts';
import { showNotOpenYet } from '../../core/tools/showNotOpenYet.ts';
import { withWaitingOverlay } from '../../core/tools/withWaitingOverlay.ts';
import type { ActivityDetail, ActivityEntry } from '../../core/wire/hall/activities.ts';
import { hub } from '../../hub.ts';
import { hideWindows } from '../../ui/forms/hideWindows.ts';
import type { PopupContext } from '../../ui/forms/UiFrmBase.ts';
import { allowPay } from '../pay/allowPay.ts';
import { readJsonText } from '../shared/jsonText.ts';
import * as centre from './activityCentre.ts';
import type { ActBtnData, ButtonsChange, TriggerList } from './activityTypes.ts';
import { getSpecialHide } from './flyBack.ts';
import { checkSpecialRedPoint, getActCollectBtnState, hideUnavailableDot } from './freeCoins.ts';
import { windowOf } from './kinds.ts';
import * as launch from './launch.ts';
import * as loginPopups from './loginPopups.ts';
import { checkAndShowActUi, hasDetailsOrShowWhy, openActivity } from './opening.ts';
import * as platformTasks from './platformTasks.ts';
import {
  doTask,
  getActiveTask,
  isAutomatic,
  openActMainUiByTask,
  openActUiByTask,
  openPopup,
  type Task,
} from './popups.ts';
import { onActivityPush } from './pushes.ts';
import { sceneChecks } from './sceneChecks.ts';
import { buildActivityRequest, numbersToStrings, type Parms } from './situation.ts';

declare module '../../hub.ts' {
  interface Hub {
    activityManager: ReturnType<typeof createActivityManager>;
  }
}

declare module '../../core/events/Events.ts' {
  interface Events {
    [EventName.on_actbtn_visible_change]: [change: ButtonsChange];
  }
}

/** Row of `Client_Config` that lists the types of activities that only sell something. */
const SALES_ROW = 6;
/** Cache key for the details of the activity that hands out the second currency. */
const SECOND_COIN_KEY = '_secondCoin';
/** Values of `maxAgeSeconds` for `fetchCached`. */
const ALWAYS_FETCH = 0;
const KEEP_UNTIL_CLEARED = -1;

/**
 * Fetches the player's activities for a situation (`SCENE_TYPE`) from the server, and shows them as buttons or popups.
 * Only the server knows which ones are available.
 */
class ActivityManager extends ManagerHelper {
  /** The latest data of the activities, by scene and activity ID. */
  readonly actDataMap = new Map<number, Map<number, ActBtnData>>();
  /** The activities that the server last listed for the buttons of each scene. */
  readonly cacheSceneActMap = new Map<number, ActivityEntry[]>();
  /** Which of its alternative texts (`ActivityKind.texts`) each activity's button last showed, by activity ID. */
  readonly buttonVariants = new Map<number, string>();
  /** The activities that still have to open as popups, one after another. */
  taskShowList: Task[] = [];
  /** Server time at which the popups after a login were last due; 0 before the first login. */
  lastCheckActShowTime = 0;
  act_center_list: centre.CentreLists | null = null;
  /** Number of times that all activities were hidden. */
  private hideCount = 0;
  /** Counts the requests for activity buttons, so that a late response never replaces a newer one. */
  private refreshCount = 0;
  /** The number of the request whose activities each scene shows. */
  private readonly shownRefreshIds = new Map<number, number>();
  /**
   * The latest request parameters for the activities of each scene. They are kept because callers that only refresh the
   * buttons don't know all of them.
   */
  private readonly sceneParameters = new Map<number, Parms>();

  // ---- activities of a scene

  /**
   * Fetches the activities that the server offers in the scene. Leaves out sales if nothing may be sold here. Equal
   * calls at the same moment share one request.
   */
  getActiveTriggerList(scene: number = SCENE_TYPE.HALL, parms: Parms = {}): Promise<TriggerList | null> {
    const load = async () => {
      const message = await buildActivityRequest(scene, parms);
      const response = await hub.activityService.getActiveTriggerList(message);
      if (response?.act_list && !allowPay()) response.act_list = withoutSales(response.act_list);
      return response;
    };

    return this.fetchCached('', `getActiveTriggerList_${scene}_${JSON.stringify(parms)}`, load, ALWAYS_FETCH);
  }

  /** Updates the activity buttons of a scene. Returns the activities listed there, or null if the request failed. */
  async checkStaticActive(scene: number = SCENE_TYPE.HALL, overrides: Parms = {}): Promise<ActivityEntry[] | null> {
    const parms = { ...this.sceneParameters.get(scene), ...overrides };
    this.sceneParameters.set(scene, parms);

    const refreshId = ++this.refreshCount;
    const response = await this.getActiveTriggerList(scene, parms);
    if (!response) return null;

    // Responses can arrive in another order than they were requested.
    const shownRefreshId = this.shownRefreshIds.get(scene) ?? 0;
    if (refreshId > shownRefreshId) {
      this.shownRefreshIds.set(scene, refreshId);
      this.updateButtons(scene, response.act_list);
    }

    if (response.act_list) return response.act_list;

    // A successful response without a list means that there are no activities.
    return successOrNull(response) ? [] : null;
  }

  /** Stores the activities of the scene, and sends them to the bars that show them as buttons. */
  private updateButtons(scene_id: number, activities: ActivityEntry[] | undefined): void {
    if (activities) this.cacheSceneActMap.set(scene_id, activities);
    const dataMap = activities ? this.packageDatas(activities, scene_id) : new Map<number, ActBtnData>();
    const sortArr = (activities ?? []).map(({ act_type }) => act_type);
    eventMananger.sendEvent(EventName.on_actbtn_visible_change, { dataMap, scene_id, sortArr });
  }

  /** Creates the data of a scene's activities and stores it in `actDataMap`. */
  packageDatas(activities: ActivityEntry[], scene_id: number, popAfterJoin = 0): Map<number, ActBtnData> {
    const dataMap = new Map<number, ActBtnData>();
    for (const activity of activities) {
      const { canGet = true } = activity;
      dataMap.set(activity.act_id, { ...createButtonData(activity, scene_id), canGet, doNext: !!popAfterJoin });
    }

    this.actDataMap.set(scene_id, dataMap);
    return dataMap;
  }

  getBtnData(scene: number, actId: number): ActBtnData | undefined {
    return this.actDataMap.get(scene)?.get(actId);
  }

  getBtnDataByType(scene: number, type: number): ActBtnData | undefined {
    return [...(this.actDataMap.get(scene)?.values() ?? [])].find((entry) => entry.type === type);
  }

  // ---- single activities

  /**
   * Returns the first activity of a type that is currently available in the scene. Returns null if there is none, and
   * undefined if there was no response.
   */
  async getActiveInfoByScence(scene: number, type: number, _subType?: number, parms?: Parms) {
    const response = await this.getActiveTriggerList(scene, parms);
    if (!response) return undefined;
    return response.act_list?.find(({ act_type }) => act_type === type) ?? null;
  }

  getActivityDetailInfo(scene: number, type: number, subType?: number) {
    return this.getActivityDetailInfoByExtra(scene, type, subType);
  }

  async getActivityDetailInfoByExtra(scene: number, type: number, subType?: number, parms: Parms = {}) {
    const activity = await this.getActiveInfoByScence(scene, type, subType, parms);
    return activity && hub.activityService.getActiveDetail(activity.act_id, numbersToStrings(parms));
  }

  get secondCoinDetailInfo(): ActivityDetail | null {
    return this.getMapData(SECOND_COIN_KEY) ?? null;
  }

  /**
   * Returns the details of the activity that hands out the second currency. They are cached; if `mode` is -1, they are
   * fetched again.
   */
  getSecondCoinDetailInfo(mode = 0): Promise<ActivityDetail | null> {
    const load = () => this.getActivityDetailInfo(SCENE_TYPE.LEAVING_COIN_ROOM, ActiveType.ActTypeSecondCoin);
    return this.fetchCached('', 'secondCoin', load, mode === -1 ? ALWAYS_FETCH : KEEP_UNTIL_CLEARED);
  }

  // ---- popups

  /**
   * Opens the available activities of the scene as popups, one after another. Resolves to true once the first one is
   * open, or to false if none could be opened. After true, an event reports at the end whether the player bought
   * something in one of them.
   *
   * If a hand has begun in the meantime, nothing opens. The result is true nevertheless, because callers would otherwise
   * open something else over the first tiles, such as the shop.
   */
  async checkActiveShow(scene: number = SCENE_TYPE.HALL, parms: Parms = {}): Promise<boolean> {
    const isHidden = this.trackHiding();
    // Popups that open without a request wait until the player is back in the hall.
    const hasHandBegun = () => isHidden() && !isAutomatic(scene);

    const response = await this.getActiveTriggerList(scene, parms);
    void launch.checkGetOldUser();
    if (hasHandBegun()) return true;
    if (!response?.act_list?.length) return false;

    const dataMap = this.packageDatas(response.act_list, scene, response.pop_after_join);
    const entries = [...dataMap.values()];
    for (const entry of entries) entry.parms = numbersToStrings(parms);

    const isAnyShown = await this.showPopups(entries);
    return isAnyShown || hasHandBegun();
  }

  private showPopups(entries: ActBtnData[]): Promise<boolean> {
    this.clearTaskShowList();
    this.taskShowList = entries.map(getActiveTask).filter((task) => task !== null);
    return doTask(this.taskShowList, entries[0]!.scene_id);
  }

  /** Cancels the activity popups that are still to be shown. The current one stays open. */
  clearTaskShowList(): void {
    this.taskShowList.length = 0;
  }

  /**
   * Closes all activity windows and cancels the popups that are still to be shown. Called by tables, for example at the
   * start of a hand, so that no activity covers the table.
   */
  hideAllActUi(): void {
    this.clearTaskShowList();
    this.hideCount++;

    for (const [name, { script }] of hub.uiManager.getLoadedUi()) {
      // Only the windows of activities have this field.
      const showsActivity = 'isGotReward' in script;
      if (showsActivity && hub.uiManager.getUIVisible(name)) hub.uiManager.HideFrm(name, false);
    }
    // An activity's rules open in a window of their own.
    hideWindows('UiActRule', 'UiActRule_CJ');
  }

  /**
   * Returns a function that tells whether all activities have been hidden since this call. An activity that was still
   * loading then doesn't open.
   */
  trackHiding(): () => boolean {
    const previousCount = this.hideCount;
    return () => this.hideCount !== previousCount;
  }

  // ---- clearing caches

  /** Clears the activity's cached details, so that its window fetches them again the next time it opens. */
  clearDetailCache(actId: number): void {
    for (const entries of this.actDataMap.values()) {
      const entry = entries.get(actId);
      if (entry) entry.detail_data = null;
    }
    if (this.secondCoinDetailInfo?.act_id === actId) this.deleteMapData(SECOND_COIN_KEY);
  }

  /** Does the same as `clearDetailCache`. Unused so far; windows can call it when their activity ends. */
  removeCache(actId: number): void {
    this.clearDetailCache(actId);
  }

  clearActDataMap(): void {
    this.actDataMap.clear();
  }

  override on_account_change(): void {
    super.on_account_change();
    this.clearActDataMap();
    this.clearTaskShowList();
    this.cacheSceneActMap.clear();
    this.buttonVariants.clear();
    this.sceneParameters.clear();
    this.act_center_list = null;
    this.lastCheckActShowTime = 0;
  }

  // ---- events

  @listen_method(EventName.on_sys_login)
  on_sys_login(): void {
    launch.checkPullNewOver();
  }

  @listen_method(EventName.on_sys_show)
  on_sys_show(): void {
    void launch.checkTaskOver();
  }

  @listen_method(EventName.on_deal_hallmsg)
  on_deal_hallmsg(id: number, message: unknown): void {
    onActivityPush(id, message);
  }

  @listen_method(EventName.on_act_redpoint_refresh)
  on_act_redpoint_refresh(actId: number): void {
    hideUnavailableDot(actId);
  }

  @listen_method(EventName.on_town_enterself)
  on_town_enterself(): void {
    void this.checkStaticActive(SCENE_TYPE.TOWN);
  }

  /**
   * Opens the activity that a link leads to. If the link contains no activity ID, it opens the first activity of the
   * link's type in the link's scene.
   */
  @listen_method(EventName.on_navToAct)
  async on_navToAct({ act_id = 0, act_type = 0, scene_id = SCENE_TYPE.HALL }: NavigationTarget): Promise<void> {
    const isHidden = this.trackHiding();
    const activity = act_id ? { act_id } : await this.getActiveInfoByScence(scene_id, act_type);
    const detail_data = activity && (await hub.activityService.getActiveDetail(activity.act_id));
    if (isHidden() || !hasDetailsOrShowWhy(detail_data)) return;

    const entry = { ...createButtonData(detail_data, scene_id), detail_data };
    const hasOwnWindow = !!windowOf(entry.type, readJsonText(detail_data.act_data) ?? {});
    if (hasOwnWindow) {
      void openActivity(entry);
      return;
    }

    // Some activities, such as notices, are only shown as pages of the activity center.
    const page = await withWaitingOverlay(openActMainUiByTask(entry));
    if (isHidden()) return;
    if (page) openPopup(page);
    // Without the list of pages, the player has already seen an error.
    else if (this.act_center_list) showNotOpenYet();
  }

  /** Called when the server recommends an activity to the player. Opens it. */
  @listen_method(EventName.on_actpush_shushu)
  on_actpush_shushu(push: PopupContext): void {
    const { act_id = 0, act_type = 0 } = push;
    const entry = { ...createButtonData({ act_id, act_type }, SCENE_TYPE.NONE), shushuActData: push };
    const task = getActiveTask(entry);
    if (task) void doTask([task], entry.scene_id);
  }
}

function withoutSales(activities: ActivityEntry[]): ActivityEntry[] {
  const salesTypes = D.Client_Config[SALES_ROW]?.globalArry ?? [];
  return activities.filter(({ act_type }) => !salesTypes.includes(act_type));
}

function createButtonData(activity: Pick<ActivityEntry, 'act_id' | 'act_type'>, scene_id: number): ActBtnData {
  const { act_id, act_type } = activity;
  return { act_id, type: act_type, scene_id, canshow: true, canGet: true, doNext: false };
}

export const createActivityManager = () =>
  Object.assign(new ActivityManager(), {
    checkAndShowActUi,
    getSpecialHide,
    getActiveTask,
    doTask,
    openActUiByTask,
    openActMainUiByTask,
    ...sceneChecks,
    ...loginPopups,
    ...launch,
    ...platformTasks,
    ...centre,
    getActCollectBtnState,
    checkSpecialRedPoint,
  });
