import { D } from '../../../../core/config/D.ts';
import { format } from '../../../../core/tools/numbers.ts';
import type { GoodsRow } from '../../../../ui/shop/goods.ts';

export interface CheapGoods {
  goods_id: number;
  can_buy: number;
  /** 0 without a limit. */
  total_buy_count: number;
  remain_buy_count: number;
}

const LIMITS = ['永久限购', '每日限购', '每周限购', '本月可买'];

export function limitText({ total_buy_count: total, remain_buy_count: left }: CheapGoods, kind = -1): string {
  return total > 0 ? `${LIMITS[kind] ?? '限购'}<color=#C2352A>${left}/${total}</color>` : '不限次数';
}

export const isLeft = ({ can_buy, total_buy_count, remain_buy_count }: CheapGoods): boolean =>
  can_buy > 0 && (!total_buy_count || remain_buy_count > 0);

/** What a single item brings on top. */
export function bonusText({ goods_type, goods_favour = 0, goods_reward }: GoodsRow): string {
  const item = D.itemList[goods_reward];
  const isBonus = !goods_type && goods_favour > 0 && item;
  return isBonus ? `加送<color=#C2352A>${format(goods_favour)}</color>${item.itemName}` : '';
}
