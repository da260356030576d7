import { ManagerHelper } from '../../core/cache/ManagerHelper.ts';
import { AppConfig } from '../../core/config/AppConfig.ts';
import { listen_method } from '../../core/events/EventHelper.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { stopAll } from '../../core/events/stopAll.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { groupNumbers } from '../../core/tools/objects.ts';
import { Push } from '../../core/wire/pushes.ts';
import type { Stop } from '../../engine/clock.ts';
import { env } from '../../engine/env.ts';
import { hub } from '../../hub.ts';
import { done, fineOrTold } from '../shared/replies.ts';
import { type Offer, OfferQueue } from './OfferQueue.ts';
import { PopupQueue, type PopupStep } from './PopupQueue.ts';
import { putOn } from './putOn.ts';
import { stepsOf } from './rewards/rewardPush.ts';
import { takeOver, UserData } from './UserData.ts';
import { ChangeOf, type UserChange, type UserQuestion, userService } from './UserService.ts';

declare module '../../hub.ts' {
  interface Hub {
    userManager: UserManager;
  }
}

type Uid = number | string;

const LIST_LIMIT = 100;
/** Seconds that it takes at the most. */
const LOGIN = 30;
/** The balance that push 17020 changes, by its `change_type`. */
const BALANCES: Record<number, 'holy_bean' | 'gold_bean' | undefined> = { 1: 'holy_bean', 2: 'gold_bean' };
/** The field of the own record that a change sets. */
const CHANGED: Record<number, 'head' | 'name' | 'sex' | undefined> = {
  [ChangeOf.HEAD]: 'head',
  [ChangeOf.NAME]: 'name',
  [ChangeOf.SEX]: 'sex',
};

/** What the mini-game platform tells of its user. */
interface PlatformUser {
  userInfo?: { avatarUrl: string; gender: number; nickName: string };
}

/** Keeps one record of each player, takes in what the server pushes about them, and shows popups in their turn. */
export class UserManager extends ManagerHelper {
  private readonly records = new Map<number, UserData>();
  private readonly popups = new PopupQueue();
  private readonly offers = new OfferQueue();

  override wake(): Stop {
    return stopAll(super.wake(), this.popups.wake(), this.offers.wake());
  }

  override on_account_change(): void {
    super.on_account_change();
    this.records.clear();
    this.popups.clear();
    this.offers.clear();
    hub.GRedSystem.setNews('backpack_title_title', 0);
  }

  // ---- records

  /** The one record that is kept up to date; a player of whom nothing is known yet has the usual values. */
  getLocalUserData(uid: Uid): UserData {
    const id = Number(uid);
    let record = this.records.get(id);
    if (!record) {
      record = new UserData(id);
      this.records.set(id, record);
    }
    return record;
  }

  private get own(): UserData {
    return this.getLocalUserData(globalData.myUid);
  }

  /**
   * This and the next two ask the server unless it told within so many seconds (negative: ever). They always give the
   * record, as it was when the server doesn't answer.
   */
  getMyHallUserInfo(maxAge = -1): Promise<UserData> {
    const ask = () => userService.getMyHallUserInfo();
    return this.fetchRecord('getMyHallUserInfo', globalData.myUid, ask, maxAge, () => this.tellHostPage());
  }

  getUserBaseInfo(question: UserQuestion, maxAge = -1): Promise<UserData> {
    const ask = () => userService.getUserBaseInfo(question);
    return this.fetchRecord('getUserBaseInfo', question.target_user_id, ask, maxAge);
  }

  getUserDetailedInfo(question: UserQuestion, maxAge = -1): Promise<UserData> {
    const ask = () => userService.getUserDetailedInfo(question);
    return this.fetchRecord('getUserDetailedInfo', question.target_user_id, ask, maxAge);
  }

  private async fetchRecord(
    type: string,
    uid: Uid,
    ask: () => Promise<object | null>,
    maxAge: number,
    onFresh?: () => void,
  ): Promise<UserData> {
    const record = this.getLocalUserData(uid);
    const fetch = async () => {
      const reply = await ask();
      if (!reply) return null;
      takeOver(record, reply);
      onFresh?.();
      return record;
    };
    await this.cached(type, record.uid, fetch, maxAge);
    return record;
  }

  /** Names and portraits by id, without those of whom nothing could be learned. */
  async getUserListInfo(uids: Uid[]): Promise<Record<number, UserData>> {
    const records = uids.map((uid) => this.getLocalUserData(uid));
    const found = new Set(records.filter((record) => record.name));
    const isComplete = records.every((record) => record.name);
    for (const batch of isComplete ? [] : groupNumbers(records, LIST_LIMIT)) {
      const reply = done(await userService.getUserListInfo(batch.map((record) => record.uid)));
      batch.forEach((record, index) => {
        const user = reply?.user_list?.[index];
        if (!user) return;
        const { name, head, head_frame } = user;
        found.add(Object.assign(record, { name, head, head_frame }));
      });
    }
    return Object.fromEntries(Array.from(found, (record) => [record.uid, record]));
  }

  /** Null for none. One reply serves for the whole process unless a maximum age in seconds is given. */
  getUserExpression(maxAge = -1) {
    return this.cached('Expression', 'getUserExpression', () => userService.getUserExpression(), maxAge);
  }

  /** The name under which a computer player appears, and its results. */
  getAiRandomInfo(uid: number, maxAge = -1) {
    return this.cached('getAiRandomInfo', uid, () => userService.getAiRandomInfo(uid), maxAge);
  }

  /** What was pushed while the line was down never came. Somebody may have asked since the login. */
  @listen_method(EventName.on_sys_login)
  on_sys_login(): void {
    void this.getMyHallUserInfo(LOGIN);
  }

  @listen_method(EventName.on_user_dress_changed)
  on_user_dress_changed(): void {
    void this.getMyHallUserInfo(0);
  }

  /** The page around this one shows the balances too. */
  private tellHostPage(): void {
    if (!env.framed) return;
    const { uid, name, gold_bean, holy_bean } = this.own;
    const { appId, mchId } = AppConfig;
    hub.Gh5Sdk.reportUserInfo(uid, name, JSON.stringify({ gold_bean, holy_bean }), appId, mchId);
  }

  // ---- what the player changes

  async setUserBaseInfo(change: UserChange) {
    const { own } = this;
    const reply = await userService.setUserBaseInfo(change);
    const field = CHANGED[change.opt];
    if (done(reply) && field) Object.assign(own, { [field]: change[field] });
    return reply;
  }

  /** Takes over name, portrait and sex from the account of the mini-game platform. */
  async updateWxInfo({ userInfo }: PlatformUser): Promise<void> {
    if (!userInfo) return;
    const { avatarUrl: head, gender: sex, nickName: name } = userInfo;
    const isNew = name !== this.own.name || head !== this.own.head;
    hub.UiToast.showToast(isNew ? '已同步' : '已同步最新');
    const changes = [
      this.setUserBaseInfo({ opt: ChangeOf.HEAD, head }),
      this.setUserBaseInfo({ opt: ChangeOf.NAME, name }),
    ];
    if (sex) changes.push(this.setUserBaseInfo({ opt: ChangeOf.SEX, sex }));
    await Promise.all(changes);
  }

  /** Whether the title is worn now. Only then `onDone` runs. */
  async changeTitle(titleId: number, onDone?: () => void): Promise<boolean> {
    const { own } = this;
    if (!fineOrTold(await putOn(() => userService.changeTitle(titleId)))) return false;
    own.title = titleId;
    onDone?.();
    return true;
  }

  /** Takes away the mark of a new title. */
  async updateTitle(titleId: number): Promise<void> {
    const reply = await userService.getTitle(titleId);
    if (reply?.all_title_id) this.setTitleInfo(reply.all_title_id, reply.new_title_id);
  }

  setTitleInfo(owned: number[], fresh: number[]): void {
    this.own.haveTitles = owned;
    this.own.newTitles = fresh;
    hub.GRedSystem.setNews('backpack_title_title', fresh.length);
  }

  isHaveTitleByID(titleId: number): boolean {
    return this.own.haveTitles.includes(titleId);
  }

  isHaveTitleRedPointByID(titleId: number): boolean {
    return this.own.newTitles.includes(titleId);
  }

  // ---- popups

  /** Popups come in their turn, each when the form of the one before has closed. */
  queuePopups(...steps: PopupStep[]): void {
    this.popups.add(...steps);
  }

  /** For what comes up by itself and is no reward; it waits until nothing but these windows lies below it. */
  queueOffer<Shown>(offer: Offer<Shown>, over?: readonly string[]): Promise<Shown | null> {
    return this.offers.add(offer, over);
  }

  /** Runs the action once no popup is left, which may be now. */
  showNextFun(action?: () => void): void {
    this.popups.showNextFun(action);
  }

  /** The popups to come, the one on the screen first. */
  get funcList(): PopupStep[] {
    return this.popups.funcList;
  }

  set funcList(steps: PopupStep[]) {
    this.popups.funcList = steps;
  }

  /** What waits for the end of all popups. */
  get endFun(): (() => void)[] {
    return this.popups.endFun;
  }

  set endFun(actions: (() => void)[]) {
    this.popups.endFun = actions;
  }

  // ---- pushes

  private readonly pushes: Record<number, ((message: any) => void) | undefined> = {
    17020: ({ change_type, cur_value }) => {
      const balance = BALANCES[change_type];
      if (balance) this.own[balance] = cur_value;
      this.tellHostPage();
    },
    17254: ({ ret, score }) => {
      if (ret !== 1) return;
      this.own.quenti_score = score;
      eventMananger.sendEvent(EventName.on_change_songjing);
    },
    [Push.REWARD]: (push) => this.queuePopups(...stepsOf(push)),
    17094: async ({ new_level, account_exp }) => {
      const before = this.own.account_level;
      this.own.account_level = new_level;
      this.own.account_exp = account_exp;
      if (new_level > before) hub.accountManager.setLevelUp(before);
      await hub.accountManager.getFreeCanGet();
      eventMananger.sendEvent(EventName.on_refresh_account_canget);
    },
    17057: ({ vip_level, vip_exp }) => {
      const before = this.own.vip_level;
      this.own.vip_exp = vip_exp;
      if (vip_level <= before) return;
      // First, for those who hear of it look it up here.
      this.own.vip_level = vip_level;
      eventMananger.sendEvent(EventName.on_vip_levelup);
      eventMananger.sendEvent(EventName.on_hall_vipchange);
      void hub.vipManager.getVipPri();
      hub.vipManager.setLevelUp(before, vip_level);
    },
    13050: ({ players }) => {
      if (globalData.isSuibeiRule()) return;
      for (const { user_id, gold } of players) this.getLocalUserData(user_id).gold_bean = gold;
    },
    7800: ({ all_title_id, new_title_id }) => this.setTitleInfo(all_title_id, new_title_id),
    17261: ({ target_user_id, charm }) => {
      this.getLocalUserData(target_user_id).charm = charm;
    },
  };

  @listen_method(EventName.on_deal_hallmsg)
  on_deal_hallmsg(id: number, message: any): void {
    this.pushes[id]?.(message);
  }
}
