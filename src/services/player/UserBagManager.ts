import { ManagerHelper } from '../../core/cache/ManagerHelper.ts';
import { D } from '../../core/config/D.ts';
import { kOrnamentType } from '../../core/constants/dress.ts';
import { ItemType } from '../../core/constants/items.ts';
import { listen_method } from '../../core/events/EventHelper.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { settingHelper } from '../../core/records/SettingHelper.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { insist } from '../../core/tools/insist.ts';
import type { BagItem, DressItem, SummonState } from '../../core/wire/hall/bag.ts';
import type { HallRequests } from '../../core/wire/hallMessages.ts';
import { Push } from '../../core/wire/pushes.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { request } from '../../net/request.ts';
import type { RedPointKey } from '../../ui/redDots/RedPointKey.ts';
import { done, doneOrTold } from '../shared/replies.ts';
import { type BagReply, type Dress, type DressReply, INFINITE_TYPE } from './bag.ts';
import { me } from './me.ts';
import { putOn } from './putOn.ts';
import { wornField } from './wornFields.ts';

declare module '../../hub.ts' {
  interface Hub {
    userBagManager: UserBagManager;
  }
}

declare module '../../core/state/tableRecords.ts' {
  interface TableData {
    /** Balls held when the hand began, on the way to a divine-beast room. */
    start_ball_num?: number;
  }
}

type Uses = HallRequests[105006]['prop_info'];

/** Counts the things in the bag that the player hasn't looked at. */
const BAG_DOT = 'backpack_prop_item';
const UNLIMITED_STAMINA = 3008;
const MAX_AGE = 600;

/** Where new dresses are counted, by type. */
const DressTypeToRedPoint: Record<number, RedPointKey | undefined> = {
  [kOrnamentType.HEAD_FRAME]: 'backpack_dressup_headframe_item',
  [kOrnamentType.CHAT_BUBBLE]: 'backpack_dressup_chat_item',
  [kOrnamentType.DESKTOP]: 'backpack_ornament_desk_item',
  [kOrnamentType.CARD_BACK]: 'backpack_ornament_back_item',
  [kOrnamentType.EFFECT_HU]: 'backpack_specialeffects_hu_item',
  [kOrnamentType.EFFECT_OUT_CARD]: 'backpack_specialeffects_chu_item',
  [kOrnamentType.HALL_SCENE]: 'backpack_hallscene_item',
  [kOrnamentType.USER_TITLE]: 'backpack_title_title',
  [kOrnamentType.EFFECT_GO_CARD]: 'backpack_specialeffects_go_item',
  [kOrnamentType.EFFECT_HAND]: 'backpack_ornament_hand_item',
  [kOrnamentType.C10_DRESS]: 'c10_dress_item',
};

/** The player's items and dresses. */
export class UserBagManager extends ManagerHelper {
  userBagMap = new Map<number, BagItem>();
  userDressMap = new Map<number, DressItem>();
  /** Chosen in the backpack. */
  currentItemId = 0;
  /** The styles that are items too: desks, and backs of tiles. */
  readonly deskConfig: Record<number, number> = { 4101: 0, 4103: 1 };
  readonly paibeiConfig: Record<number, number> = { 4102: 0, 4104: 1 };

  override on_account_change(): void {
    super.on_account_change();
    this.userBagMap = new Map();
    this.userDressMap = new Map();
    this.currentItemId = 0;
    for (const key of [BAG_DOT, ...Object.values(DressTypeToRedPoint)]) hub.GRedSystem.setNews(key!, 0);
  }

  // ---- what the player has

  /** The one way to learn how many of an item the player can use. */
  getValidItemCountById(itemId: number): number {
    const item = this.userBagMap.get(Number(itemId));
    return item && isValid(item) ? item.num : 0;
  }

  /** Seconds; 0 for ever, and for an item that the player hasn't. */
  getItemExpireTime(itemId: number): number {
    return this.userBagMap.get(Number(itemId))?.expire_time ?? 0;
  }

  /** Whether the player has an item of this `INFINITE_TYPE` that would fill up his balance now. */
  getcountByItemtype_infinite(kind: number): boolean {
    const items = [...this.userBagMap.values()].filter(
      (item) => itemType(item) === kind && isValid(item) && item.num > 0,
    );
    const limits = items.map((item) => D.itemList[item.item_id]?.effectParameter ?? 0);
    return this.balanceOf(kind) < Math.max(0, ...limits);
  }

  private balanceOf(kind: number): number {
    if (kind === INFINITE_TYPE.INFINITE_SUIBEI) return this.getValidItemCountById(globalData.secondGoldID);
    return me().gold_bean;
  }

  getMySongJingCount(): number {
    return me().quenti_score;
  }

  /** Notes for the table how many balls its room has brought so far. */
  get_BagBallCount(): void {
    const row = D.godBeastItem[globalData.goldSiteID];
    if (row && globalData.gameData) globalData.gameData.start_ball_num = this.getValidItemCountById(row.lootItemId);
  }

  // ---- asking for it

  /** Null when it can't be had; a reply serves for so many seconds. */
  getUserBag(maxAge = MAX_AGE): Promise<BagReply | null> {
    const ask = async () => {
      const reply = done(await insist((timeout) => request(105003, {}, { timeout })));
      if (reply) this.userBagMap = new Map(reply.data.map((item) => [item.item_id, item]));
      return reply;
    };
    return this.cached('Bag', 'getUserBag', ask, maxAge);
  }

  /** The dresses the player owns or, with `all_flag` 1, all there are. */
  getUserDressUp(all_flag = 0, maxAge = MAX_AGE): Promise<DressReply | null> {
    const ask = async () => done(await insist((timeout) => request(105002, { all_flag }, { timeout })));
    return this.cached('Dress', `getUserDressUp${all_flag}`, ask, maxAge);
  }

  /** Also keeps them in `userDressMap`. */
  async getUserDressUpMap(all_flag = 0): Promise<DressReply | null> {
    const reply = await this.getUserDressUp(all_flag, 0);
    for (const dress of reply?.data ?? []) this.userDressMap.set(dress.dress_id, dress);
    return reply;
  }

  @listen_method(EventName.on_sys_login)
  on_sys_login(): void {
    takeStylesOff();
    void this.on_bag_prop_refresh();
    void this.on_bag_dress_refresh();
  }

  @listen_method(EventName.on_bag_prop_refresh)
  async on_bag_prop_refresh(): Promise<void> {
    const reply = await this.getUserBag(0);
    if (!reply) return;
    this.countNewItems();
    const isStamina = (item: BagItem) => itemType(item) === ItemType.FREE_STAMINA;
    tellChange(reply.data, isStamina);
  }

  @listen_method(EventName.on_bag_dress_refresh)
  async on_bag_dress_refresh(): Promise<void> {
    const reply = await this.getUserDressUpMap();
    if (!reply) return;
    const fresh = reply.data.filter(({ new_flag }) => new_flag === 1);
    for (const { dress_id } of fresh) if (!D.itemDress[dress_id]) log.warn('itemDress has no row', dress_id);
    // Also the types that have nothing new any more: their dots would stay for ever.
    for (const [type, key] of Object.entries(DressTypeToRedPoint)) {
      const count = fresh.filter(({ dress_id, dress_type }) => dress_type === Number(type) && D.itemDress[dress_id]);
      // Titles have a list of their own, which also says when none is new: they may be missing here.
      if (count.length || Number(type) !== kOrnamentType.USER_TITLE) hub.GRedSystem.setNews(key!, count.length);
    }
  }

  @listen_method(EventName.on_deal_hallmsg)
  on_deal_hallmsg(id: number, message: any): void {
    if (id !== Push.BAG_CHANGED) return;
    const items: BagItem[] = message.data;
    for (const item of items) this.userBagMap.set(item.item_id, item);
    tellChange(items, ({ item_id }) => item_id === UNLIMITED_STAMINA);
  }

  // ---- what is new

  private countNewItems(): void {
    const fresh = [...this.userBagMap.values()].filter(
      ({ item_id, new_flag }) => new_flag === 1 && D.itemList[item_id]?.showType === 1,
    );
    hub.GRedSystem.setNews(BAG_DOT, fresh.length);
  }

  /** The mark goes at once; the server is told. */
  async lookAtItem(item: BagItem): Promise<void> {
    item.new_flag = 0;
    this.countNewItems();
    await this.cancelRedPoint({ type: 1, prop_ids: [item.user_prop_id ?? 0] });
  }

  /** The same for a dress. A list that was on its way may still call it new: its dot is taken off only once. */
  async lookAtDress(dressId: number): Promise<void> {
    const dress = this.userDressMap.get(dressId);
    if (dress?.new_flag === 1) {
      dress.new_flag = 0;
      const dot = DressTypeToRedPoint[dress.dress_type];
      if (dot) hub.GRedSystem.decrementNews(dot);
    }
    await this.cancelRedPoint({ type: 2, prop_id: dressId });
  }

  // ---- using it

  /** The player's record knows it at once. */
  async useDress({ equip_id, equip_type }: Dress) {
    const reply = doneOrTold(await putOn(() => request(105004, { equip_id, equip_type })));
    const field = wornField(equip_type);
    if (reply && field) me()[field] = equip_id;
    return reply;
  }

  /** Puts all on at once; `onAnswer` runs for each. Gives those that could not be put on. */
  async useDressBatch(dresses: Dress[], onAnswer?: () => void): Promise<Dress[]> {
    const results = await Promise.all(
      dresses.map(async (dress) => {
        const isTitle = dress.equip_type === kOrnamentType.USER_TITLE;
        const isOn = await (isTitle ? hub.userManager.changeTitle(dress.equip_id) : this.useDress(dress));
        onAnswer?.();
        return isOn;
      }),
    );
    return dresses.filter((_, at) => !results[at]);
  }

  async propUse(prop_info: Uses, tel?: string, ver_code?: string, extra?: object) {
    return done(await this.useUp(prop_info, tel, ver_code, extra));
  }

  /** As `propUse`; the reply also when it is a refusal. */
  async useUp(prop_info: Uses, tel?: string, ver_code?: string, extra?: object) {
    const reply = await request(105006, { prop_info, tel, ver_code, ...extra }, { spends: true });
    doneOrTold(reply);
    return reply;
  }

  /** Type 1: bag entries by their `user_prop_id`; type 2: a dress. */
  async cancelRedPoint(seen: HallRequests[105007]) {
    return doneOrTold(await request(105007, seen));
  }

  /** Refusals too are the caller's. */
  combineProp(prop_info: Uses) {
    return request(105009, { prop_info, window_flag: 1 }, { spends: true });
  }

  async getUserVoice() {
    return doneOrTold(await request(105011));
  }

  async useVoice(game_id: number, voice_id: number) {
    return doneOrTold(await putOn(() => request(105012, { game_id, voice_id })));
  }

  async getUserSummon(dress_id: number): Promise<SummonState | null> {
    return doneOrTold(await insist(() => request(105013, { dress_id })));
  }

  async useSummon(num: number, dress_id: number): Promise<SummonState | null> {
    return doneOrTold(await request(105014, { num, dress_id }, { spends: true }));
  }
}

/** Cloth and tile backs are kept on the device: who signs in there may not own what somebody else chose. */
function takeStylesOff(): void {
  const { myUid } = globalData;
  const { style_owner } = settingHelper;
  if (style_owner === myUid) return;
  settingHelper.style_owner = myUid;
  if (style_owner) Object.assign(settingHelper, { desk_select: 0, pai_select: 0 });
}

const itemType = ({ item_id }: BagItem) => D.itemList[item_id]?.itemType;

function isValid({ expire_time }: BagItem): boolean {
  return expire_time === 0 || expire_time > globalData.getServerTime() / 1000;
}

/** Tells which items changed, and first whether stamina is unlimited. */
function tellChange(items: BagItem[], isStamina: (item: BagItem) => boolean): void {
  const ends = items.filter(isStamina).map((item) => item.expire_time);
  globalData.maxInfiniteExpire = Math.max(globalData.maxInfiniteExpire, ...ends);
  if (items.length && globalData.maxInfiniteExpire) eventMananger.sendEvent(EventName.on_get_infinite_strength);
  eventMananger.sendEvent(
    EventName.on_bag_itemChange,
    items.map((item) => item.item_id),
  );
}
