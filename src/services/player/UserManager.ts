import { ManagerHelper } from '../../core/cache/ManagerHelper.ts';
import { AppConfig } from '../../core/config/AppConfig.ts';
import { currencyOfItem } from '../../core/config/currencies.ts';
import { combineStops } from '../../core/events/combineStops.ts';
import { listen_method } from '../../core/events/EventHelper.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { groupNumbers } from '../../core/tools/objects.ts';
import { successOrNull } from '../../core/tools/replies.ts';
import { retryUntilReply } from '../../core/tools/retryUntilReply.ts';
import type { User } from '../../core/wire/hall/users.ts';
import { handlePush, type PushHandlers } from '../../core/wire/pushes.ts';
import type { Stop } from '../../engine/clock.ts';
import { env } from '../../engine/env.ts';
import { hub } from '../../hub.ts';
import { usesCoins } from '../rooms/roomRows.ts';
import { type Offer, OfferQueue } from './OfferQueue.ts';
import { PopupQueue, type PopupStep } from './PopupQueue.ts';
import { requestEquip } from './requestEquip.ts';
import { stepsOf } from './rewards/rewardPush.ts';
import { copyToRecord, UserData } from './UserData.ts';
import { ChangeOf, type ProfileEdit, type UserQuestion, userService } from './UserService.ts';

declare module '../../hub.ts' {
  interface Hub {
    userManager: UserManager;
  }
}

declare module '../../core/events/Events.ts' {
  interface Events {
    on_change_songjing: [];
    on_hall_vipchange: [];
    on_refresh_account_canget: [];
    on_vip_levelup: [];
  }
}

type Uid = number | string;

/** Age limit for a player's record that may be reused however old it is. */
export const ANY_AGE = -1;
/** Maximum number of players in a request for their names. */
const LIST_LIMIT = 100;
/** The maximum duration of a login, in seconds. A record fetched within this time is still up to date. */
const MAX_LOGIN_TIME = 30;
/** The field of the player's own record that changes, by the `opt` of the request. */
const CHANGED_FIELD: Record<number, 'head' | 'name' | 'sex' | undefined> = {
  [ChangeOf.HEAD]: 'head',
  [ChangeOf.NAME]: 'name',
  [ChangeOf.SEX]: 'sex',
};

/** What the mini-game platform provides about the player. */
interface PlatformUser {
  userInfo?: { avatarUrl: string; gender: number; nickName: string };
}

/** Keeps one record per player, updates them from push messages, and shows popups one after another. */
export class UserManager extends ManagerHelper {
  private readonly records = new Map<number, UserData>();
  private readonly popups = new PopupQueue();
  private readonly offers = new OfferQueue();
  /** The player's levels that need no announcement any more; null until their record was first fetched. */
  private reachedLevels: Pick<UserData, 'account_level' | 'vip_level'> | null = null;

  override wake(): Stop {
    return combineStops(super.wake(), this.popups.wake(), this.offers.wake());
  }

  override on_account_change(): void {
    super.on_account_change();
    this.records.clear();
    this.reachedLevels = null;
    this.popups.clear();
    this.offers.clear();
    hub.GRedSystem.setNews('backpack_title_title', 0);
  }

  // ---- records

  /**
   * Returns the only record of a player, which later responses and push messages update. Fields that aren't known yet
   * have their default values.
   */
  getLocalUserData(uid: Uid): UserData {
    const id = Number(uid);
    let record = this.records.get(id);
    if (!record) {
      record = new UserData(id);
      this.records.set(id, record);
    }

    return record;
  }

  private get ownRecord(): UserData {
    return this.getLocalUserData(globalData.myUid);
  }

  /**
   * Returns the player's own record. This method and the next two use the last response if it is at most `maxAge`
   * seconds old (`ANY_AGE`: however old), and otherwise send a request. They always return the record, which stays
   * unchanged if the request fails.
   */
  async getMyHallUserInfo(maxAge = ANY_AGE): Promise<UserData> {
    const { ownRecord } = this;
    await this.updateOwnRecord(maxAge);
    return ownRecord;
  }

  getUserBaseInfo(question: UserQuestion, maxAge = ANY_AGE): Promise<UserData> {
    const sendRequest = () => userService.getUserBaseInfo(question);
    return this.fetchRecord('getUserBaseInfo', question.target_user_id, sendRequest, maxAge);
  }

  getUserDetailedInfo(question: UserQuestion, maxAge = ANY_AGE): Promise<UserData> {
    const sendRequest = () => userService.getUserDetailedInfo(question);
    return this.fetchRecord('getUserDetailedInfo', question.target_user_id, sendRequest, maxAge);
  }

  /** Like `updateRecord`, but always returns the player's record. */
  private async fetchRecord(
    type: string,
    uid: Uid,
    sendRequest: () => Promise<Partial<User> | null>,
    maxAge: number,
  ): Promise<UserData> {
    const record = this.getLocalUserData(uid);
    await this.updateRecord(type, record, sendRequest, maxAge);
    return record;
  }

  /**
   * Updates the player's record with the response to `sendRequest`, unless the last response is recent enough. Returns
   * null if the request failed.
   */
  private updateRecord(
    type: string,
    record: UserData,
    sendRequest: () => Promise<Partial<User> | null>,
    maxAge: number,
    onUpdate?: () => void,
  ): Promise<UserData | null> {
    const load = async () => {
      const response = await sendRequest();
      if (!response) return null;

      copyToRecord(record, response);
      onUpdate?.();
      return record;
    };

    return this.fetchCached(type, record.uid, load, maxAge);
  }

  /** Like `updateRecord`, for the player's own record. `timeout` is in seconds. */
  private updateOwnRecord(maxAge: number, timeout?: number): Promise<UserData | null> {
    const sendRequest = () => userService.getMyHallUserInfo(timeout);
    const onUpdate = () => {
      this.reportToHostPage();
      const { account_level, vip_level } = this.ownRecord;
      this.reachedLevels ??= { account_level, vip_level };
      this.announceLevels();
    };
    return this.updateRecord('getMyHallUserInfo', this.ownRecord, sendRequest, maxAge, onUpdate);
  }

  /** Returns names and portraits by player id. Players whose names are still unknown are left out. */
  async getUserListInfo(uids: Uid[]): Promise<Record<number, UserData>> {
    const records = uids.map((uid) => this.getLocalUserData(uid));
    const knownRecords = records.filter((record) => record.name);
    const isComplete = knownRecords.length === records.length;
    if (!isComplete) {
      // Fetch all names again, including those that are already known.
      for (const batch of groupNumbers(records, LIST_LIMIT)) {
        const updatedRecords = await updateNames(batch);
        knownRecords.push(...updatedRecords);
      }
    }

    const recordsByUid: Record<number, UserData> = {};
    for (const record of knownRecords) recordsByUid[record.uid] = record;
    return recordsByUid;
  }

  /**
   * Returns the items that can be thrown at other players, or null if the request failed. The reply is cached
   * indefinitely unless a maximum age in seconds is given. Unused so far; for windows that show these items outside a
   * table.
   */
  getUserExpression(maxAge = ANY_AGE) {
    return this.fetchCached('Expression', 'getUserExpression', () => userService.getUserExpression(), maxAge);
  }

  /** Returns the name under which a bot appears, and its results by rule set. */
  getAiRandomInfo(uid: number, maxAge = ANY_AGE) {
    return this.fetchCached('getAiRandomInfo', uid, () => userService.getAiRandomInfo(uid), maxAge);
  }

  /**
   * Push messages are lost while the connection is down, so the player's own record is fetched again, unless that
   * already happened during the login. Without a response, the hall would show neither the player's name nor their
   * balances, so the request is repeated.
   */
  @listen_method(EventName.on_sys_login)
  on_sys_login(): void {
    void retryUntilReply((timeout) => this.updateOwnRecord(MAX_LOGIN_TIME, timeout));
  }

  @listen_method(EventName.on_user_dress_changed)
  on_user_dress_changed(): void {
    void this.getMyHallUserInfo(0);
  }

  /** Reports the player's balances to the page that embeds the game, because that page shows them, too. */
  private reportToHostPage(): void {
    if (!env.framed) return;
    const { uid, name, gold_bean, holy_bean } = this.ownRecord;
    const { appId, mchId } = AppConfig;
    hub.Gh5Sdk.reportUserInfo(uid, name, JSON.stringify({ gold_bean, holy_bean }), appId, mchId);
  }

  /**
   * Announces new account and VIP levels. The push messages about them are lost while the connection is down, so this is
   * also called when the player's record has been fetched.
   */
  private announceLevels(): void {
    const { account_level, vip_level } = this.ownRecord;
    const reached = this.reachedLevels;
    if (!reached) return;

    if (account_level > reached.account_level) {
      hub.accountManager.setLevelUp(reached.account_level);
      reached.account_level = account_level;
    }
    if (vip_level > reached.vip_level) {
      hub.vipManager.setLevelUp(reached.vip_level, vip_level);
      reached.vip_level = vip_level;
    }
  }

  // ---- changes made by the player

  async setUserBaseInfo(change: ProfileEdit) {
    const { ownRecord } = this;
    const response = await userService.setUserBaseInfo(change);
    const field = CHANGED_FIELD[change.opt];
    if (successOrNull(response) && field) Object.assign(ownRecord, { [field]: change[field] });
    return response;
  }

  /** Copies name, portrait and sex from the player's account on the mini-game platform. */
  async updateWxInfo({ userInfo }: PlatformUser): Promise<void> {
    if (!userInfo) return;

    const { avatarUrl: head, gender: sex, nickName: name } = userInfo;
    const { ownRecord } = this;
    const isUpToDate = () => name === ownRecord.name && head === ownRecord.head;
    const wasUpToDate = isUpToDate();

    const changes = [
      this.setUserBaseInfo({ opt: ChangeOf.HEAD, head }),
      this.setUserBaseInfo({ opt: ChangeOf.NAME, name }),
    ];

    if (sex) changes.push(this.setUserBaseInfo({ opt: ChangeOf.SEX, sex }));
    await Promise.all(changes);

    // The record only contains what the server has accepted.
    if (!isUpToDate()) hub.UiToast.showToast('同步微信信息失败');
    else hub.UiToast.showToast(wasUpToDate ? '已同步最新' : '已同步');
  }

  /** Equips a title. Returns whether that succeeded. `onDone` runs only if it did. */
  async changeTitle(titleId: number, onDone?: () => void): Promise<boolean> {
    // Get the record now, because another account may have signed in when the response arrives.
    const { ownRecord } = this;
    const isEquipped = await requestEquip(() => userService.changeTitle(titleId));
    if (!isEquipped) return false;

    ownRecord.title = titleId;
    onDone?.();
    return true;
  }

  /**
   * Reports that the player has viewed a new title, which removes its red dot. After a login, this is called with 0 to
   * fetch the player's titles.
   */
  async updateTitle(titleId: number): Promise<void> {
    const response = await retryUntilReply((timeout) => userService.getTitle(titleId, timeout));
    if (response?.all_title_id) this.setTitleInfo(response.all_title_id, response.new_title_id);
  }

  /** Stores the player's titles, and updates the red dot for new ones. */
  setTitleInfo(ownedTitleIds: number[], newTitleIds: number[]): void {
    this.ownRecord.haveTitles = ownedTitleIds;
    this.ownRecord.newTitles = newTitleIds;
    hub.GRedSystem.setNews('backpack_title_title', newTitleIds.length);
  }

  isHaveTitleByID(titleId: number): boolean {
    return this.ownRecord.haveTitles.includes(titleId);
  }

  isHaveTitleRedPointByID(titleId: number): boolean {
    return this.ownRecord.newTitles.includes(titleId);
  }

  // ---- popups

  /** Queues popups. Each one opens when the form of the previous one has closed. */
  queuePopups(...steps: PopupStep[]): void {
    this.popups.add(...steps);
  }

  /**
   * Queues a popup that opens automatically and isn't a reward. It waits until the front window is one of those in
   * `over`.
   */
  queueOffer<Shown>(offer: Offer<Shown>, over?: readonly string[]): Promise<Shown | null> {
    return this.offers.add(offer, over);
  }

  /** Runs the action once no popup is left, which may be immediately. */
  showNextFun(action?: () => void): void {
    this.popups.showNextFun(action);
  }

  /** The queued popups, starting with the one on the screen. */
  get funcList(): PopupStep[] {
    return this.popups.funcList;
  }

  set funcList(steps: PopupStep[]) {
    this.popups.funcList = steps;
  }

  /** Actions that run once all popups have closed. */
  get endFun(): (() => void)[] {
    return this.popups.endFun;
  }

  set endFun(actions: (() => void)[]) {
    this.popups.endFun = actions;
  }

  // ---- push messages

  private readonly pushes: PushHandlers = {
    balanceChanged: ({ change_type, cur_value }) => {
      // The type of the change is the id of the item: diamonds or coins.
      const { balanceField } = currencyOfItem(change_type);
      if (balanceField) this.ownRecord[balanceField] = cur_value;
      this.reportToHostPage();
    },
    battleBalanceChanged: (message) => {
      if (!successOrNull(message)) return;
      this.ownRecord.quenti_score = message.score;
      eventMananger.sendEvent(EventName.on_change_songjing);
    },
    rewardReceived: (push) => this.queuePopups(...stepsOf(push)),
    accountLevelChanged: async ({ new_level, account_exp }) => {
      this.ownRecord.account_level = new_level;
      this.ownRecord.account_exp = account_exp;
      this.announceLevels();
      await hub.accountManager.getFreeCanGet();
      eventMananger.sendEvent(EventName.on_refresh_account_canget);
    },
    vipLevelChanged: ({ vip_level, vip_exp }) => {
      const previousLevel = this.ownRecord.vip_level;
      this.ownRecord.vip_exp = vip_exp;
      if (vip_level <= previousLevel) return;

      // Set the new level before sending the events, because their listeners read it from the record.
      this.ownRecord.vip_level = vip_level;
      eventMananger.sendEvent(EventName.on_vip_levelup);
      eventMananger.sendEvent(EventName.on_hall_vipchange);
      void hub.vipManager.getVipPri();
      this.announceLevels();
    },
    deskBalancesChanged: ({ players }) => {
      if (!usesCoins()) return;
      for (const { user_id, gold } of players) this.getLocalUserData(user_id).gold_bean = gold;
    },
    titlesChanged: ({ all_title_id, new_title_id }) => this.setTitleInfo(all_title_id, new_title_id),
    charmChanged: ({ target_user_id, charm }) => {
      this.getLocalUserData(target_user_id).charm = charm;
    },
  };

  @listen_method(EventName.on_deal_hallmsg)
  on_deal_hallmsg(id: number, message: unknown): void {
    handlePush(this.pushes, id, message);
  }
}

/** Fetches names and portraits. Returns the records that were updated, without players whom the server doesn't know. */
async function updateNames(records: UserData[]): Promise<UserData[]> {
  const response = successOrNull(await userService.getUserListInfo(records.map((record) => record.uid)));
  const users = response?.user_list ?? [];
  const updatedRecords: UserData[] = [];
  for (const [index, record] of records.entries()) {
    const user = users[index];
    if (!user) continue;

    record.name = user.name;
    record.head = user.head;
    record.head_frame = user.head_frame;
    updatedRecords.push(record);
  }

  return updatedRecords;
}
