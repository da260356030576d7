import { kOrnamentType } from '../../src/core/constants/dress.ts';
import { ItemType } from '../../src/core/constants/items.ts';
import { ShopType } from '../../src/core/constants/shopGoods.ts';
import type { HallMessage } from '../../src/core/wire/defineMessages.ts';
import { Hall } from '../../src/core/wire/hallMessages.ts';
import { wornField } from '../../src/services/player/wornFields.ts';
import { DAY, midnight } from '../days.ts';
import type { HallServer } from '../HallServer.ts';
import { type Handlers, refuse } from '../handler.ts';
import { COINS, DIAMONDS } from '../items.ts';
import { recordGivenItems } from '../missedPushes.ts';
import { type Player, playerData, seconds } from '../Players.ts';
import { mergeProps, multiplyProps } from '../rewards.ts';
import { itemDress } from '../tables/itemDress.ts';
import { itemList } from '../tables/itemList.ts';
import { PlayerError } from '../tables/playerErrors.ts';
import { shopGoods } from '../tables/shopGoods.ts';

export interface Prop {
  prop_id: number;
  prop_num: number;
}

interface BagItem {
  item_id: number;
  item_name: string;
  num: number;
  expire_time: number;
  new_flag: number;
  user_prop_id: number;
}

interface Belongings {
  bag: Record<number, BagItem>;
  /** The player's skins, by id. The value is 1 until the player has looked at the skin, then 0. */
  dresses: Record<number, number>;
  /** When temporary skins expire, as timestamps in seconds. All others are permanent. */
  until?: Record<number, number>;
}

/** An item that is stored as a number in the player's profile, and the push message that reports it. */
interface Balance {
  field: 'holy_bean' | 'gold_bean' | 'quenti_score';
  message: HallMessage;
  contentFor(value: number): object;
}

const BATTLE_COINS = 36;
const BALANCES: Record<number, Balance | undefined> = {
  [DIAMONDS]: {
    field: 'holy_bean',
    message: Hall.balanceChanged,
    contentFor: (cur_value) => ({ change_type: 1, cur_value }),
  },
  [COINS]: {
    field: 'gold_bean',
    message: Hall.balanceChanged,
    contentFor: (cur_value) => ({ change_type: 2, cur_value }),
  },
  [BATTLE_COINS]: {
    field: 'quenti_score',
    message: Hall.battleBalanceChanged,
    contentFor: (score) => ({ ret: 1, score }),
  },
};

// The items of a new player: how many of each, by id.
const TOWN_ITEMS = { 7: 60, 8: 3, 9: 5, 10: 3, 11: 3, 12: 20, 13: 1 };
const PRESENTS = { 24001: 5, 24003: 3, 24005: 3, 24006: 1 };
const FIRST_ITEMS = {
  ...TOWN_ITEMS,
  ...PRESENTS,
  ...{ 16: 500, 901: 3, 903: 2, 906: 2, 921: 3, 922: 10, 923: 1, 924: 1, 925: 1 },
};
/** Skins that every player owns. The first one of each type is the default. */
const FIRST_DRESSES = [
  800000, 2000001, 2120001, 3000001, 4000001, 5000001, 6000001, 7000001, 8000001, 13000001, 6000002, 7000002,
];
/** The `type` of `markItemsSeen` for a skin. The other type is for items. */
const SKIN = 2;
/** Given instead of a skin that the player already owns. */
export const REPLACEMENT: Prop = { prop_id: COINS, prop_num: 1000 };

/** Whether games currently cost the player no stamina. */
export const hasFreeStamina = (player: Player) =>
  Object.values(belongingsOf(player).bag).some(
    ({ item_id, num }) => num > 0 && itemRow(item_id)?.itemType === ItemType.FREE_STAMINA,
  );

const itemRow = (id: number) => itemList.rows.find((row) => row.itemId === id);

/** The skin that an item grants; undefined for other items. */
export function dressGrantedBy(item: number): number | undefined {
  const row = itemRow(item);
  return row?.itemType === ItemType.DRESS ? row.effectParameter : undefined;
}

/** The items and skins of a new player. None of them is marked as new. */
function firstBelongings(): Belongings {
  const bag: Belongings['bag'] = {};
  for (const [id, count] of Object.entries(FIRST_ITEMS)) bag[Number(id)] = createBagItem(Number(id), count, 0);

  const dresses: Belongings['dresses'] = {};
  for (const id of FIRST_DRESSES) dresses[id] = 0;

  return { bag, dresses };
}

/** Returns the player's items and skins. Removes expired ones first. */
function belongingsOf(player: Player): Required<Belongings> {
  const stored = playerData<Belongings>(player, 'belongings', firstBelongings);
  stored.until ??= {};

  for (const [id, end] of Object.entries(stored.until)) {
    if (end <= seconds()) removeDress(player, stored, Number(id));
  }
  for (const { item_id, expire_time } of Object.values(stored.bag)) {
    if (expire_time && expire_time <= seconds()) delete stored.bag[item_id];
  }

  return stored as Required<Belongings>;
}

/** Returns the player's record, in which the default skins have replaced expired ones. */
export function currentUser(player: Player): Player['user'] {
  belongingsOf(player);
  return player.user;
}

/** Removes a skin that has expired. If it was equipped, the default takes its place. */
function removeDress(player: Player, { dresses, until }: Belongings, dress: number): void {
  delete dresses[dress];
  delete until![dress];
  const type = itemDress.rows.find(({ id }) => id === dress)?.dressType ?? 0;
  const field = wornField(type);
  if (field && player.user[field] === dress) player.user[field] = defaultDress(type);
}

const defaultDress = (type: number): number =>
  FIRST_DRESSES.find((id) => itemDress.rows.some((row) => row.id === id && row.dressType === type)) ?? 0;

function equippedDress(player: Player, type: number): number {
  const field = wornField(type);
  return (field && player.user[field]) || defaultDress(type);
}

/** Whether the skin is sold in the skin shop. */
const isSoldInShop = (dress: number): boolean =>
  shopGoods.rows.some(
    ({ shop_id, goods_reward }) => shop_id === ShopType.Makeup && itemRow(goods_reward)?.effectParameter === dress,
  );

/** Whether the player owns the skin permanently. */
export function ownsDress(player: Player, dress: number): boolean {
  const { dresses, until } = belongingsOf(player);
  return dress in dresses && !(dress in until);
}

function createBagItem(item_id: number, num: number, new_flag = 1, expire_time = 0): BagItem {
  const item_name = itemRow(item_id)?.itemName ?? '';
  return { item_id, item_name, num, expire_time, new_flag, user_prop_id: item_id };
}

/** True for all items except balances, which are stored in the player's profile. */
export const isInBag = (item: number): boolean => !BALANCES[item];

/** How many of an item the player has, balances included. Doesn't count skins. */
export function countOf(player: Player, item: number): number {
  const balance = BALANCES[item];
  if (balance) return player.user[balance.field] ?? 0;
  return belongingsOf(player).bag[item]?.num ?? 0;
}

/** When the player's items of this kind expire, as a timestamp in seconds; 0 if they never do, or if there are none. */
export const expiryOf = (player: Player, item: number): number => belongingsOf(player).bag[item]?.expire_time ?? 0;

/** Whether the player hasn't looked at an item since getting it. */
export const isNewItem = (player: Player, item: number): boolean => !!belongingsOf(player).bag[item]?.new_flag;

/** Takes all of these items. If any is missing, takes nothing and returns false. */
export function takeItems(hall: HallServer, player: Player, props: Prop[]): boolean {
  const cost = mergeProps(props);
  if (cost.some(({ prop_id, prop_num }) => countOf(player, prop_id) < prop_num)) return false;
  storeItems(hall, player, multiplyProps(cost, -1));
  return true;
}

/**
 * Gives items without a reward popup, for cases where the client shows them itself or needn't show them. Returns the
 * items for the client, with what the player got instead of skins that they already own.
 */
export function addItems(hall: HallServer, player: Player, props: Prop[]): GivenItem[] {
  const replacedSkins = storeItems(hall, player, props);
  recordGivenItems(player, props);
  const isReplaced = ({ prop_id }: Prop) => replacedSkins.some(({ origin_prop_id }) => origin_prop_id === prop_id);
  return props.map((prop) => (isReplaced(prop) ? { ...prop, replacement: REPLACEMENT } : prop));
}

export type GivenItem = Prop & { replacement?: Prop };

/** What players have got and lost since `collectChanges` was called for them. */
const collectedChanges = new WeakMap<Player, Prop[] | undefined>();

/** Calls the function, and returns its result and everything that the player has got and lost through it. */
export function collectChanges<Result>(player: Player, change: () => Result): [Result, Prop[]] {
  const props: Prop[] = [];
  // A claim can count as a sale, for which an activity may give something more. Those items are collected separately.
  const outerProps = collectedChanges.get(player);
  collectedChanges.set(player, props);
  try {
    return [change(), props];
  } finally {
    collectedChanges.set(player, outerProps);
  }
}

/** What a player gets instead of a skin that they already own, and the item that would have given the skin. */
type ReplacedSkin = Prop & { origin_prop_id: number };

/**
 * Adds items to what the player has, or removes them if `prop_num` is negative, and notifies the client of changed
 * balances and bag items. Returns what was given instead of skins that the player already owns.
 */
export function storeItems(hall: HallServer, player: Player, props: Prop[]): ReplacedSkin[] {
  const belongings = belongingsOf(player);
  const replacedSkins: ReplacedSkin[] = [];
  const changedItems: BagItem[] = [];
  for (const prop of props) {
    const dress = dressGrantedBy(prop.prop_id);
    if (dress !== undefined && ownsDress(player, dress)) {
      // The player already owns the skin permanently, so they get coins instead.
      replacedSkins.push({ origin_prop_id: prop.prop_id, ...REPLACEMENT });
      storeItems(hall, player, [REPLACEMENT]);
      continue;
    }

    collectedChanges.get(player)?.push(prop);
    const balance = BALANCES[prop.prop_id];
    if (balance) changeBalance(hall, player, balance, prop.prop_num);
    else if (dress === undefined) changedItems.push(changeBagItem(belongings, prop));
    else addDress(belongings, dress, prop);
  }

  if (changedItems.length) hall.push(player.user_id, Hall.bagChanged, { data: changedItems });
  for (const { prop_id } of props) hall.emitPlayerEvent('countChanged', player, prop_id);

  return replacedSkins;
}

function changeBalance(hall: HallServer, { user, user_id }: Player, balance: Balance, change: number): void {
  const { field, message, contentFor } = balance;
  const value = (user[field] ?? 0) + change;
  user[field] = value;
  hall.push(user_id, message, contentFor(value));
}

/**
 * Changes the number of an item in the player's bag. Items that are added count as new, and a time limit starts again.
 */
function changeBagItem({ bag }: Belongings, { prop_id, prop_num }: Prop): BagItem {
  const { num = 0, new_flag = 0, expire_time = 0 } = bag[prop_id] ?? {};
  const isAdded = prop_num > 0;
  const { duringTime = 0 } = itemRow(prop_id) ?? {};
  const end = isAdded && duringTime ? seconds() + duringTime : expire_time;
  const changedItem = createBagItem(prop_id, num + prop_num, isAdded ? 1 : new_flag, end);
  bag[prop_id] = changedItem;
  return changedItem;
}

/**
 * Gives the player a skin, permanently or for as many days as the item says. Temporary skins can be extended. Today
 * doesn't count, because the wardrobe only shows whole days: it would say 2 days for a skin that was bought for 3.
 */
function addDress({ dresses, until }: Required<Belongings>, dress: number, { prop_id, prop_num }: Prop): void {
  const { duringTime: days = 0 } = itemRow(prop_id)!;
  if (days) until[dress] = Math.max(until[dress] ?? 0, midnight()) + days * DAY * prop_num;
  else delete until[dress];
  dresses[dress] = 1;
}

/**
 * Gives items. If `isShown` is set, a popup shows them to the player; otherwise the client shows them itself or needn't
 * show them.
 */
export function giveItems(hall: HallServer, player: Player, props: Prop[], { isShown }: { isShown: boolean }): void {
  if (isShown) addAndShowItems(hall, player, props);
  else addItems(hall, player, props);
}

/** Gives items and has the client show them. Some goods contain no items, so nothing is shown. */
export function addAndShowItems(hall: HallServer, player: Player, data: Prop[], window_type = 0): void {
  const extra_compensate = storeItems(hall, player, data);
  if (data.length) hall.push(player.user_id, Hall.rewardReceived, { window_type, data, extra_compensate });
}

/** The player's titles, and those that they haven't looked at yet. */
export function titlesOf(player: Player): { all_title_id: number[]; new_title_id: number[] } {
  const { dresses } = belongingsOf(player);
  const all_title_id = itemDress.rows
    .filter((row) => row.dressType === kOrnamentType.USER_TITLE && Number(row.id) in dresses)
    .map((row) => Number(row.id));
  return { all_title_id, new_title_id: all_title_id.filter((id) => dresses[id]) };
}

/** Whether the player has the skin, permanently or temporarily. */
export const hasDress = (player: Player, dress: number): boolean => dress in belongingsOf(player).dresses;

export const dressCount = (player: Player): number => Object.keys(belongingsOf(player).dresses).length;

/** The number of different items that the player sees in the bag. */
export const itemKindCount = (player: Player): number =>
  Object.values(belongingsOf(player).bag).filter(({ item_id, num }) => num > 0 && itemRow(item_id)?.showType === 1)
    .length;

export function markDressSeen(player: Player, dressId: number): void {
  const { dresses } = belongingsOf(player);
  if (dressId in dresses) dresses[dressId] = 0;
}

export const handlers: Handlers = {
  getSkins: ({ player, fields }) => {
    const { dresses, until } = belongingsOf(player);
    const rows = itemDress.rows.filter((row) => fields.all_flag === 1 || Number(row.id) in dresses);
    const data = rows.map(({ id, dressType = 0 }) => {
      const dress_id = Number(id);
      return {
        dress_id,
        dress_type: dressType,
        own_flag: dress_id in dresses ? 1 : 0,
        use_flag: equippedDress(player, dressType) === dress_id ? 1 : 0,
        can_buy: ownsDress(player, dress_id) || !isSoldInShop(dress_id) ? 0 : 1,
        forever_flag: dress_id in until ? 0 : 1,
        expire_time: until[dress_id] ?? 0,
        new_flag: dresses[dress_id] ?? 0,
      };
    });

    return { data };
  },

  getBag: ({ player }) => {
    const items = Object.values(belongingsOf(player).bag);
    return { data: items.map((item) => ({ ...item, effect_parameter: itemRow(item.item_id)?.effectParameter })) };
  },

  equipSkin: ({ player, fields: { equip_id, equip_type } }) => {
    const row = itemDress.rows.find(({ id, dressType }) => id === equip_id && dressType === equip_type);
    const field = wornField(equip_type);
    if (!row || !field) return refuse(PlayerError.NO_SUCH_DRESS);
    if (!hasDress(player, equip_id)) return refuse(PlayerError.NOT_YOURS);
    player.user[field] = equip_id;
    return {};
  },

  markItemsSeen: ({ player, fields: { type, prop_id = 0, prop_ids = [] } }) => {
    if (type === SKIN) {
      markDressSeen(player, prop_id);
      return {};
    }

    const { bag } = belongingsOf(player);
    for (const id of prop_ids) if (bag[id]) bag[id].new_flag = 0;
    return {};
  },
};
