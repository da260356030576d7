import { currencyOfItem } from '../../core/config/currencies.ts';
import { D } from '../../core/config/D.ts';
import { ShopCurrency } from '../../core/constants/shopGoods.ts';
import { formatItemNum, LARGEST_UNIT_STYLE } from '../../core/tools/numbers.ts';
import type { GoodsRow } from '../../ui/shop/goods.ts';
import { allowPay } from '../pay/allowPay.ts';
import { me } from '../player/me.ts';
import { levelAfter } from '../player/vipLevels.ts';
import { vipNumber } from '../player/vipNumber.ts';

/** How a purchase raises the player's VIP level, and the bonus that this level adds to the goods. */
export interface VipPromise {
  /** The player's VIP level after the purchase. */
  level: number;
  /** Text about the VIP level that the purchase leads to, or an empty string if the level stays the same. */
  rise: string;
  /**
   * Texts about the bonus for the VIP level, if there is one. `bonus` is for example "x120%" for 20 percent more, and
   * `total` is the amount including the bonus, for example "12万金币".
   */
  bonus?: string;
  total?: string;
}

const DIAMONDS_PER_YUAN = 10;

/**
 * Returns how buying the goods changes the player's VIP level, and the bonus on the goods at that level. Returns null
 * for goods that cost neither money nor diamonds. `power` is the index of the bonus in `VipPower`.
 */
export function vipPromise(goods: GoodsRow, power: number): VipPromise | null {
  const { currency, goods_price } = goods;
  const player = me();
  const riseText = (text: string, level: number) => (level > player.vip_level ? text + vipNumber(level) : '');

  if (currency === ShopCurrency.money) {
    const paidYuan = goods_price / 100;
    const level = levelAfter(player, paidYuan);
    return { level, rise: riseText('购买后提升至贵族', level) };
  }
  if (currency !== ShopCurrency.diamond) return null;

  // Only the diamonds that have to be topped up count as money spent. Some platforms sell no top-ups.
  const missingDiamonds = allowPay() ? Math.max(0, goods_price - player.holy_bean) : 0;
  const paidYuan = missingDiamonds / DIAMONDS_PER_YUAN;
  const level = levelAfter(player, paidYuan);
  const extraPercent = D.vipGrow[level]?.vipPower?.[power] ?? 0;

  return { level, rise: riseText('购买后将升至贵族', level), ...levelBonus(goods, extraPercent) };
}

/** Describes how much more the goods contain because of a VIP level. Only currencies that rooms use have a bonus. */
function levelBonus({ goods_reward: item, goods_nums }: GoodsRow, extraPercent: number) {
  const { name, ruletype } = currencyOfItem(item);
  const isPlayedFor = ruletype !== undefined;
  if (extraPercent <= 0 || !isPlayedFor) return {};

  const percent = 100 + extraPercent;
  const total = Math.floor((goods_nums * percent) / 100);
  // Show the decimals, or a larger pack might look like a smaller one.
  return { bonus: `x${percent}%`, total: formatItemNum(item, total, 2, LARGEST_UNIT_STYLE) + name };
}
