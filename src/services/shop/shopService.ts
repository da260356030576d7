import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { successOrNull, successOrShowRefusal } from '../../core/tools/replies.ts';
import { retryUntilReply } from '../../core/tools/retryUntilReply.ts';
import type { ShopEntry } from '../../core/wire/hall/shop.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import type { Prop } from '../../core/wire/Prop.ts';
import { log } from '../../engine/log.ts';
import { request } from '../../net/request.ts';
import { contentOf } from './contentOf.ts';
import { GoodsType, type PurchaseReply, type ShopList } from './shopTypes.ts';

declare module '../../hub.ts' {
  interface Hub {
    shopService: typeof shopService;
  }
}

interface PurchaseRequest {
  goods_id: number;
  /** Only for goods of the battle rooms' shop: the id of the goods, which that shop requires in this field, too. */
  zen_ving_id?: number;
  /**
   * If undefined, the server sends a push message that shows the received items. With any value, the caller shows them.
   */
  window_flag?: number;
  /** The activity that sells the goods. */
  act_id?: number;
  act_type?: number;
  /** 0 paid, 1 free, 2 after an advertisement, 3 after a share. */
  buy_type?: number;
}

/** Requests about the shops and their goods. Unless noted otherwise, a refusal shows an error and returns null. */
export const shopService = {
  /**
   * Fetches the goods of a shop. Leaves out goods that are sold only to newer clients, as they have no name or price
   * here.
   */
  async getShopList({ shop_id }: { shop_id: number }): Promise<ShopList | null> {
    const reply = successOrShowRefusal(await retryUntilReply(() => request(Hall.getShopGoods, { shop_id })));
    return reply && { ...reply, goods_list: reply.goods_list.filter(({ goods_id }) => D.shopGoods[goods_id]) };
  },

  /** Buys one piece of the goods. Returns the reply even if it is a refusal. */
  async buyItem(purchase: PurchaseRequest): Promise<PurchaseReply | null> {
    const { goods_id, zen_ving_id, act_id = 0, act_type = 0, buy_type = 0 } = purchase;
    // With a 1, the server sends a push message that shows the received items.
    const window_flag = purchase.window_flag === undefined ? 1 : 0;
    const fields = { goods_id, zen_ving_id, window_flag, act_id, act_type, buy_type };

    const reply = await request(Hall.buyGoods, fields, { spends: true });
    successOrShowRefusal(reply);
    return reply;
  },

  /** Returns the reply even if it is a refusal. */
  async buyItems(goods_id: number, buy_nums: number, window_flag = 0): Promise<PurchaseReply | null> {
    if (!buy_nums) {
      log.info('购买失败,数量为0');
      return null;
    }

    const reply = await request(Hall.buySeveralGoods, { goods_id, buy_nums, window_flag }, { spends: true });
    successOrShowRefusal(reply);
    return reply;
  },

  /** Returns the items that a gift contains. */
  preSeeGift: async ({ goods_id }: { goods_id: number }) =>
    successOrShowRefusal<PurchaseReply>(await retryUntilReply(() => request(Hall.previewGift, { goods_id }))),

  /** Returns the items that the goods contain, or an empty list if their content is unknown. */
  async getRewardByGoodsId(goodsId: number): Promise<Prop[]> {
    const goods = D.shopGoods[goodsId];
    if (!goods) {
      log.info('商品错误:', goodsId);
      return [];
    }

    if (goods.goods_type !== GoodsType.GIFT) return contentOf(goodsId) ?? [];

    // Only the server knows what a gift contains.
    const gift = await shopService.preSeeGift({ goods_id: goodsId });
    return gift?.reward ?? [];
  },

  /** Uses an item at the table. Rejects with the server's error id, or with undefined if there was no response. */
  async useProp(item_type: number): Promise<unknown> {
    const reply = await request(Hall.useDeskItem, { room_id: globalData.goldSiteID, item_type }, { spends: true });
    return successOrNull(reply) ?? Promise.reject(reply?.err_id);
  },

  /** Returns the current state of single goods. Refusals aren't shown to the player. */
  async getShopList_v2(goods_list: number[]): Promise<{ goods_info: (ShopEntry | null)[] } | null> {
    return successOrNull(await retryUntilReply(() => request(Hall.getGoods, { goods_list })));
  },
};
