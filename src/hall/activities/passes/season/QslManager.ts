import { AppConfig } from '../../../../core/config/AppConfig.ts';
import { D } from '../../../../core/config/D.ts';
import { listen_method } from '../../../../core/events/EventHelper.ts';
import { eventMananger } from '../../../../core/events/EventMananger.ts';
import { EventName } from '../../../../core/events/EventName.ts';
import { globalData } from '../../../../core/state/GlobalData.ts';
import { serverTime } from '../../../../core/tools/serverTime.ts';
import { ClaimState } from '../../../../core/wire/ClaimState.ts';
import type { ActivityDetail } from '../../../../core/wire/hall/activities.ts';
import { Hall } from '../../../../core/wire/hallMessages.ts';
import type { Prop } from '../../../../core/wire/Prop.ts';
import { isPush } from '../../../../core/wire/pushes.ts';
import { storage } from '../../../../engine/storage.ts';
import type { ActBtnData } from '../../../../services/activity/activityTypes.ts';
import { mergeProps } from '../../../../services/player/items.ts';
import { readJsonText } from '../../../../services/shared/jsonText.ts';
import { showAndSetUp, showForm } from '../../../../ui/forms/showForm.ts';
import type { GoodsRow } from '../../../../ui/shop/goods.ts';
import type { GradedTask } from '../../taskPages/gradedTasks.ts';
import { PassManager } from '../PassManager.ts';
import { type Level, Track } from '../track/levels.ts';
import { qslService } from './qslService.ts';
import { SeasonDots } from './SeasonDots.ts';
import {
  DAILY_TASKS,
  daysLeft,
  NO_PROGRESS,
  type SeasonConfig,
  type SeasonLevel,
  type SeasonUser,
  seasonLevels,
  sortedRewardOf,
  sortItems,
} from './season.ts';

declare module '../../../../hub.ts' {
  interface Hub {
    qslManager: QslManager;
  }
}

declare module '../../../../core/events/Events.ts' {
  interface Events {
    on_qsl_levelstatechanged: [];
    on_qsl_taskstatechanged: [];
  }
}

const SEASON_PASS_MODULE = 925;

/** Names of the hints: fingers that point at a button until the player has used it or closed the window. */
type Hint = 'levelfinger' | 'taskfinger';

/** The season pass: its configuration, the player's progress, and how many rewards are waiting. */
export class QslManager extends PassManager {
  /** The activity's details, as last loaded by the window. */
  currActiveData: ActivityDetail | null = null;
  currConfig: SeasonConfig | null = null;
  currUserData: SeasonUser | null = null;
  /** The daily tasks of the season pass, and the harder ones. */
  currTaskList_1: GradedTask[] = [];
  currTaskList_2: GradedTask[] = [];
  /**
   * The selected page (0 levels, 1 tasks, 2 shop), and the selected tasks (`DAILY_TASKS`, or 2 for the harder ones).
   */
  currTabIndex = 0;
  currSubIndex = DAILY_TASKS;
  levelredpoint = 0;
  taskredpoint_1 = 0;
  taskredpoint_2 = 0;
  shopredpoint = 0;
  /** The id of the current season pass activity; 0 while it isn't known. */
  private actId = 0;
  private readonly seasonDots = new SeasonDots(this);

  // ---- current state

  get currGoodsInfo(): GoodsRow | undefined {
    return D.shopGoods[this.currConfig?.shopid ?? 0];
  }

  protected get endTime(): number {
    return this.currConfig?.time_end ?? 0;
  }

  get currLevelList(): SeasonLevel[] {
    return this.currConfig?.levellist ?? [];
  }

  get user(): Readonly<SeasonUser> {
    return this.currUserData ?? NO_PROGRESS;
  }

  get levels(): Level[] {
    return seasonLevels(this.currLevelList, this.user);
  }

  get isBuy(): boolean {
    return this.user.isbuy === 1;
  }

  /** Called when the window gets the activity's details. */
  setActivity(detail: ActivityDetail): void {
    this.currActiveData = detail;
    this.setConfig(detail.act_id, readJsonText<SeasonConfig>(detail.act_data));
  }

  resetData(): void {
    this.currActiveData = this.currConfig = null;
    this.currTabIndex = 0;
    this.currSubIndex = DAILY_TASKS;
  }

  override on_account_change(): void {
    super.on_account_change();
    this.resetData();
    this.currUserData = null;
    this.currTaskList_1 = [];
    this.currTaskList_2 = [];
    this.levelredpoint = this.taskredpoint_1 = this.taskredpoint_2 = this.shopredpoint = this.actId = 0;
  }

  isActivity(actId: number): boolean {
    return actId === this.actId;
  }

  /** Switches to another activity, whose season isn't known yet. */
  switchActivity(actId: number): void {
    if (!this.isActivity(actId)) this.setConfig(actId, null);
  }

  private setConfig(actId: number, config: SeasonConfig | null): void {
    // Forget the player's progress, because it belongs to another season.
    if (actId !== this.actId) this.currUserData = null;
    this.actId = actId;
    this.currConfig = config;
  }

  // ---- requests. They return null if they fail.

  getConfig() {
    return this.loadState(
      'getConfigInfo',
      'QslConfig',
      () => qslService.getConfig(this.activityFields),
      (config) => this.setConfig(this.actId, config),
    );
  }

  getUserStates() {
    return this.loadState(
      'getUserStatesInfo',
      'QslUserStates',
      () => qslService.getUserStates(this.activityFields),
      (user) => this.setLevelState(user),
    );
  }

  getTaskStates() {
    return this.loadState(
      'getTaskStatesInfo',
      'TaskStates',
      () => qslService.getTaskStates(this.activityFields),
      ({ task_list_1 = [], task_list_2 = [] }) => {
        this.currTaskList_1 = task_list_1;
        this.currTaskList_2 = task_list_2;
      },
    );
  }

  /** Fills in missing fields, because the server may leave out empty ones for new players. */
  setLevelState(user: Partial<SeasonUser>): void {
    const wasForSale = this.currUserData?.isbuy === 0;
    this.currUserData = { ...NO_PROGRESS, ...user };
    // If the connection was lost while the player paid in another app, no push message has announced the purchase.
    if (wasForSale && this.isBuy) this.setBuyState();
  }

  private get activityFields() {
    return { act_id: this.actId };
  }

  /** Fetches a part of the season's state and stores it. Requests made at the same time share a response. */
  private async loadState<Data>(
    type: string,
    id: string,
    fetch: () => Promise<{ data: Data } | null>,
    applyData: (data: Data) => void,
  ): Promise<{ data: Data } | null> {
    const { actId } = this;
    const cacheId = `${id}_${globalData.myUid}_${actId}`;
    const reply = await this.fetchCached(type, cacheId, fetch, 0);

    // In the meantime, another season may have begun.
    const isSameSeason = actId === this.actId;
    if (!reply || !isSameSeason) return null;

    applyData(reply.data);
    return reply;
  }

  // ---- claims and purchases. If they fail, they return null and show the player an error.

  /** Buys all levels of the season pass up to this one. */
  async buyLevel(targetlevelnum: number): Promise<Partial<SeasonUser> | null> {
    const changes = await this.sendDuringSeason(() => qslService.buyLevel({ ...this.activityFields, targetlevelnum }));
    if (!changes) return null;
    this.currUserData = { ...this.user, ...changes };
    eventMananger.sendEvent(EventName.on_qsl_refreshexp);
    this.updateRedDots();
    return changes;
  }

  /** Claims the reward of one level. If `level_id` is 0, claims the available rewards of all levels. */
  async getSeasonReward(level_id: number, reward_type: Track): Promise<object | null> {
    const reply = await this.claim(() => qslService.getSeasonReward({ ...this.activityFields, level_id, reward_type }));
    // A reward is refused if it was already claimed by a request whose response was lost, so the rewards are counted
    // again in any case.
    this.updateRedDots();
    if (!reply) return null;

    this.markClaimed(reply.level_ids ?? [], reply.reward_type ?? reward_type);
    eventMananger.sendEvent(EventName.on_qsl_levelstatechanged);

    return reply;
  }

  /** Claims the reward for one grade (step) of a task. If `task_id` is 0, claims all available rewards of all tasks. */
  async getTaskReward(task_id: number, grade?: number): Promise<object | null> {
    const reply = await this.claim(() => qslService.getTaskReward({ ...this.activityFields, task_id, grade }));
    this.updateRedDots();
    if (!reply) return null;
    eventMananger.sendEvent(EventName.on_qsl_taskstatechanged);
    eventMananger.sendEvent(EventName.on_qsl_refreshexp);
    return reply;
  }

  /**
   * Marks the rewards of these levels as claimed, on the free track, the paid one, or both. Rewards that couldn't be
   * claimed yet stay as they are.
   */
  private markClaimed(levelIds: readonly number[], track: number): void {
    const { user } = this;
    const claimedLevels = this.levels.filter(({ id }) => levelIds.includes(id));
    const includesFree = track !== Track.PAID;
    const includesPaid = track !== Track.FREE;

    // The ids of the levels whose rewards have been claimed, on the free track and on the paid one.
    const status_free = [...user.status_free];
    const status_card = [...user.status_card];
    for (const { id, free, paid } of claimedLevels) {
      if (includesFree && free.state === ClaimState.CLAIMABLE) status_free.push(id);
      if (includesPaid && paid.state === ClaimState.CLAIMABLE) status_card.push(id);
    }

    this.currUserData = { ...user, status_free, status_card };
  }

  setBuyState(): void {
    eventMananger.sendEvent(EventName.on_qsl_buy);
  }

  /** Marks the paid track as bought. This listener runs before those of the windows, so they draw the new state. */
  @listen_method(EventName.on_qsl_buy)
  on_qsl_buy(): void {
    if (this.currUserData) this.currUserData = { ...this.currUserData, isbuy: 1 };
    this.updateRedDots();
  }

  // ---- offers before the end of the season

  getOverTime(): number {
    return daysLeft(this.endTime * 1000, serverTime.now());
  }

  /**
   * Whether the season is about to end before the player has reached most of its levels. They are then offered all
   * levels at once, unless they already have the paid track.
   */
  checkShowBuyAll(): boolean {
    const { user_lv, end_status } = this.user;
    const isSeasonAboutToEnd = this.getOverTime() > 0;
    const isBelowLimit = user_lv < (this.currConfig?.limit_lv ?? 0);
    const isWithdrawn = end_status === 1;
    return isSeasonAboutToEnd && isBelowLimit && !isWithdrawn;
  }

  get isAtTopLevel(): boolean {
    return this.user.schedule_state === 1;
  }

  showBuyUI(): void {
    if (this.isBuy) return;

    const openBuyWindow = () => showForm('UiQslBuy');
    if (!this.checkShowBuyAll()) {
      openBuyWindow();
      return;
    }

    showAndSetUp('UiQslBuyLevelAll', (form) => form.setCallBack(openBuyWindow));
  }

  // ---- levels and rewards

  /** Returns the level after this one, or the last level if there is none. */
  getNextLevel(lv: number): SeasonLevel | undefined {
    const { currLevelList: list } = this;
    return list.find(({ levelid }) => levelid === lv + 1) ?? list.at(-1);
  }

  isGetAllLevelReward(): boolean {
    const isDone = ({ state }: Level['free']) => state === ClaimState.CLAIMED;
    return this.levels.every(({ free, paid }) => isDone(free) && (!this.isBuy || isDone(paid)));
  }

  isGetAllTaskReward(): boolean {
    const tasks = [...this.currTaskList_1, ...this.currTaskList_2];
    return tasks.every(({ status }) => status.every((grade) => grade === ClaimState.CLAIMED));
  }

  packageData(rewardId: number | undefined): Prop[] {
    return sortedRewardOf(rewardId);
  }

  /** Adds up the amounts of equal items, and sorts the items. */
  packageData_v2(props: readonly Prop[]): Prop[] {
    return sortItems(mergeProps(props));
  }

  getAllCardItemInfo(): Prop[] {
    return this.levels.flatMap(({ paid }) => paid.props);
  }

  // ---- red dots

  private updateRedDots(): void {
    if (this.actId) void this.requestRedpoint(this.actId);
  }

  requestRedpoint(actId: number): Promise<void> {
    return this.seasonDots.count(actId);
  }

  @listen_method(EventName.on_qsl_iconshow)
  on_qsl_iconshow(isShown: boolean, { act_id }: ActBtnData): void {
    if (isShown) void this.requestRedpoint(act_id);
  }

  @listen_method(EventName.on_deal_hallmsg)
  on_deal_hallmsg(id: number, message: unknown): void {
    const isRequested = isPush(Hall.redDotsChanged, id, message) && message.module_id === SEASON_PASS_MODULE;
    const hasNewCoins =
      isPush(Hall.bagChanged, id, message) && message.data?.some(({ item_id }) => item_id === globalData.QSLItemID);
    if (isRequested || hasNewCoins) this.updateRedDots();
  }

  // ---- hints, shown once to each player

  canShowFingerAnim(name: Hint): boolean {
    return !this.getAnimFinger(name);
  }

  setAnimFinger(name: Hint, value = '1'): void {
    storage.set(this.hintKey(name), value);
  }

  getAnimFinger(name: Hint): string | null {
    return storage.get(this.hintKey(name));
  }

  private hintKey(name: Hint): string {
    return `Qsl_${AppConfig.ENV}_${globalData.myUid}_${name}`;
  }
}
