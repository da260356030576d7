import { D, rowsOf } from '../../../../core/config/D.ts';
import { kOrnamentType } from '../../../../core/constants/dress.ts';
import { kBackpackMenu } from '../../../../core/constants/menus.ts';
import { ShopType } from '../../../../core/constants/shopGoods.ts';
import { settingHelper } from '../../../../core/records/SettingHelper.ts';
import { globalData } from '../../../../core/state/GlobalData.ts';
import type { DressItem } from '../../../../core/wire/hall/bag.ts';
import { log } from '../../../../engine/log.ts';
import { hub } from '../../../../hub.ts';
import { me } from '../../../../services/player/me.ts';
import { DIALECT_VOICE, STANDARD_VOICE, voicesOf } from '../../../../table/settings/voices.ts';
import { TYPE_NAMES } from '../../../shop/pages.ts';
import { offersOf } from './dressOffers.ts';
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

const qualityOf = ({ dressId }: Wearable) => D.itemDress[dressId]?.qualityLv ?? 0;

/** Equipped skins come first, then owned ones. Otherwise, the highest quality comes first. */
const compareWearables = (a: Wearable, b: Wearable): number =>
  Number(b.isWorn) - Number(a.isWorn) || Number(b.isOwned) - Number(a.isOwned) || qualityOf(b) - qualityOf(a);

/** Returns the content of a menu's tabs, or null if the request failed. */
export async function shelvesOf(menu: number): Promise<Shelf[] | null> {
  if (menu === kBackpackMenu.VOICE) return voiceShelves();
  const reply = await hub.userBagManager.getUserDressUp(1, 0);
  return reply && dressShelves(MENUS[menu]!, reply.data);
}

export function dressShelves({ types = [], includesUnavailable }: Menu, dresses: readonly DressItem[]): Shelf[] {
  const things = dresses.flatMap((dress) => {
    const row = D.itemDress[dress.dress_id];
    if (!row) log.error('itemDress has no row', dress.dress_id);
    const isListed = includesUnavailable || dress.own_flag === 1 || (dress.can_buy ?? 0) > 0;
    return row && isListed && types.includes(row.dressType ?? 0) ? [toWearable(dress)] : [];
  });
  const ofType = (type: number) => things.filter(({ dressId }) => D.itemDress[dressId]!.dressType === type);
  return types.map((type) => ({
    id: type,
    name: TYPE_NAMES[type] ?? '',
    wearables: ofType(type).sort(compareWearables),
  }));
}

function toWearable({ dress_id, own_flag, use_flag, can_buy, forever_flag, expire_time }: DressItem): Wearable {
  const isTitle = D.itemDress[dress_id]!.dressType === kOrnamentType.USER_TITLE;
  // Titles are looked up in the player's record. Whether any other skin is new is looked up in the bag, because the
  // player may have looked at the skin since the list was sent.
  return {
    dressId: dress_id,
    isOwned: isTitle ? hub.userManager.isHaveTitleByID(dress_id) : own_flag === 1,
    isWorn: isTitle ? me().title === dress_id : use_flag === 1,
    isNew: isTitle
      ? hub.userManager.isHaveTitleRedPointByID(dress_id)
      : hub.userBagManager.userDressMap.get(dress_id)?.new_flag === 1,
    canBuy: !isTitle && (can_buy ?? 0) > 0,
    until: forever_flag === 1 ? 0 : (expire_time ?? 0),
  };
}

/** The skins that represent the built-in voices, which every player has. */
const BUILT_IN_DRESSES: Record<number, number | undefined> = { [STANDARD_VOICE]: 700_000, [DIALECT_VOICE]: 700_001 };

async function voiceShelves(): Promise<Shelf[] | null> {
  const { shopManager, userBagManager } = hub;
  const [record] = await Promise.all([
    userBagManager.getUserVoice(),
    shopManager.allShopData[ShopType.Makeup] ?? shopManager.getShopList(ShopType.Makeup),
  ]);
  if (!record) return null;
  // Goods that the shop no longer lists can't be bought, even if the config table still contains them.
  const shopEntries = shopManager.allShopData[ShopType.Makeup] ?? {};
  const games = [...new Set(rowsOf(D.voice).map(({ gameid }) => gameid))].filter((game) => game > 0);
  return games
    .sort((a, b) => a - b)
    .map((game) => {
      const hasDialect = !!globalData.getMjconfig(game)?.isfangyan;
      const player = { game, hasDialect, prefersDialect: settingHelper.use_fangyan, voicePack: me().voice_pack };
      const { all, owned, used } = voicesOf(player, record);
      const things = all.map((id): Wearable => {
        const dressId = BUILT_IN_DRESSES[id] ?? D.voice[id]!.dressId;
        const isOwned = owned.includes(id);
        const canBuy = !isOwned && offersOf(dressId).some(({ goods_id }) => shopEntries[goods_id]);
        return { dressId, isOwned, isWorn: id === used, isNew: false, canBuy, until: 0, voice: { game, id } };
      });
      const listed = things.filter(({ isOwned, canBuy }) => isOwned || canBuy);
      // Don't put the voice in use first: a tap equips a voice, which would then jump to another position.
      listed.sort((a, b) => Number(b.isOwned) - Number(a.isOwned));
      return { id: game, name: D.gameInfo[game]?.name ?? '', wearables: listed };
    });
}
