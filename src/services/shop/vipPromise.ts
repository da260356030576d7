import { D } from '../../core/config/D.ts';
import { ShopCurrency } from '../../core/constants/shopGoods.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { format } from '../../core/tools/numbers.ts';
import type { GoodsRow } from '../../ui/shop/goods.ts';
import { COINS } from '../player/items.ts';
import { me } from '../player/me.ts';
import { levelAfter } from '../player/vipLevels.ts';
import { vipNumber } from '../player/vipNumber.ts';

/** How a currency pack raises the player's VIP level, and what the level adds to the pack. */
export interface VipPromise {
  /** The player's level after the purchase. */
  level: number;
  /** Text about the higher level, or an empty string if the level stays the same. */
  rise: string;
  /** Set only if there is a bonus: the percentage of the usual amount, and the total amount. */
  bonus?: string;
  total?: string;
}

const DIAMONDS_PER_YUAN = 10;

export function vipPromise(goods: GoodsRow, power: number): VipPromise | null {
  const { currency, goods_price, goods_reward: item, goods_nums } = goods;
  const player = me();
  if (currency === ShopCurrency.money) {
    const level = levelAfter(player, goods_price / 100);
    return { level, rise: level > player.vip_level ? `购买后提升至贵族${vipNumber(level)}` : '' };
  }
  if (currency !== ShopCurrency.diamond) return null;
  // Only the diamonds that have to be topped up count as money spent.
  const level = levelAfter(player, Math.max(0, goods_price - player.holy_bean) / DIAMONDS_PER_YUAN);
  const rise = level > player.vip_level ? `购买后将升至贵族${vipNumber(level)}` : '';
  const percent = 100 + (D.vipGrow[level]?.vipPower?.[power] ?? 0);
  const isSecondCurrency = item === globalData.secondGoldID;
  const unit = isSecondCurrency ? '穗贝' : item === COINS && '金币';
  if (percent <= 100 || !unit) return { level, rise };
  // Show the decimals, or a larger pack might look like a smaller one.
  const amount = format(Math.floor((goods_nums * percent) / 100), 2, isSecondCurrency ? 2 : 1, 2);
  return { level, rise, bonus: `x${percent}%`, total: `到手${amount}${unit}` };
}
