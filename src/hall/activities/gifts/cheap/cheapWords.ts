import { D } from '../../../../core/config/D.ts';
import { format } from '../../../../core/tools/numbers.ts';
import type { GoodsRow } from '../../../../ui/shop/goods.ts';
import type { LimitedGoods } from '../base/limitText.ts';

export interface CheapGoods extends LimitedGoods {
  can_buy: number;
}

/** Whether the player has bought the cheap pack as often as its limit allows. */
export const isSoldOut = ({ total_buy_count, remain_buy_count = 0 }: CheapGoods): boolean =>
  total_buy_count > 0 && remain_buy_count <= 0;

/** Returns a text for the free extra amount of goods that contain a single item; empty for all other goods. */
export function bonusText({ goods_type, goods_favour = 0, goods_reward }: GoodsRow): string {
  const item = D.itemList[goods_reward];
  const isSingleItem = !goods_type;
  const hasBonus = goods_favour > 0;
  if (!isSingleItem || !hasBonus || !item) return '';
  return `加送<color=#C2352A>${format(goods_favour)}</color>${item.itemName}`;
}
