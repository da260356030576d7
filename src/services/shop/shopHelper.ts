import { D } from '../../core/config/D.ts';
import type { MakeupType } from '../../core/constants/dress.ts';
import type { ItemDressRow } from '../../core/state/dress.ts';
import type { ShopEntry } from '../../core/wire/hall/shop.ts';
import { log } from '../../engine/log.ts';

declare module '../../hub.ts' {
  interface Hub {
    shopHelper: typeof shopHelper;
  }
}

interface OwnDress {
  dress_id: number;
  own_flag?: number;
  use_flag?: number;
}

/** The id of the skin that an entry sells. */
const dressIdOf = ({ goods_id }: ShopEntry) => D.itemList[D.shopGoods[goods_id]?.goods_reward ?? 0]?.effectParameter;

/** Returns the skin that the goods contain. If a row is missing in the config tables, that is logged. */
function soldDress(goodsId: number): ItemDressRow | undefined {
  const goods = D.shopGoods[goodsId];
  if (!goods) {
    log.debug('在配置表中到不到对应的商品，goods_id:', goodsId);
    return undefined;
  }

  const { goods_reward } = goods;
  const item = D.itemList[goods_reward];
  if (!item) {
    log.debug('在道具表中到不到对应的商品，goods_reward:', goods_reward, goodsId);
    return undefined;
  }

  const dress = D.itemDress[item.effectParameter ?? 0];
  if (!dress) log.debug('itemDress has no row', item.effectParameter, goods_reward, goodsId);

  return dress;
}

/** Filters a shop's list for the pages where players choose the skins of their table. */
export const shopHelper = {
  getMakeupByType(entries: ShopEntry[], type: MakeupType): ShopEntry[] {
    return entries.filter(({ goods_id }) => soldDress(goods_id)?.dressType === type);
  },

  /** Like `getMakeupByType`, but also adds to each entry whether the player owns and uses the skin. */
  getMyshopShow(entries: ShopEntry[], dresses: OwnDress[], type: MakeupType) {
    const matchingEntries = shopHelper.getMakeupByType(entries, type);
    if (entries.length && !matchingEntries.length) log.info('make up no data come here ask server');
    return matchingEntries.map((entry) => {
      const dress = dresses.find(({ dress_id }) => dress_id === dressIdOf(entry));
      return { ...entry, isOwn: dress?.own_flag ?? 0, isUse: dress?.use_flag ?? 0 };
    });
  },
};
