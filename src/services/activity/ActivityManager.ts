import { ManagerHelper } from '../../core/cache/ManagerHelper.ts';
import { D } from '../../core/config/D.ts';
import { ActiveType } from '../../core/constants/ActiveType.ts';
import { SCENE_TYPE } from '../../core/constants/SCENE_TYPE.ts';
import { listen_method } from '../../core/events/EventHelper.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import type { ActivityDetail, ActivityEntry } from '../../core/wire/hall/activities.ts';
import { hub } from '../../hub.ts';
import type { PopupContext } from '../../ui/forms/UiFrmBase.ts';
import { allowPay } from '../pay/allowPay.ts';
import * as centre from './activityCentre.ts';
import type { ActBtnData, ButtonsChange, TriggerList } from './activityTypes.ts';
import { getSpecialHide } from './flyBack.ts';
import { checkSpecialRedPoint, getActCollectBtnState } from './freeCoins.ts';
import * as launch from './launch.ts';
import * as loginPopups from './loginPopups.ts';
import { checkAndShowActUi, openActivity } from './opening.ts';
import * as platformTasks from './platformTasks.ts';
import { doTask, getActiveTask, openActMainUiByTask, openActUiByTask, type Task } from './popups.ts';
import { onActivityPush } from './pushes.ts';
import { sceneChecks } from './sceneChecks.ts';
import { inTexts, type Parms, situation } from './situation.ts';

declare module '../../hub.ts' {
  interface Hub {
    activityManager: ReturnType<typeof createActivityManager>;
  }
}

/** Row of `Client_Config` with the types of activities that only sell. */
const SELLING = 6;
/** Where its detail is kept. */
const SECOND_COIN = '_secondCoin';

/**
 * Asks the server what activities a situation (`SCENE_TYPE`) has for the player, and makes buttons or popups of them.
 * Only the server knows which there are.
 */
export class ActivityManager extends ManagerHelper {
  /** By scene and activity: what buttons and popups were last made of. */
  readonly actDataMap = new Map<number, Map<number, ActBtnData>>();
  /** By scene: the activities that its buttons show. */
  readonly cacheSceneActMap = new Map<number, ActivityEntry[]>();
  /** The popups still to come. */
  taskShowList: Task[] = [];
  /** Server time; 0 before the first popups of a login. */
  lastCheckActShowTime = 0;
  act_center_list: centre.CentreLists | null = null;
  /** Counts how often all activities were hidden; a popup that still loads then doesn't open any more. */
  hidings = 0;
  /** Counts the refreshes of a scene's buttons, so that an answer never replaces a newer one. */
  private asked = 0;
  private readonly answered = new Map<number, number>();
  /** By scene: what was last said of the situation. Who only wants its buttons refreshed knows less. */
  private readonly situations = new Map<number, Parms>();

  // ---- what a scene has

  getActiveTriggerList(scene: number = SCENE_TYPE.TYPE_5, parms: Parms = {}): Promise<TriggerList | null> {
    const ask = async () => {
      const reply = await hub.activityService.getActiveTriggerList(await situation(scene, parms));
      const unsold = allowPay() ? [] : (D.Client_Config[SELLING]?.globalArry ?? []);
      if (reply?.act_list) reply.act_list = reply.act_list.filter(({ act_type }) => !unsold.includes(act_type));
      return reply;
    };
    return this.cached('', `getActiveTriggerList_${scene}`, ask, 0);
  }

  /** Refreshes the scene's buttons. Null when the server doesn't list any activities. */
  async checkStaticActive(scene: number = SCENE_TYPE.TYPE_5, more: Parms = {}): Promise<ActivityEntry[] | null> {
    const parms = { ...this.situations.get(scene), ...more };
    this.situations.set(scene, parms);
    const turn = ++this.asked;
    const reply = await this.getActiveTriggerList(scene, parms);
    const list = reply?.act_list ?? null;
    if (!reply || turn < (this.answered.get(scene) ?? 0)) return list;
    this.answered.set(scene, turn);
    const dataMap = list ? this.packageDatas(list, scene, 0) : new Map<number, ActBtnData>();
    if (list) this.cacheSceneActMap.set(scene, list);
    const change: ButtonsChange = { dataMap, scene_id: scene, sortArr: list?.map(({ act_type }) => act_type) ?? [] };
    eventMananger.sendEvent(EventName.on_actbtn_visible_change, change);
    return list;
  }

  /** Also keeps them as the scene's. */
  packageDatas(list: ActivityEntry[], scene_id: number, popAfterJoin = 0): Map<number, ActBtnData> {
    const datas = list.map(({ act_id, act_type, canGet = true }): [number, ActBtnData] => [
      act_id,
      { act_id, type: act_type, scene_id, canshow: true, canGet, doNext: !!popAfterJoin },
    ]);
    const dataMap = new Map(datas);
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

  /** The first of a type that the scene has now. */
  async getActiveInfoByScence(scene: number, type: number, _subType?: number, parms?: Parms) {
    const reply = await this.getActiveTriggerList(scene, parms);
    return reply?.act_list?.find(({ act_type }) => act_type === type) ?? null;
  }

  getActivityDetailInfo(scene: number, type: number, subType?: number) {
    return this.getActivityDetailInfoByExtra(scene, type, subType);
  }

  async getActivityDetailInfoByExtra(scene: number, type: number, subType?: number, parms: Parms = {}) {
    const found = await this.getActiveInfoByScence(scene, type, subType, parms);
    return found && hub.activityService.getActiveDetail(found.act_id, inTexts(parms));
  }

  get secondCoinDetailInfo(): ActivityDetail | null {
    return this.getMapData(SECOND_COIN) ?? null;
  }

  /** As it was last told; -1 asks anew. */
  getSecondCoinDetailInfo(mode = 0): Promise<ActivityDetail | null> {
    const ask = () => this.getActivityDetailInfo(SCENE_TYPE.TYPE_42, ActiveType.ActTypeSecondCoin);
    return this.cached('', 'secondCoin', ask, mode === -1 ? 0 : -1);
  }

  // ---- popups

  /** True once the first popup is open, and then one event tells how they ended; false when there is none. */
  async checkActiveShow(scene: number = SCENE_TYPE.TYPE_5, parms: Parms = {}): Promise<boolean> {
    const reply = await this.getActiveTriggerList(scene, parms);
    void launch.checkGetOldUser();
    if (!reply?.act_list?.length) return false;
    const datas = [...this.packageDatas(reply.act_list, scene, reply.pop_after_join).values()];
    return this.showPopups(datas.map((data) => Object.assign(data, { parms: inTexts(parms) })));
  }

  private showPopups(datas: ActBtnData[]): Promise<boolean> {
    this.clearTaskShowList();
    this.taskShowList = datas.map(getActiveTask).filter((task) => task !== null);
    return doTask(this.taskShowList, datas[0]!.scene_id);
  }

  /** None of the popups still to come follows the one on the screen. */
  clearTaskShowList(): void {
    this.taskShowList.length = 0;
  }

  /** For tables: nothing of it may cover the new hand. */
  hideAllActUi(): void {
    this.clearTaskShowList();
    this.hidings++;
    for (const [name, { script }] of hub.uiManager.getLoadedUi()) {
      if ('isGotReward' in script && hub.uiManager.getUIVisible(name)) hub.uiManager.HideFrm(name, false);
    }
  }

  // ---- forgetting

  /** The activity's next window asks the server again. */
  clearDetailCache(actId: number): void {
    for (const datas of this.actDataMap.values()) {
      const entry = datas.get(actId);
      if (entry) entry.detail_data = null;
    }
    if (this.secondCoinDetailInfo?.act_id === actId) this.deleteMapData(SECOND_COIN);
  }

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
    this.situations.clear();
    this.act_center_list = null;
    this.lastCheckActShowTime = 0;
  }

  // ---- what happens around it

  @listen_method(EventName.on_sys_login)
  on_sys_login(): void {
    launch.checkPullNewOver();
  }

  @listen_method(EventName.on_sys_show)
  on_sys_show(): void {
    void launch.checkTaskOver();
  }

  @listen_method(EventName.on_deal_hallmsg)
  on_deal_hallmsg(id: number, message: any): void {
    onActivityPush(id, message);
  }

  @listen_method(EventName.on_town_enterself)
  on_town_enterself(): void {
    void this.checkStaticActive(SCENE_TYPE.TYPE_25);
  }

  /** A way through the game leads to an activity: by its id, or as the first of a type that a scene has. */
  @listen_method(EventName.on_navToAct)
  async on_navToAct({ act_id = 0, act_type = 0, scene_id = SCENE_TYPE.TYPE_5 }: NavigationTarget): Promise<void> {
    const found = act_id ? { act_id } : await this.getActiveInfoByScence(scene_id, act_type);
    const detail_data = found && (await hub.activityService.getActiveDetail(found.act_id));
    if (detail_data) void openActivity({ ...entryOf(detail_data, scene_id), detail_data });
    else hub.UiToast.showToast('活动已结束');
  }

  /** The operator asks players to look at an activity. */
  @listen_method(EventName.on_actpush_shushu)
  on_actpush_shushu(push: PopupContext): void {
    const { act_id = 0, act_type = 0 } = push;
    const entry = { ...entryOf({ act_id, act_type }, SCENE_TYPE.TYPE_0), shushuActData: push };
    const task = getActiveTask(entry);
    if (task) void doTask([task], entry.scene_id);
  }
}

interface NavigationTarget {
  act_id?: number;
  act_type?: number;
  scene_id?: number;
}

const entryOf = ({ act_id, act_type }: Pick<ActivityEntry, 'act_id' | 'act_type'>, scene_id: number): ActBtnData => ({
  act_id,
  type: act_type,
  scene_id,
  canshow: true,
  canGet: true,
  doNext: false,
});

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
