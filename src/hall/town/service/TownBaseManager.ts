import { ageInSeconds } from '../../../core/cache/ageInSeconds.ts';
import { D } from '../../../core/config/D.ts';
import { FunctionType } from '../../../core/config/FunctionType.ts';
import { onOffManager } from '../../../core/config/OnOffManager.ts';
import { EventHelper, listen_method } from '../../../core/events/EventHelper.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { successOrNull, successOrShowFailure, successOrShowRefusal } from '../../../core/tools/replies.ts';
import { retryUntilReply } from '../../../core/tools/retryUntilReply.ts';
import { trackLatestTap } from '../../../core/tools/taps.ts';
import { withWaitingOverlay } from '../../../core/tools/withWaitingOverlay.ts';
import type { TargetTown } from '../../../core/wire/hall/town.ts';
import type { HallContent, HallReply } from '../../../core/wire/hallMessages.ts';
import { handlePush } from '../../../core/wire/pushes.ts';
import { clock, type Stop } from '../../../engine/clock.ts';
import { hub } from '../../../hub.ts';
import { openForm } from '../../../ui/forms/showForm.ts';
import { entryRefusal } from '../rules/entry.ts';
import { TownAction, TownChangeType } from '../rules/kinds.ts';
import { applyChanges, completeStreet, emptyStreet, withinStreets } from '../rules/streets.ts';
import { TaskRequest, taskStatusOf } from '../rules/tasks.ts';
import type { Visit } from '../visit/Visit.ts';
import { type FriendEntry, type FriendPage, friendEntry } from './friends.ts';
import { TownCache } from './TownCache.ts';
import { TownData } from './TownData.ts';
import { TownRecord } from './TownRecord.ts';
import { townPushHandlers } from './townPushes.ts';
import { townService } from './townService.ts';

declare module '../../../hub.ts' {
  interface Hub {
    townBaseManager: TownBaseManager;
  }
}

declare module '../../../core/events/Events.ts' {
  interface Events {
    on_town_build_change_tohall: [];
    on_town_madal_change: [];
  }
}

/** Maximum time that work on one building prevents work on the others, in seconds. */
const LOCK_TIME = 25;
const MAX_LOADING_TIME = 10;

interface CachedTown {
  town: TownData;
  /** When the town was last fetched, in milliseconds; 0 if that hasn't been done yet or the data is outdated. */
  time: number;
  /** The request that is in progress, shared by all callers. */
  request: Promise<void> | null;
}

/** Holds the data of the player's own town, and opens this town and the towns of other players. */
export class TownBaseManager extends TownCache {
  readonly record = new TownRecord();
  private readonly towns = new Map<number, CachedTown>();
  private unlock: Stop | null = null;

  wake(): Stop {
    return EventHelper.listen(this);
  }

  // ---- the player's own town

  getLocalTownData(uid: number): TownData {
    return this.cachedEntry(uid).town;
  }

  /**
   * Returns the player's own town. Data older than `maxAge` seconds is fetched again; with a negative `maxAge`, data of
   * any age is returned. If the request fails, the previous data is returned.
   */
  async townInfo(maxAge = -1): Promise<TownData> {
    const entry = this.cachedEntry(globalData.myUid);
    const isLoaded = entry.time > 0;
    const acceptsAnyAge = maxAge < 0;
    const isRecent = ageInSeconds(entry.time) < maxAge;
    if (isLoaded && (acceptsAnyAge || isRecent)) return entry.town;

    // If a request is already in progress, wait for that one.
    entry.request ??= townService.getTownInfo().then((reply) => updateTown(entry, reply));
    await entry.request;

    return entry.town;
  }

  /**
   * Returns the player's own town, or null while the town feature is locked. Data older than `maxAge` seconds is
   * fetched again.
   */
  async getMyTownBaseInfo(maxAge = 60): Promise<TownData | null> {
    return onOffManager.checkFunctionOpen(FunctionType.town) ? this.townInfo(maxAge) : null;
  }

  /**
   * Fetches how full the vault of the player's town is. Returns null if the town is still locked or the request failed.
   */
  async checkGoldBox(): Promise<HallReply<'getVault'> | null> {
    if (!onOffManager.checkFunctionOpen(FunctionType.town)) return null;

    const town = this.getLocalTownData(globalData.myUid);
    const response = successOrNull(await townService.getGoldNum());
    if (!response) return null;

    town.rest_fish_times = response.rest_fish_times;
    town.vip_gold_add = response.vip_gold_add;
    town.gold_coins_store = { capacity: response.capacity, gold_coins_num: response.gold_coins_num };
    eventMananger.sendEvent(EventName.on_town_build_change_tohall);

    return response;
  }

  /** Opens the player's own town on the map, after fetching its data if it is missing or outdated. */
  async enterSelfTown(): Promise<void> {
    // Returns false once the player has tapped to open another window.
    const isCurrent = trackLatestTap();
    const entry = this.cachedEntry(globalData.myUid);
    if (!entry.time) {
      const hideWaiting = hub.UiWaiting.showWaiting('资源加载中...', MAX_LOADING_TIME);
      await this.townInfo();
      hideWaiting();
    }

    if (!isCurrent()) return;

    // Without the town's data, or if its window can't be loaded, the player returns to the hall.
    const isLoaded = entry.time > 0;
    const form = isLoaded ? await openForm('UiCityMain') : null;
    if (!form && isCurrent()) returnToHall();
  }

  /** True while work on a building is in progress. No other work can start until the result has been shown. */
  get isLevelupOrRepair(): boolean {
    return !!this.unlock;
  }

  /**
   * Locks or unlocks work on buildings. The lock also ends after `LOCK_TIME`, because the push message that ends it may
   * get lost.
   */
  set isLevelupOrRepair(isWorking: boolean) {
    this.unlock?.();
    this.unlock = isWorking ? clock.after(1000 * LOCK_TIME, () => this.endWork()) : null;
  }

  /** Push messages are missed while the connection is lost, so the town and its notices have to be fetched again. */
  @listen_method(EventName.on_sys_login)
  on_sys_login(): void {
    this.isReqNotice = false;
    this.endWork();
    this.markTownOutdated();
  }

  /**
   * Makes the next call of `townInfo` fetch the player's own town again. Also called at midnight, because each day
   * begins with new defense cards.
   */
  @listen_method(EventName.on_new_day)
  markTownOutdated(): void {
    const entry = this.towns.get(globalData.myUid);
    if (entry) entry.time = 0;
  }

  endWork(): void {
    this.isLevelupOrRepair = false;
  }

  /** Applies a push message about changed buildings, and updates the number of stars in the street. */
  setChangeData(push: HallContent<'buildingsChanged'>): void {
    const town = this.getLocalTownData(globalData.myUid);
    const isStreetCompleted = push.change_type === TownChangeType.STREET_COMPLETED;
    const starsToComplete = town.total_grade;
    town.user_grade = isStreetCompleted ? starsToComplete : push.new_user_grade;
    town.building_info = applyChanges(town.building_info, push.building_change);
    eventMananger.sendEvent(EventName.on_town_build_change_tohall);
  }

  /** Starts the next street. After the last street, all of its buildings stay complete. */
  setChangeData_LevelUp(push: HallContent<'buildingsChanged'>): void {
    const { new_city_grade: nextStreet = 0, new_total_grade: starsNeeded = 0 } = push;
    const town = this.getLocalTownData(globalData.myUid);
    const wasLastStreet = !D.cityList[nextStreet];
    if (wasLastStreet) {
      town.building_info = completeStreet(town.city_grade);
      return;
    }

    town.building_info = emptyStreet(nextStreet);
    town.user_grade = 0;
    town.total_grade = starsNeeded;
    town.city_grade = nextStreet;
  }

  // ---- other towns

  /**
   * Opens another player's town for an action, such as a raid. If the action isn't possible there, only shows why.
   * `page` and `rank` say where the player has found the town (see `Arrival`).
   */
  async enterOtherTown(action: TownAction, uid: number, page: FriendPage = 0, rank = -1, guideStep = 0): Promise<void> {
    // Use the same view for other towns as for the player's own town, if that is open.
    const window = hub.uiManager.getUIVisible('uitownmain') ? 'UiTownOther' : 'UiCityOther';
    const hideWaiting = hub.UiWaiting.showWaiting('资源加载中...', MAX_LOADING_TIME);
    try {
      const town = successOrShowFailure(await townService.getTargetTownInfo(uid));
      if (!town) return;

      // If the response to a missile was lost, the player may already have paid for it. They can then enter even
      // without another missile, or if no building is left to attack.
      const isMissilePaid = action === TownAction.ATTACK && this.announcedTargets[action] === uid;
      const canEnter = isMissilePaid || this.checkEnterCondition(action, town);
      if (!canEnter) return;

      const form = (await openForm(window)) as Visit | null;
      void form?.initScene({ uid, action, town, page, rank, guideStep });
    } finally {
      hideWaiting();
    }
  }

  /** Returns whether the player may enter the town; otherwise shows the reason why not. */
  checkEnterCondition(action: TownAction, town: TargetTown): boolean {
    const visits = this.getLocalTownData(globalData.myUid).rest_fish_times;
    const count = (item: number) => hub.userBagManager.getValidItemCountById(item);
    const refusal = entryRefusal(action, town, { visits, count });
    if (refusal) hub.UiToast.showToast(refusal, 1.5);
    return !refusal;
  }

  /** Shows another player's town in the window that is already open. */
  async enterOtherTownImmediately(form: Visit, uid: number, rank: number): Promise<void> {
    const town = successOrShowFailure(await withWaitingOverlay(townService.getTargetTownInfo(uid)));
    if (town) void form.initScene({ uid, action: TownAction.LOOK, town, rank });
  }

  /**
   * Returns one of the lists of players whose towns can be entered, or null if the request failed. A list with entries
   * is kept until the player's own town is opened again.
   */
  async getFriends(page: FriendPage): Promise<FriendEntry[] | null> {
    // If the lists are reset while the request is running, its result doesn't go into the new ones.
    const lists = this.myFriendList;
    const known = lists[page]!;
    if (known.length) return known;

    const listNumber = page + 1;
    const response = successOrNull(await townService.getFriendUserList(listNumber));
    if (!response) return null;

    const entries = response.list.map((friend, index) => friendEntry(friend, index, page));
    lists[page] = entries;

    return entries;
  }

  // ---- notices, tasks and medals

  /**
   * Fetches the notices about other players' actions in the player's own town. Returns null if the request failed. If
   * the server has refused it, the player is only told why if `showsRefusal` is true.
   */
  async askNotices({ showsRefusal = false } = {}): Promise<HallReply<'getTownNotices'> | null> {
    const reply = await townService.getTownNoticeList();
    const response = showsRefusal ? successOrShowRefusal(reply) : successOrNull(reply);
    if (!response) return null;
    this.noticeLst = response.list.sort((a, b) => b.op_time - a.op_time);
    this.isReqNotice = true;
    return response;
  }

  /**
   * True if another player has been in the player's town since the player last read the notices, even while the player
   * was offline.
   */
  async hasNews(): Promise<boolean> {
    if (!this.isReqNotice) await this.askNotices();
    return this.newestNotice > this.newestRead;
  }

  markNoticesRead(): void {
    const newest = Math.max(this.newestNotice, this.newestRead);
    this.record.noticesRead = { ...this.record.noticesRead, [globalData.myUid]: newest };
  }

  private get newestRead(): number {
    return this.record.noticesRead[globalData.myUid] ?? 0;
  }

  private get newestNotice(): number {
    return this.noticeLst[0]?.op_time ?? 0;
  }

  /** Returns the state of the daily tasks (see `taskStatusOf`), and claims their reward if requested. */
  async checkTownTask(taskRequest: 0 | 1) {
    const sendRequest = () => townService.getTownTaskInfo(taskRequest);
    if (taskRequest === TaskRequest.FETCH) return taskStatusOf(await retryUntilReply(sendRequest));
    return taskStatusOf(successOrShowFailure(await withWaitingOverlay(sendRequest())));
  }

  /** Fetches the medals again and notifies their windows. */
  async medalChange(): Promise<void> {
    const response = successOrNull(await townService.getTownMedalList());
    if (!response) return;
    this.medalLst = response.medal;
    eventMananger.sendEvent(EventName.on_town_madal_change);
  }

  @listen_method(EventName.on_deal_hallmsg)
  on_deal_hallmsg(id: number, push: unknown): void {
    handlePush(townPushHandlers(this), id, push);
  }

  @listen_method(EventName.on_account_change)
  on_account_change(): void {
    this.endWork();
    this.towns.clear();
    Object.assign(this, new TownCache());
  }

  /** Returns what is known about a player's own town. Until the first response, this is an empty town. */
  private cachedEntry(uid: number): CachedTown {
    const cached = this.towns.get(uid);
    if (cached) return cached;

    const entry: CachedTown = { town: new TownData(), time: 0, request: null };
    this.towns.set(uid, entry);
    // Set this last: it sends an event whose listeners look up the town.
    entry.town.uid = uid;

    return entry;
  }
}

/** Ends the request for a town. If the request has succeeded, copies the server's data to the town. */
function updateTown(entry: CachedTown, reply: HallReply<'getOwnTown'> | null): void {
  entry.request = null;
  const response = successOrNull(reply);
  if (!response) return;

  // `ret` and `err_id` only say whether the request has succeeded.
  const { ret, err_id, ...town } = response;
  // Once everything is built, the player has all stars.
  const total_grade = D.cityList[town.city_grade] ? town.total_grade : town.user_grade;
  // The town sends an event for each field that is set here.
  Object.assign(entry.town, { ...withinStreets(town), total_grade });
  entry.time = clock.now();
}

/**
 * Tells the player that the town can't be opened. Players who come from a table or from the friend rooms have nothing
 * else on the screen, so the hall opens for them.
 */
function returnToHall(): void {
  const showReason = () => hub.UiToast.showToast('小镇暂时进不去，请稍后再试');
  if (hub.uiManager.getUIVisible('UiHallMain')) showReason();
  else void hub.scenceManager.enter_hall(showReason);
}
