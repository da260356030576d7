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
import { DIALECT, STANDARD, voicesOf } from '../../../../table/settings/voices.ts';
import { TYPE_NAMES } from '../../../shop/pages.ts';
import { offersOf } from './dressOffers.ts';
import { MENUS, type Menu } from './menus.ts';

/** A dress in the wardrobe, or a voice for one game. */
export interface Wearable {
  dressId: number;
  isOwned: boolean;
  isWorn: boolean;
  isNew: boolean;
  canBuy: boolean;
  /** Server seconds; 0 for good. */
  until: number;
  /** The voice that it is, and where. */
  voice?: { game: number; id: number };
}

/** What lies under one tab: a type of dresses, or the voices of a game. */
export interface Shelf {
  id: number;
  name: string;
  things: Wearable[];
}

const quality = ({ dressId }: Wearable) => D.itemDress[dressId]?.qualityLv ?? 0;

/** What is worn comes first, then what the player has, then the best. */
const inOrder = (a: Wearable, b: Wearable): number =>
  Number(b.isWorn) - Number(a.isWorn) || Number(b.isOwned) - Number(a.isOwned) || quality(b) - quality(a);

/** Null when nobody knows. */
export async function shelvesOf(menu: number): Promise<Shelf[] | null> {
  if (menu === kBackpackMenu.VOICE) return voiceShelves();
  const reply = await hub.userBagManager.getUserDressUp(1, 0);
  return reply && dressShelves(MENUS[menu]!, reply.data);
}

export function dressShelves({ types = [], isWhole }: Menu, dresses: readonly DressItem[]): Shelf[] {
  const things = dresses.flatMap((dress) => {
    const row = D.itemDress[dress.dress_id];
    if (!row) log.error('itemDress has no row', dress.dress_id);
    const isSeen = isWhole || dress.own_flag === 1 || (dress.can_buy ?? 0) > 0;
    return row && isSeen && types.includes(row.dressType ?? 0) ? [wearable(dress)] : [];
  });
  const ofType = (type: number) => things.filter(({ dressId }) => D.itemDress[dressId]!.dressType === type);
  return types.map((type) => ({ id: type, name: TYPE_NAMES[type] ?? '', things: ofType(type).sort(inOrder) }));
}

function wearable({ dress_id, own_flag, use_flag, can_buy, forever_flag, expire_time }: DressItem): Wearable {
  const isTitle = D.itemDress[dress_id]!.dressType === kOrnamentType.USER_TITLE;
  // Titles are the record's matter, and so is what the player has looked at since the list was sent.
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

/** The dresses that stand for the voices that everybody has. */
const BUILT_IN: Record<number, number | undefined> = { [STANDARD]: 700_000, [DIALECT]: 700_001 };

async function voiceShelves(): Promise<Shelf[] | null> {
  const { shopManager, userBagManager } = hub;
  const [record] = await Promise.all([
    userBagManager.getUserVoice(),
    shopManager.allShopData[ShopType.Makeup] ?? shopManager.getShopList(ShopType.Makeup),
  ]);
  if (!record) return null;
  // What the shop has taken off its list can't be bought, though the table still names it.
  const sold = shopManager.allShopData[ShopType.Makeup] ?? {};
  const games = [...new Set(rowsOf(D.voice).map(({ gameid }) => gameid))].filter((game) => game > 0);
  return games
    .sort((a, b) => a - b)
    .map((game) => {
      const hasDialect = !!globalData.getMjconfig(game)?.isfangyan;
      const player = { game, hasDialect, prefersDialect: settingHelper.use_fangyan, voicePack: me().voice_pack };
      const { all, owned, used } = voicesOf(player, record);
      const things = all.map((id): Wearable => {
        const dressId = BUILT_IN[id] ?? D.voice[id]!.dressId;
        const isOwned = owned.includes(id);
        const canBuy = !isOwned && offersOf(dressId).some(({ goods_id }) => sold[goods_id]);
        return { dressId, isOwned, isWorn: id === used, isNew: false, canBuy, until: 0, voice: { game, id } };
      });
      const seen = things.filter(({ isOwned, canBuy }) => isOwned || canBuy);
      // The order stays: a tap on a voice puts it on, and it must not run away.
      seen.sort((a, b) => Number(b.isOwned) - Number(a.isOwned));
      return { id: game, name: D.gameInfo[game]?.name ?? '', things: seen };
    });
}
