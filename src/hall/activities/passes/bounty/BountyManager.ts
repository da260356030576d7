import { D, type RowOf } from '../../../../core/config/D.ts';
import { ShopCurrency } from '../../../../core/constants/shopGoods.ts';
import { eventMananger } from '../../../../core/events/EventMananger.ts';
import { EventName } from '../../../../core/events/EventName.ts';
import { globalData } from '../../../../core/state/GlobalData.ts';
import { successOrShowFailure } from '../../../../core/tools/replies.ts';
import { ClaimState } from '../../../../core/wire/ClaimState.ts';
import type { BountyReward, BountySchedule } from '../../../../core/wire/hall/bounty.ts';
import type { Task } from '../../../../core/wire/hall/tasks.ts';
import type { HallReply } from '../../../../core/wire/hallMessages.ts';
import { env } from '../../../../engine/env.ts';
import { hub } from '../../../../hub.ts';
import { showQuestion } from '../../../../net/questions.ts';
import type { Purchase } from '../../../../services/shop/Buying.ts';
import { highlightGoods, purchaseTexts } from '../../../../services/shop/purchaseWords.ts';
import type { GoodsRow } from '../../../../ui/shop/goods.ts';
import { PassManager } from '../PassManager.ts';
import { type Level, Track } from '../track/levels.ts';
import { bountyLevels } from './bounty.ts';
import { bountyService } from './bountyService.ts';

declare module '../../../../hub.ts' {
  interface Hub {
    bountyManager: BountyManager;
  }
}

declare module '../../../../core/events/Events.ts' {
  interface Events {
    on_bounty_buy: [];
    on_bounty_refreshexp: [];
    on_bounty_rewardchange: [track: Track, status: typeof CLAIMED];
    on_bounty_rewardstatechanged: [];
    on_bounty_showrewardtab: [];
    on_bounty_taskchange: [group: number, status: typeof CLAIMED];
    on_bounty_taskstatechanged: [];
  }
}

/** The `task_type` of the pass in the request `getTasks`. */
const TASK_TYPE = 6;
/** The daily, the weekly and the growth tasks (`sub_type`). */
const TASK_GROUPS = [1, 2, 3];
/** The tasks of each group are cached under this type and id. */
const TASKS_CACHE = 'getTaskStatesInfo';
const tasksCacheId = (group: number) => `TaskStates_${globalData.myUid}_${group}`;
const CLAIMED = 2;
/** The currencies of goods that cost nothing or only an advertisement. The season's card isn't sold that way. */
const FREE_CURRENCIES: number[] = [ShopCurrency.free, ShopCurrency.ad];

const NO_PROGRESS: Readonly<BountySchedule> = { user_lv: 0, current_exp: 0, next_exp: 0, schedule_state: 0 };

/** The player's progress in the season of the bounty pass. */
export class BountyManager extends PassManager {
  /** The selected page of the bounty pass (0 levels, 1 tasks), and the selected group of tasks, counted from 1. */
  currTabIndex = 0;
  currSubIndex = 0;
  currSeasonID = 0;
  /** Start and end of the season, in seconds. */
  currStartTime = 0;
  currEndTime = 0;
  /** 1 once the player has bought the season's card, which unlocks the paid rewards. */
  currBuyState = 0;
  currRewardState: BountyReward[] = [];
  currTaskState: Task[] = [];
  currUserExp: BountySchedule | null = null;
  /** Set when the player may have reached a new level. The known states of the rewards are then outdated. */
  needRefreshReward = false;

  get currSeasonConfig(): RowOf<'BountyConfig'> | undefined {
    return D.BountyConfig[this.currSeasonID];
  }

  /** The goods with which the player buys the season's card. */
  get currGoodsInfo(): GoodsRow | undefined {
    const [plain = 0, ios = plain] = this.currSeasonConfig?.shop_id ?? [];
    return D.shopGoods[env.os === 'ios' ? ios : plain];
  }

  protected get endTime(): number {
    return this.currEndTime;
  }

  get user(): Readonly<BountySchedule> {
    return this.currUserExp ?? NO_PROGRESS;
  }

  get isAtTopLevel(): boolean {
    return this.user.schedule_state === 1;
  }

  get hasCard(): boolean {
    return this.currBuyState === 1;
  }

  get levels(): Level[] {
    return bountyLevels(this.currRewardState, D.Bountyreward, this.hasCard);
  }

  resetData(): void {
    this.currTabIndex = this.currSeasonID = 0;
    this.currRewardState = [];
    this.currTaskState = [];
    this.currUserExp = null;
    this.needRefreshReward = false;
  }

  override on_account_change(): void {
    super.on_account_change();
    this.resetData();
    this.currStartTime = this.currEndTime = this.currBuyState = 0;
  }

  // ---- requests; a response is reused for up to `maxAge` seconds

  async getCommonStates(maxAge = 0): Promise<HallReply<'getBountyPass'> | null> {
    const load = async () => {
      const reply = await bountyService.getCommonStates();
      if (reply) this.applyCommonStates(reply);
      return reply;
    };
    return this.fetchCached('getCommonStatesInfo', `CommonStates_${globalData.myUid}`, load, maxAge);
  }

  async getRewardStates(maxAge = 0): Promise<HallReply<'getBountyRewards'> | null> {
    const load = async () => {
      const reply = await bountyService.getRewardStates();
      if (reply) this.currRewardState = reply.state_list;
      return reply;
    };

    const isOutdated = this.needRefreshReward;
    this.needRefreshReward = false;
    return this.fetchCached('getRewardStatesInfo', `RewardStates_${globalData.myUid}`, load, isOutdated ? 0 : maxAge);
  }

  /** Fetches the tasks of the selected group. */
  async getTaskStates(maxAge = 0): Promise<HallReply<'getTasks'> | null> {
    const { currSubIndex: sub_type } = this;
    const load = () => bountyService.getTaskStates({ task_type: TASK_TYPE, sub_type });
    const reply = await this.fetchCached(TASKS_CACHE, tasksCacheId(sub_type), load, maxAge);

    // In the meantime, the player may have selected another group.
    const isStillSelected = sub_type === this.currSubIndex;
    if (reply && isStillSelected) this.currTaskState = reply.task_list ?? [];

    return reply;
  }

  private applyCommonStates(reply: HallReply<'getBountyPass'>): void {
    const isSameSeason = reply.activity_id === this.currSeasonID;
    this.currUserExp = reply.task_bounty_schedule;
    this.currSeasonID = reply.activity_id;
    this.currStartTime = reply.start_data;
    this.currEndTime = reply.end_data;
    // If the connection was lost while the player paid in another app, no push message has announced the purchase.
    if (isSameSeason && reply.bounty_block === 1) this.setBuyState();
    this.currBuyState = reply.bounty_block;
  }

  // ---- claims; if they fail, they return null and show the player an error

  checkBountyOver(withMessage = false): boolean {
    return this.checkOver(withMessage);
  }

  async getSeasonReward(reward_type: Track, reward_id: number[]): Promise<HallReply<'claimBountyRewards'> | null> {
    const sendClaim = async () => successOrShowFailure(await bountyService.getSeasonReward({ reward_type, reward_id }));
    const reply = await this.claim(sendClaim);
    if (!reply) {
      // A reward that was claimed elsewhere is refused, so the state is fetched again.
      const currentStates = await this.getRewardStates();
      if (currentStates) eventMananger.sendEvent(EventName.on_bounty_rewardstatechanged);
      return null;
    }

    this.markRewardsClaimed(reply.reward_id, reply.reward_type ?? reward_type);
    eventMananger.sendEvent(EventName.on_bounty_rewardstatechanged);

    return reply;
  }

  private markRewardsClaimed(rewardIds: readonly number[], track: number): void {
    const includesFree = track !== Track.PAID;
    // Without the season's card, a claim for both tracks gives only the free rewards.
    const includesPaid = track === Track.PAID || (track === Track.BOTH && this.hasCard);

    for (const reward of this.currRewardState) {
      if (!rewardIds.includes(reward.rewardid)) continue;
      if (includesFree) markClaimed(reward, Track.FREE);
      if (includesPaid) markClaimed(reward, Track.PAID);
    }
  }

  /** Claims the reward of one task, or the rewards of all tasks if `task_id` is 0. */
  async getTaskReward(task_id: number): Promise<HallReply<'claimBountyTasks'> | null> {
    const sendClaim = async () => successOrShowFailure(await bountyService.getTaskReward({ task_id }));
    const reply = await this.claim(sendClaim);
    if (reply) {
      this.checkLevelUP(reply.get_user_exp);
      this.updateTaskRedPiontData(reply.task_id);
    } else {
      // If only the response was lost, the claimed experience may have raised the player's level.
      this.needRefreshReward = true;
    }

    // A reward is refused if it was already claimed by a request whose response was lost, so the tasks are always
    // fetched again.
    this.clearTaskCache();
    eventMananger.sendEvent(EventName.on_bounty_taskstatechanged);
    eventMananger.sendEvent(EventName.on_bounty_refreshexp);

    return reply;
  }

  /** Makes the tasks load again the next time that they are shown. */
  clearTaskCache(): void {
    for (const group of TASK_GROUPS) this.deleteMapData(`${TASKS_CACHE}_${tasksCacheId(group)}`);
  }

  /**
   * Shows whether claimed experience has raised the player's level. `user` still has the experience from before the
   * claim.
   */
  checkLevelUP(gainedExp: number): void {
    if (this.isAtTopLevel) {
      hub.UiToast.showToast('领取积分成功!');
      return;
    }

    const { current_exp, next_exp } = this.user;
    const isNextLevelReached = current_exp + gainedExp >= next_exp;
    if (!isNextLevelReached) {
      hub.UiToast.showToast('领取积分成功');
      return;
    }

    this.needRefreshReward = true;
    const message = '您的等级提升了，请前往领取奖励';
    const openRewards = () => eventMananger.sendEvent(EventName.on_bounty_showrewardtab);
    showQuestion({ message, ok: '确定', cancel: '取消' }, openRewards);
  }

  updateTaskRedPiontData(tasks: readonly number[]): void {
    for (const id of tasks) {
      const group = D.taskList[id]?.taskType2;
      if (group) eventMananger.sendEvent(EventName.on_bounty_taskchange, group, CLAIMED);
    }
  }

  // ---- the season's card

  /**
   * Buys the season's card. Returns null if it isn't for sale, if the player already has it, or if the season has
   * ended.
   */
  async buyCard(): Promise<Purchase | null> {
    const goods = this.currGoodsInfo;
    if (!goods) {
      hub.UiToast.showToast('当前商品有误');
      return null;
    }

    if (this.hasCard || this.checkBountyOver(true)) return null;

    const hasPrice = !FREE_CURRENCIES.includes(goods.currency);
    if (!hasPrice) return null;

    const { goods_id, goods_name } = goods;
    const words = { ...purchaseTexts(goods), desc: `兑换${highlightGoods(goods_name)}` };
    return hub.shopManager.buy(goods_id, { words });
  }

  /** Unlocks the paid rewards of the levels that the player has reached. */
  setBuyState(): void {
    if (this.hasCard) return;

    this.currBuyState = 1;
    for (const reward of this.currRewardState) {
      const requiredLevel = D.Bountyreward[reward.rewardid]?.bounty_lv ?? Number.POSITIVE_INFINITY;
      const isReached = requiredLevel <= this.user.user_lv;
      // Rewards that were already claimed stay claimed.
      if (isReached && reward.status2 === ClaimState.NOT_YET) reward.status2 = ClaimState.CLAIMABLE;
    }

    eventMananger.sendEvent(EventName.on_bounty_buy);
  }
}

/** The field with the state of a reward on each track of the pass. */
const STATUS_FIELDS = { [Track.FREE]: 'status1', [Track.PAID]: 'status2' } as const;

/** Marks a reward of the bounty pass as claimed and updates the red dots. */
function markClaimed(reward: BountyReward, track: keyof typeof STATUS_FIELDS): void {
  const statusField = STATUS_FIELDS[track];
  if (reward[statusField] !== ClaimState.CLAIMABLE) return;
  reward[statusField] = ClaimState.CLAIMED;
  eventMananger.sendEvent(EventName.on_bounty_rewardchange, track, CLAIMED);
}
