import { D } from '../../../core/config/D.ts';
import { EventHelper, listen_method } from '../../../core/events/EventHelper.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { successOrNull, successOrShowFailure } from '../../../core/tools/replies.ts';
import { retryUntilReply } from '../../../core/tools/retryUntilReply.ts';
import { ClaimState } from '../../../core/wire/ClaimState.ts';
import type { Achievement, Claimable } from '../../../core/wire/hall/achievements.ts';
import { Hall, type HallReply } from '../../../core/wire/hallMessages.ts';
import { isPush } from '../../../core/wire/pushes.ts';
import { clock, type Stop } from '../../../engine/clock.ts';
import { log } from '../../../engine/log.ts';
import { hub } from '../../../hub.ts';
import { request } from '../../../net/request.ts';
import { POPUPS_FINISHED } from '../../../services/player/PopupQueue.ts';
import { readJsonText } from '../../../services/shared/jsonText.ts';
import { isUpperEdgeNeeded } from '../../../ui/forms/sceneForms.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { KIND_COUNT, orderAchieve, pageOf } from './achievements.ts';

declare module '../../../hub.ts' {
  interface Hub {
    achieveMgr: AchieveManager;
  }
}

declare module '../../../core/events/Events.ts' {
  interface Events {
    update_AchieveRed: [isShown: boolean];
  }
}

/** `achieve_ver` in the requests for achievements: the version of their format. */
const achieve_ver = 1;
/** `module_id` of achievements in the push message `redDotsChanged`. */
const RED_DOT_MODULE = 703;
/**
 * Delay before a completed achievement is announced, in milliseconds, so that a reward for the same action or the
 * result of the game appears first.
 */
const ANNOUNCE_DELAY = 2000;
/** `task_type` of achievements in the push message `tasksCompleted`. */
const TASK_TYPE = 7;
/** Bit in the result of `checkRedPoint` that stands for the achievement levels. The lower bits stand for the pages. */
const LEVELS_BIT = 1 << KIND_COUNT;

const isReached = ({ status }: { status: number }) => status === ClaimState.CLAIMABLE;

/** The player's achievements, and what can be claimed for them. */
export class AchieveManager {
  /** The achievements, with one list for each page of the window. */
  achieve_Curr_All: Achievement[][] = Array.from({ length: KIND_COUNT }, () => []);
  achieve_Level: Claimable[] = [];
  currPoint = 0;
  private isLoaded = false;
  /** Whether the push message sent after the login reported rewards that can be claimed. */
  private hasPushedRewards = false;
  /** Completed achievements that wait for a suitable moment to be announced. */
  private unannounced: { id: number }[] = [];
  private announceAfter = 0;

  wake(): Stop {
    return EventHelper.listen(this);
  }

  @listen_method(EventName.on_account_change)
  on_account_change(): void {
    Object.assign(this, new AchieveManager());
    this.sendRedDot(false);
  }

  /** Fetches the achievements. Returns null if the request failed. */
  async reqAchieveData(): Promise<HallReply<'getAchievements'> | null> {
    const sendRequest = () => request(Hall.getAchievements, { target_user_id: globalData.myUid, achieve_ver });
    const reply = successOrNull(await retryUntilReply(sendRequest));
    if (!reply) return null;

    this.achieve_Curr_All = splitIntoPages(reply.achieve_list);
    this.achieve_Level = orderAchieve(reply.achieve_lv);
    this.currPoint = reply.achieve_point;
    this.isLoaded = true;

    return reply;
  }

  /** Claims the reward of an achievement. If its series has another stage, that stage replaces it in the list. */
  async getAchieveAward(task_id: number): Promise<HallReply<'claimAchievement'> | null> {
    const reply = successOrShowFailure(await request(Hall.claimAchievement, { task_id, achieve_ver }));
    if (!reply) return this.handleFailure();
    this.replaceStage(reply.task_info);
    this.currPoint = reply.achieve_point;
    this.updateLevels();
    return reply;
  }

  /** Puts the next stage of a series in the place of the previous one. */
  private replaceStage(nextStage: Achievement): void {
    const pageIndex = pageOf(nextStage);
    const page = this.achieve_Curr_All[pageIndex];
    if (!page) return;

    const seriesOf = ({ id }: Achievement) => D.achieveTask[id]?.achieveSType;
    const otherSeries = page.filter((entry) => seriesOf(entry) !== seriesOf(nextStage));
    this.achieve_Curr_All[pageIndex] = orderAchieve([...otherSeries, nextStage]);
  }

  async getAchieveLevelAward(id: number): Promise<HallReply<'claimAchievementLevel'> | null> {
    const reply = successOrShowFailure(await request(Hall.claimAchievementLevel, { id }));
    if (!reply) return this.handleFailure();

    for (const level of this.achieve_Level) {
      if (level.id === reply.id) level.status = reply.status;
    }
    this.achieve_Level = orderAchieve(this.achieve_Level);

    return reply;
  }

  /** Fetches the current state again after a failed claim. */
  private handleFailure(): null {
    void this.renew();
    return null;
  }

  /**
   * Updates the red dot of the hall's button. Returns a bit mask with a bit for each page that has something to claim,
   * and one for the levels.
   */
  checkRedPoint(): number {
    if (!this.isLoaded) {
      // Until the achievements are loaded, the push message sent after the login decides about the red dot. The event
      // is sent again here, because the hall may have opened after that message arrived.
      if (this.hasPushedRewards) this.sendRedDot(true);
      return 0;
    }

    const mask = this.claimableMask();
    this.sendRedDot(mask > 0);

    return mask;
  }

  /** Returns a bit for each page with a reward to claim, and `LEVELS_BIT` if there is one for a level. */
  private claimableMask(): number {
    let mask = 0;
    for (const [index, page] of this.achieve_Curr_All.entries()) {
      const pageBit = 1 << index;
      if (page.some(isReached)) mask |= pageBit;
    }
    if (this.achieve_Level.some(isReached)) mask |= LEVELS_BIT;

    return mask;
  }

  @listen_method(EventName.on_deal_hallmsg)
  handleMessage(id: number, message: unknown): void {
    if (isPush(Hall.redDotsChanged, id, message) && message.module_id === RED_DOT_MODULE)
      this.readPushedRewards(message.data);
    if (isPush(Hall.tasksCompleted, id, message) && message.task_type === TASK_TYPE)
      this.onCompleted(message.task_list);
  }

  /** `data` is a JSON text with the number of achievements and levels whose rewards can be claimed. */
  private readPushedRewards(data: string): void {
    const { achieve = 0, achieve_lv = 0 } = readJsonText(data) ?? {};
    this.hasPushedRewards = achieve > 0 || achieve_lv > 0;
    if (!this.hasPushedRewards) return;

    this.sendRedDot(true);
    // If the achievements were loaded before, the player may have completed others while the connection was down.
    if (this.isLoaded) void this.renew();
  }

  private onCompleted(achievements: readonly { id: number }[]): void {
    this.unannounced.push(...achievements);
    this.announceAfter = clock.now() + ANNOUNCE_DELAY;
    clock.after(ANNOUNCE_DELAY, () => this.announce());
    void this.renew();
  }

  /** Puts achievements that couldn't be announced back at the front of the queue. */
  announceLater(entries: readonly { id: number }[]): void {
    this.unannounced.unshift(...entries);
  }

  /**
   * False while a banner would cover a window's title, a puzzle, a popup, another banner, the result of a game or the
   * login.
   */
  canAnnounce(): boolean {
    const { scenceManager, uiManager, userManager } = hub;
    const isCalm = globalData.loginState && !userManager.funcList.length && !scenceManager.isAtEnd();
    return isCalm && !isUpperEdgeNeeded() && !uiManager.getUIVisible('uiActCollectionTips');
  }

  @listen_method([POPUPS_FINISHED, EventName.on_uibase_event])
  announce(): void {
    const isTooEarly = clock.now() < this.announceAfter;
    if (!this.unannounced.length || isTooEarly || !this.canAnnounce()) return;
    const announced = this.unannounced.splice(0);
    showForm('uiAchieveTip', announced);
  }

  private async renew(): Promise<void> {
    if (!(await this.reqAchieveData())) return;
    this.checkRedPoint();
    eventMananger.sendEvent(EventName.getAchieveAward, null);
  }

  /** Marks the levels for which there are now enough points. */
  private updateLevels(): void {
    for (const level of this.achieve_Level) {
      const neededPoints = D.achieveRank[level.id]?.rankPoint ?? Number.POSITIVE_INFINITY;
      const hasEnoughPoints = this.currPoint >= neededPoints;
      if (level.status === ClaimState.NOT_YET && hasEnoughPoints) level.status = ClaimState.CLAIMABLE;
    }

    this.achieve_Level = orderAchieve(this.achieve_Level);
  }

  private sendRedDot(isShown: boolean): void {
    eventMananger.sendEvent('update_AchieveRed', isShown);
  }
}

/** Sorts the achievements into one list for each page. */
function splitIntoPages(achievements: readonly Achievement[]): Achievement[][] {
  const pages: Achievement[][] = Array.from({ length: KIND_COUNT }, () => []);
  for (const entry of orderAchieve(achievements)) {
    const page = pages[pageOf(entry)];
    if (page) page.push(entry);
    else log.warn('achieveTask has no such row', entry.id);
  }

  return pages;
}
