import { EventHelper, listen_method } from '../../core/events/EventHelper.ts';
import { EventName } from '../../core/events/EventName.ts';
import { successOrNull, successOrShowFailure } from '../../core/tools/replies.ts';
import { retryUntilReply } from '../../core/tools/retryUntilReply.ts';
import type { Privileges } from '../../core/wire/hall/account.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import type { Prop } from '../../core/wire/Prop.ts';
import type { Stop } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { request } from '../../net/request.ts';
import { me } from './me.ts';
import { canOpenPopup, HALL_IS_FREE, type Popup, popup } from './PopupQueue.ts';
import { levelAfter, upgradeTextOf } from './vipLevels.ts';
import { type LevelUp, levelUpView } from './vipLevelUp.ts';

declare module '../../hub.ts' {
  interface Hub {
    vipManager: VipManager;
  }
}

/** Manages the VIP privileges, and the popups that announce new VIP levels. */
export class VipManager {
  /** The player's VIP privileges; null until received from the server. */
  vipPriData: Privileges | null = null;
  /** New VIP levels that still have to be announced. */
  taskList: LevelUp[] = [];

  wake(): Stop {
    return EventHelper.listen(this);
  }

  @listen_method(EventName.on_account_change)
  on_account_change(): void {
    this.vipPriData = null;
    this.clearTaskList();
  }

  @listen_method(EventName.on_sys_login)
  on_sys_login(): void {
    void this.getVipPri();
  }

  async getVipPri(): Promise<Privileges | null> {
    const response = successOrNull(await retryUntilReply(() => request(Hall.getVipPrivileges)));
    if (response) this.vipPriData = response;
    return response;
  }

  /**
   * Uses VIP privileges: `skip` 1 uses a free advertisement skip, `gift` 1 claims the daily gift, and `levels` lists
   * the VIP levels whose rewards are claimed. If `inReply` is false, the rewards arrive as a push message instead of in
   * the response.
   */
  async usePri(skip: number, gift: number, levels: number[], inReply = true): Promise<{ reward?: Prop[] } | null> {
    const fields = {
      use_free_adv: skip,
      use_day_free_reward: gift,
      recv_lv_reward: levels,
      pushreward: inReply ? undefined : 1,
    };

    const response = successOrShowFailure(await request(Hall.useVipPrivilege, fields));
    if (response) this.markAsUsed(skip, gift, levels);

    // A VIP window that was refreshed before the claim may have queued the same levels again. They are removed even if
    // the claim failed, because the server may have given the rewards although its response got lost. A VIP window that
    // opens later queues the levels whose rewards can still be claimed.
    this.taskList = this.taskList.filter(({ to }) => !levels.includes(to));

    return response;
  }

  /** Updates the stored privileges after some were used. The arguments are those of `usePri`. */
  private markAsUsed(skip: number, gift: number, levels: number[]): void {
    const privileges = this.vipPriData;
    if (!privileges) return;

    if (skip === 1) privileges.free_adv_left_times--;
    if (gift === 1) privileges.day_free_reward = 0;

    const claimableLevels = privileges.can_recv_vip_lv_reward;
    privileges.can_recv_vip_lv_reward = claimableLevels.filter((level) => !levels.includes(level));
  }

  /**
   * Returns the VIP level that the player would have after paying this amount. Unused so far; for shops that show it
   * next to a price.
   */
  getRechargeToVipLevel(yuan: number): number {
    return levelAfter(me(), yuan);
  }

  /**
   * Returns the text about the VIP level that a purchase leads to, for the purchase's confirmation dialog. It is empty
   * if the level stays the same.
   */
  async getUpgradeText(yuan: number): Promise<string> {
    const player = await hub.userManager.getMyHallUserInfo();
    return player ? upgradeTextOf(player, yuan) : '';
  }

  // ---- level-up announcements

  setLevelUp(from: number, to: number): void {
    this.taskList.push({ from, to });
    this.doTask();
  }

  setTaskList(tasks: LevelUp[]): void {
    this.taskList = tasks;
  }

  clearTaskList(): void {
    this.taskList = [];
  }

  /** Announces the next new VIP level, once the player is in the hall and all other popups have closed. */
  @listen_method(HALL_IS_FREE)
  doTask(): void {
    if (!this.taskList.length || !canOpenPopup()) return;
    hub.userManager.queuePopups(() => this.nextAnnouncement());
  }

  /** Returns the popup that announces the next new VIP level, or null if there is none. */
  private nextAnnouncement(): Popup | null {
    if (!this.taskList.length) return null;

    const announcement = popup('UiVipLevelUpNew', (form) => {
      // The list may have been emptied while the window was loading.
      const levelUp = this.taskList.shift();
      if (!levelUp) return;

      form.show();
      form.showAnim(levelUpView(levelUp));
    });

    return { ...announcement, failed: () => this.clearTaskList() };
  }
}
