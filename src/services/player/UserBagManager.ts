import { ManagerHelper } from '../../core/cache/ManagerHelper.ts';
import { CURRENCIES } from '../../core/config/currencies.ts';
import { D } from '../../core/config/D.ts';
import { kOrnamentType } from '../../core/constants/dress.ts';
import { ItemType } from '../../core/constants/items.ts';
import { listen_method } from '../../core/events/EventHelper.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { settingHelper } from '../../core/records/SettingHelper.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { successOrNull, successOrShowRefusal } from '../../core/tools/replies.ts';
import { retryUntilReply } from '../../core/tools/retryUntilReply.ts';
import type { BagItem, DressItem, SummonState } from '../../core/wire/hall/bag.ts';
import { Hall, type RequestFields } from '../../core/wire/hallMessages.ts';
import { isPush } from '../../core/wire/pushes.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { request } from '../../net/request.ts';
import type { RedPointKey } from '../../ui/redDots/RedPointKey.ts';
import type { BagReply, Dress, DressReply } from './bag.ts';
import { COINS } from './items.ts';
import { countOf, me } from './me.ts';
import { requestEquip } from './requestEquip.ts';
import { wornField } from './wornFields.ts';

declare module '../../hub.ts' {
  interface Hub {
    userBagManager: UserBagManager;
  }
}

declare module '../../core/state/tableRecords.ts' {
  interface TableData {
    /**
     * The number of balls that the player had when the hand began. Balls are the key items of the divine beast rooms.
     */
    start_ball_num?: number;
  }
}

declare module '../../core/events/Events.ts' {
  interface Events {
    on_bag_itemChange: [itemIds: readonly number[]];
    on_get_infinite_strength: [];
  }
}

/** What the player has viewed, in reports to the server. */
const ViewedKind = { ITEM: 1, SKIN: 2 } as const;

type Uses = RequestFields<'useItems'>['prop_info'];

/** The red dot that counts the items in the bag that the player hasn't viewed yet. */
const BAG_DOT = 'backpack_prop_item';
/** The item that lets the player play the make-ten game without stamina for some time. */
const UNLIMITED_STAMINA = 3008;
/** How long responses about the bag and the skins are cached, in seconds. */
const MAX_AGE = 600;

/** The red dots that count new skins, by type. */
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

/** Stores the player's items and skins, and sends the requests to use them. */
export class UserBagManager extends ManagerHelper {
  userBagMap = new Map<number, BagItem>();
  /** Whether `userBagMap` is complete. After a login, it is empty until the response has arrived. */
  isBagLoaded = false;
  userDressMap = new Map<number, DressItem>();
  /** The item that is selected in the backpack. */
  currentItemId = 0;
  /** Table and tile-back styles that are also items, by item ID. */
  readonly deskConfig: Record<number, number> = { 4101: 0, 4103: 1 };
  readonly paibeiConfig: Record<number, number> = { 4102: 0, 4104: 1 };

  override on_account_change(): void {
    super.on_account_change();
    this.userBagMap = new Map();
    this.isBagLoaded = false;
    this.userDressMap = new Map();
    this.currentItemId = 0;
    for (const key of [BAG_DOT, ...Object.values(DressTypeToRedPoint)]) hub.GRedSystem.setNews(key!, 0);
  }

  // ---- what the player has

  /**
   * Returns how many of an item the player can use. Call this instead of reading `userBagMap`, which may contain
   * expired items.
   */
  getValidItemCountById(itemId: number): number {
    const item = this.userBagMap.get(Number(itemId));
    return item && isUsable(item) ? item.num : 0;
  }

  /**
   * Returns when the item expires, as a timestamp in seconds. 0 means that it never expires, or that the player doesn't
   * have it.
   */
  getItemExpireTime(itemId: number): number {
    return this.userBagMap.get(Number(itemId))?.expire_time ?? 0;
  }

  /** Whether the player has an item of this `INFINITE_TYPE` that would top up their balance now. */
  getcountByItemtype_infinite(kind: number): boolean {
    const usableItems = [...this.userBagMap.values()].filter(
      (item) => itemTypeOf(item) === kind && isUsable(item) && item.num > 0,
    );
    // Each of these items only tops up a balance below its own limit.
    const limits = usableItems.map((item) => D.itemList[item.item_id]?.effectParameter ?? 0);
    const currency = CURRENCIES.find(({ refillType }) => refillType === kind);
    return countOf(currency?.item ?? COINS) < Math.max(0, ...limits);
  }

  getMySongJingCount(): number {
    return me().quenti_score;
  }

  /** Stores in the table's data how many balls for the divine beast room the player has now. */
  get_BagBallCount(): void {
    const row = D.godBeastItem[globalData.goldSiteID];
    if (row && globalData.gameData) globalData.gameData.start_ball_num = this.getValidItemCountById(row.lootItemId);
  }

  // ---- fetching items and skins

  /**
   * Fetches the items in the player's bag, and updates everything that depends on them. Returns null if the request
   * failed. A response is cached for `maxAge` seconds.
   */
  getUserBag(maxAge = MAX_AGE): Promise<BagReply | null> {
    const load = async () => {
      const response = successOrNull(await retryUntilReply((timeout) => request(Hall.getBag, {}, { timeout })));
      if (response) this.storeItems(response.data);
      return response;
    };
    return this.fetchCached('Bag', 'getUserBag', load, maxAge);
  }

  private storeItems(items: BagItem[]): void {
    this.userBagMap = new Map(items.map((item) => [item.item_id, item]));
    this.isBagLoaded = true;
    this.countNewItems();
    storeStaminaAndNotify(items, (item) => itemTypeOf(item) === ItemType.FREE_STAMINA);
  }

  /** Returns the skins that the player owns or, with `all_flag` 1, all that exist. */
  getUserDressUp(all_flag = 0, maxAge = MAX_AGE): Promise<DressReply | null> {
    const load = async () =>
      successOrNull(await retryUntilReply((timeout) => request(Hall.getSkins, { all_flag }, { timeout })));
    return this.fetchCached('Dress', `getUserDressUp${all_flag}`, load, maxAge);
  }

  /** Like `getUserDressUp`, but always fetches the skins and also stores them in `userDressMap`. */
  async getUserDressUpMap(all_flag = 0): Promise<DressReply | null> {
    const response = await this.getUserDressUp(all_flag, 0);
    for (const dress of response?.data ?? []) this.userDressMap.set(dress.dress_id, dress);
    return response;
  }

  @listen_method(EventName.on_sys_login)
  on_sys_login(): void {
    resetStyles();
    void this.getUserBag(0);
    void this.on_bag_dress_refresh();
  }

  @listen_method(EventName.on_bag_prop_refresh)
  on_bag_prop_refresh(): void {
    void this.getUserBag(0);
  }

  /** Fetches the player's skins, and updates the red dots that count the new ones. */
  @listen_method(EventName.on_bag_dress_refresh)
  async on_bag_dress_refresh(): Promise<void> {
    const response = await this.getUserDressUpMap();
    if (!response) return;

    const newEntries = response.data.filter(({ new_flag }) => new_flag === 1);
    for (const { dress_id } of newEntries) {
      if (!D.itemDress[dress_id]) log.warn('itemDress has no row', dress_id);
    }

    const newSkins = newEntries.filter(({ dress_id }) => D.itemDress[dress_id]);
    for (const [typeText, dot] of Object.entries(DressTypeToRedPoint)) {
      const type = Number(typeText);
      const newCount = newSkins.filter(({ dress_type }) => dress_type === type).length;

      // A count of 0 clears the red dot. Titles are an exception: they also have a list of their own, which clears their
      // red dot (see `setTitleInfo`).
      const isTitle = type === kOrnamentType.USER_TITLE;
      const mayBeCleared = !isTitle;
      if (newCount > 0 || mayBeCleared) hub.GRedSystem.setNews(dot!, newCount);
    }
  }

  @listen_method(EventName.on_deal_hallmsg)
  on_deal_hallmsg(id: number, message: unknown): void {
    if (!isPush(Hall.bagChanged, id, message)) return;

    const { data: items } = message;
    for (const item of items) this.userBagMap.set(item.item_id, item);
    this.countNewItems();
    storeStaminaAndNotify(items, ({ item_id }) => item_id === UNLIMITED_STAMINA);
  }

  // ---- new items

  /**
   * Updates the red dot for new items. Items that were used up don't count, because the backpack no longer shows them, so
   * the player couldn't remove their mark.
   */
  private countNewItems(): void {
    const newEntries = [...this.userBagMap.values()].filter(
      ({ item_id, num, new_flag }) => num > 0 && new_flag === 1 && D.itemList[item_id]?.showType === 1,
    );
    hub.GRedSystem.setNews(BAG_DOT, newEntries.length);
  }

  /** Marks an item as viewed: removes its mark at once and notifies the server. */
  async lookAtItem(item: BagItem): Promise<void> {
    item.new_flag = 0;
    this.countNewItems();
    await this.cancelRedPoint({ type: ViewedKind.ITEM, prop_ids: [item.user_prop_id ?? 0] });
  }

  /**
   * Marks a skin as viewed. The calling window may have an outdated list that still shows the skin as new, so the red
   * dot's count is only reduced if `userDressMap` says so, too.
   */
  async lookAtDress(dressId: number): Promise<void> {
    const dress = this.userDressMap.get(dressId);
    if (dress?.new_flag === 1) {
      dress.new_flag = 0;
      const dot = DressTypeToRedPoint[dress.dress_type];
      if (dot) hub.GRedSystem.decrementNews(dot);
    }

    await this.cancelRedPoint({ type: ViewedKind.SKIN, prop_id: dressId });
  }

  // ---- using items

  /** Equips a skin. If that succeeds, the player's record is updated at once. */
  async useDress({ equip_id, equip_type }: Dress) {
    const response = await requestEquip(() => request(Hall.equipSkin, { equip_id, equip_type }));
    const field = wornField(equip_type);
    if (response && field) me()[field] = equip_id;
    return response;
  }

  /** Equips several skins at once. `onResponse` runs for each of them. Returns those that couldn't be equipped. */
  async useDressBatch(dresses: Dress[], onResponse?: () => void): Promise<Dress[]> {
    const equip = async (dress: Dress) => {
      const isTitle = dress.equip_type === kOrnamentType.USER_TITLE;
      const isEquipped = await (isTitle ? hub.userManager.changeTitle(dress.equip_id) : this.useDress(dress));
      onResponse?.();
      return isEquipped;
    };

    const results = await Promise.all(dresses.map(equip));
    return dresses.filter((_, index) => !results[index]);
  }

  /** Uses items. Returns null if that failed; the player has already seen a refusal. */
  async propUse(prop_info: Uses, tel?: string, ver_code?: string, extra?: object) {
    return successOrShowRefusal(await this.useUp(prop_info, tel, ver_code, extra));
  }

  /** Like `propUse`, but returns the unprocessed response, so the caller has to handle refusals, too. */
  useUp(prop_info: Uses, tel?: string, ver_code?: string, extra?: object) {
    return request(Hall.useItems, { prop_info, tel, ver_code, ...extra }, { spends: true });
  }

  /**
   * Reports to the server what the player has viewed. Type 1 stands for items in the bag, named by their
   * `user_prop_id`; type 2 stands for a skin.
   */
  async cancelRedPoint(viewedEntries: RequestFields<'markItemsSeen'>) {
    return successOrShowRefusal(await request(Hall.markItemsSeen, viewedEntries));
  }

  /** Combines items into others. Returns the unprocessed response, so the caller has to handle refusals, too. */
  combineProp(prop_info: Uses) {
    return request(Hall.combineItems, { prop_info, window_flag: 1 }, { spends: true });
  }

  /** Fetches the voices that the player owns and uses. */
  async getUserVoice() {
    return successOrShowRefusal(await request(Hall.getVoices));
  }

  useVoice(game_id: number, voice_id: number) {
    return requestEquip(() => request(Hall.useVoice, { game_id, voice_id }));
  }

  /** Fetches the player's state in the prize draw for this skin. */
  async getUserSummon(dress_id: number): Promise<SummonState | null> {
    return successOrShowRefusal(await retryUntilReply(() => request(Hall.getSummon, { dress_id })));
  }

  /** Draws `num` prizes in the prize draw for this skin. */
  async useSummon(num: number, dress_id: number): Promise<SummonState | null> {
    return successOrShowRefusal(await request(Hall.drawFromSummon, { num, dress_id }, { spends: true }));
  }
}

/**
 * Resets the styles of the table cloth and the tile backs if another player signs in on this device. The styles are
 * stored on the device, and the new player may not own them.
 */
function resetStyles(): void {
  const { myUid } = globalData;
  const { style_owner } = settingHelper;
  if (style_owner === myUid) return;

  settingHelper.style_owner = myUid;
  const hadOtherOwner = !!style_owner;
  if (hadOtherOwner) Object.assign(settingHelper, { desk_select: 0, pai_select: 0 });
}

const itemTypeOf = ({ item_id }: BagItem) => D.itemList[item_id]?.itemType;

function isUsable({ expire_time }: BagItem): boolean {
  return expire_time === 0 || expire_time > globalData.getServerTime() / 1000;
}

/** Stores when the player's unlimited stamina ends, and notifies listeners of the changed items. */
function storeStaminaAndNotify(items: BagItem[], isStamina: (item: BagItem) => boolean): void {
  const expireTimes = items.filter(isStamina).map((item) => item.expire_time);
  globalData.store({ maxInfiniteExpire: Math.max(globalData.maxInfiniteExpire, ...expireTimes) });
  if (items.length && globalData.maxInfiniteExpire) eventMananger.sendEvent(EventName.on_get_infinite_strength);

  const itemIds = items.map((item) => item.item_id);
  eventMananger.sendEvent(EventName.on_bag_itemChange, itemIds);
}
