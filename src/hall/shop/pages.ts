import { type Currency, currencyOfItem, SECOND_CURRENCY } from '../../core/config/currencies.ts';
import { D, rowsOf } from '../../core/config/D.ts';
import { kOrnamentType } from '../../core/constants/dress.ts';
import { kShopMenu } from '../../core/constants/menus.ts';
import { ShopType } from '../../core/constants/shopGoods.ts';
import { VipPower } from '../../core/constants/VipPower.ts';
import type { ShopEntry } from '../../core/wire/hall/shop.ts';
import { hub } from '../../hub.ts';
import { COINS, DIAMONDS } from '../../services/player/items.ts';
import { loadTopUpBonuses } from '../../services/shop/bestTopUp.ts';

const { DESKTOP, CARD_BACK, EFFECT_HAND, EFFECT_VOICE, EFFECT_HU, EFFECT_OUT_CARD, EFFECT_GO_CARD } = kOrnamentType;
const { HEAD_FRAME, CHAT_BUBBLE, HALL_SCENE } = kOrnamentType;

export interface ShopPage {
  name: string;
  icon: string;
  /** A value of `ShopType`. */
  shop: number;
  /**
   * `packs` have a buy button each. So do `specials`, which are shown together with pictures of activities. `offers` are
   * selected first to see their details.
   */
  kind: 'packs' | 'specials' | 'offers';
  /** The `VipPower` whose bonus applies to packs of this page. */
  power?: number;
  /** True if the first purchase of a pack on this page can include a bonus. */
  gifts?: true;
  /** Types of skins shown on this page, each with its own tab (values of `kOrnamentType`). */
  types?: readonly number[];
}

/** The pages of the shop, in the order of its menu. */
export const SHOP_PAGES = new Map<number, ShopPage>([
  [kShopMenu.PRIVILEGE, { name: '推荐', icon: 'art://menu-gift', shop: ShopType.HotSell, kind: 'specials' }],
  [kShopMenu.COIN, { ...currencyPage(currencyOfItem(COINS), ShopType.Goldbean), power: VipPower.COIN_PACKS }],
  [kShopMenu.DIAMOND, { ...currencyPage(currencyOfItem(DIAMONDS), ShopType.Xianbean), gifts: true }],
  [kShopMenu.SECONDARY_DIAMOND, { ...currencyPage(currencyOfItem(DIAMONDS), ShopType.EJDiamond), gifts: true }],
  [kShopMenu.SUIBEI, currencyPage(SECOND_CURRENCY, ShopType.SuiBei)],
  [kShopMenu.PROP, { name: '道具', icon: 'art://item-hammer', shop: ShopType.VQItem, kind: 'offers' }],
  [kShopMenu.DRESS_UP, skinPage('装扮', 'art://menu-wardrobe', HEAD_FRAME, CHAT_BUBBLE)],
  [kShopMenu.ORNAMENT, skinPage('牌桌', 'art://game-mahjong', DESKTOP, CARD_BACK, EFFECT_HAND)],
  [kShopMenu.SPECIAL_EFFECTS, skinPage('特效', 'art://element-fire', EFFECT_HU, EFFECT_OUT_CARD, EFFECT_GO_CARD)],
  [kShopMenu.VOICE, skinPage('语音', 'art://item-megaphone', EFFECT_VOICE)],
  [kShopMenu.HALL_SCENE, skinPage('场景', 'art://scene-house-small-day', HALL_SCENE)],
]);

export const TYPE_NAMES: Record<number, string> = {
  [HEAD_FRAME]: '头像框',
  [CHAT_BUBBLE]: '聊天框',
  [DESKTOP]: '桌布',
  [CARD_BACK]: '牌背',
  [EFFECT_HAND]: '手势',
  [EFFECT_HU]: '胡牌',
  [EFFECT_OUT_CARD]: '出牌',
  [EFFECT_GO_CARD]: '碰杠',
};

function currencyPage({ name, icon }: Currency, shop: ShopType): ShopPage {
  return { name, icon, shop, kind: 'packs', power: VipPower.OTHER_PACKS };
}

function skinPage(name: string, icon: string, ...types: number[]): ShopPage {
  return { name, icon, shop: ShopType.Makeup, kind: 'offers', types };
}

/** Returns the type of the skin that an item contains. */
function dressTypeOf(itemId: number): number | undefined {
  const dressId = D.itemList[itemId]?.effectParameter ?? 0;
  return D.itemDress[dressId]?.dressType;
}

/** Returns the page's skin types of which the shop sells at least one skin, whether or not this player may buy it. */
export function typesOf({ types = [] }: ShopPage): number[] {
  const soldSkins = rowsOf(D.shopGoods).filter(({ shop_id }) => shop_id === ShopType.Makeup);
  const soldTypes = new Set(soldSkins.map(({ goods_reward }) => dressTypeOf(goods_reward)));
  return types.filter((type) => soldTypes.has(type));
}

/** Returns the goods of a page, or null if the request failed. */
export async function loadGoods({ shop, gifts: hasBonuses }: ShopPage): Promise<ShopEntry[] | null> {
  const response = await hub.shopService.getShopList({ shop_id: shop });
  if (!response) return null;
  if (!hasBonuses) return response.goods_list ?? null;

  const bonusOf = await loadTopUpBonuses();
  return response.goods_list.map((entry) => ({ ...entry, ...bonusOf(entry.goods_id) }));
}
