import { D, rowsOf } from '../../../../core/config/D.ts';
import { kOrnamentType } from '../../../../core/constants/dress.ts';
import { kBackpackMenu } from '../../../../core/constants/menus.ts';
import { ShopType } from '../../../../core/constants/shopGoods.ts';
import { settingHelper } from '../../../../core/records/SettingHelper.ts';
import { globalData } from '../../../../core/state/GlobalData.ts';
import type { DressItem } from '../../../../core/wire/hall/bag.ts';
import type { HallReply } from '../../../../core/wire/hallMessages.ts';
import { log } from '../../../../engine/log.ts';
import { hub } from '../../../../hub.ts';
import { me } from '../../../../services/player/me.ts';
import { DIALECT_VOICE, STANDARD_VOICE, voicesOf } from '../../../../table/settings/voices.ts';
import { TYPE_NAMES } from '../../../shop/pages.ts';
import { dressIdOf } from './dressOffers.ts';
import { MENUS, type Menu } from './menus.ts';

/** A skin in the wardrobe, or a voice for one game. */
export interface Wearable {
  dressId: number;
  isOwned: boolean;
  isWorn: boolean;
  isNew: boolean;
  canBuy: boolean;
  /** Expiry time in seconds of server time; 0 if permanent. */
  until: number;
  /** For voices: the game and the voice's id. */
  voice?: { game: number; id: number };
}

/** Content of one tab: the skins of a type, or the voices of a game. */
export interface Shelf {
  id: number;
  name: string;
  wearables: Wearable[];
}

/** True if both are the same skin, or the same voice for the same game. */
export const isSameWearable = (a: Wearable, b: Wearable | null): boolean =>
  a.dressId === b?.dressId && a.voice?.game === b.voice?.game;

const qualityOf = ({ dressId }: Wearable) => D.itemDress[dressId]?.qualityLv ?? 0;

/** Equipped skins come first, then owned ones. Otherwise, the highest quality comes first. */
const compareWearables = (a: Wearable, b: Wearable): number =>
  Number(b.isWorn) - Number(a.isWorn) || Number(b.isOwned) - Number(a.isOwned) || qualityOf(b) - qualityOf(a);

/** Returns the content of a menu's tabs, or null if the request failed. */
export async function shelvesOf(menu: number): Promise<Shelf[] | null> {
  if (menu === kBackpackMenu.VOICE) return voiceShelves();
  const [includesUnowned, maxAge] = [1, 0];
  const reply = await hub.userBagManager.getUserDressUp(includesUnowned, maxAge);
  return reply && dressShelves(MENUS[menu]!, reply.data);
}

const isAvailable = ({ own_flag, can_buy = 0 }: DressItem): boolean => own_flag === 1 || can_buy > 0;

/** Sorts a menu's skins by type, with one tab for each type. Most menus only list skins that are owned or for sale. */
export function dressShelves({ types = [], includesUnavailable }: Menu, dresses: readonly DressItem[]): Shelf[] {
  for (const { dress_id } of dresses) {
    if (!D.itemDress[dress_id]) log.error('itemDress has no row', dress_id);
  }

  const listed = includesUnavailable ? dresses : dresses.filter(isAvailable);

  return types.map((type) => {
    const dressesOfType = listed.filter(({ dress_id }) => D.itemDress[dress_id]?.dressType === type);
    const toWearable = type === kOrnamentType.USER_TITLE ? titleToWearable : dressToWearable;
    const wearables = dressesOfType.map(toWearable).sort(compareWearables);
    return { id: type, name: TYPE_NAMES[type] ?? '', wearables };
  });
}

const expiryOf = ({ forever_flag, expire_time = 0 }: DressItem): number => (forever_flag === 1 ? 0 : expire_time);

function dressToWearable(dress: DressItem): Wearable {
  const { dress_id, own_flag, use_flag, can_buy = 0 } = dress;
  // Whether the skin is new is looked up in the bag, because the player may have looked at the skin since the list was
  // sent.
  const isNew = hub.userBagManager.userDressMap.get(dress_id)?.new_flag === 1;
  return {
    dressId: dress_id,
    isOwned: own_flag === 1,
    isWorn: use_flag === 1,
    isNew,
    canBuy: can_buy > 0,
    until: expiryOf(dress),
  };
}

/** Takes the state of a title from the player's own record (`me()`), because titles aren't kept in the bag. */
function titleToWearable(title: DressItem): Wearable {
  const { dress_id } = title;
  return {
    dressId: dress_id,
    isOwned: hub.userManager.isHaveTitleByID(dress_id),
    isWorn: me().title === dress_id,
    isNew: hub.userManager.isHaveTitleRedPointByID(dress_id),
    canBuy: false,
    until: expiryOf(title),
  };
}

/** The skins that represent the built-in voices, which every player has. */
const BUILT_IN_DRESSES: Record<number, number | undefined> = { [STANDARD_VOICE]: 700_000, [DIALECT_VOICE]: 700_001 };

/** Returns one tab for each game that has voices, or null if the request failed. */
async function voiceShelves(): Promise<Shelf[] | null> {
  const { shopManager, userBagManager } = hub;
  const loadingVoices = userBagManager.getUserVoice();
  // `listDressesInShop` needs the shop's list, which the shop manager stores as soon as it has loaded.
  const loadingShop = shopManager.allShopData[ShopType.Makeup] ?? shopManager.getShopList(ShopType.Makeup);
  const [record] = await Promise.all([loadingVoices, loadingShop]);
  if (!record) return null;

  const gamesWithVoices = new Set(rowsOf(D.voice).map(({ gameid }) => gameid));
  const games = [...gamesWithVoices].filter((game) => game > 0).sort((a, b) => a - b);
  const dressesInShop = listDressesInShop();
  return games.map((game) => voiceShelf(game, record, dressesInShop));
}

/** Lists the voices for a game that the player owns or can buy. */
function voiceShelf(game: number, record: HallReply<'getVoices'>, dressesInShop: Set<number | undefined>): Shelf {
  const hasDialect = !!globalData.getMjconfig(game)?.isfangyan;
  const player = { game, hasDialect, prefersDialect: settingHelper.use_fangyan, voicePack: me().voice_pack };
  const { all: voiceIds, owned: ownedIds, used: usedId } = voicesOf(player, record);

  const voices = voiceIds.map((id): Wearable => {
    // Each voice is represented by a skin, which has its name and picture.
    const dressId = BUILT_IN_DRESSES[id] ?? D.voice[id]!.dressId;
    const isOwned = ownedIds.includes(id);
    const canBuy = !isOwned && dressesInShop.has(dressId);
    return { dressId, isOwned, isWorn: id === usedId, isNew: false, canBuy, until: 0, voice: { game, id } };
  });

  // The equipped voice isn't moved to the front. Otherwise, a voice would jump there when a tap equips it.
  const ownedVoices = voices.filter(({ isOwned }) => isOwned);
  const voicesForSale = voices.filter(({ canBuy }) => canBuy);

  return { id: game, name: D.gameInfo[game]?.name ?? '', wearables: [...ownedVoices, ...voicesForSale] };
}

/** Returns the skins that the shop currently sells. The config table may contain goods that the shop no longer lists. */
function listDressesInShop(): Set<number | undefined> {
  const shopEntries = hub.shopManager.allShopData[ShopType.Makeup] ?? {};
  const goodsInShop = rowsOf(D.shopGoods).filter(({ goods_id }) => shopEntries[goods_id]);
  return new Set(goodsInShop.map(dressIdOf));
}
