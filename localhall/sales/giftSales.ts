import type { LimitedGoods } from '../../src/hall/activities/gifts/base/limitText.ts';
import { goodsOf, shopEntryOf } from '../handlers/shop.ts';
import type { Player } from '../Players.ts';

/** Whether and how many times the player can still buy the goods, in the format that gift windows expect. */
export function purchaseCountsOf(player: Player, goodsId: number): Required<LimitedGoods> {
  const { can_buy, total_buy_count, current_buy_count } = shopEntryOf(player, goodsOf(goodsId)!);
  const remain_buy_count = total_buy_count ? total_buy_count - current_buy_count : 1;
  return { goods_id: goodsId, can_buy, total_buy_count, remain_buy_count, current_buy_count };
}

export const isSoldOut = (player: Player, goodsId: number): boolean => !purchaseCountsOf(player, goodsId).can_buy;
