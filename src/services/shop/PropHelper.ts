import { D } from '../../core/config/D.ts';
import { onOffManager } from '../../core/config/OnOffManager.ts';
import { formatItemNum } from '../../core/tools/numbers.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { ask } from '../../net/ask.ts';
import type { GoodsRow } from '../../ui/shop/goods.ts';
import { allowPay } from '../pay/allowPay.ts';
import { me } from '../player/me.ts';
import { type ActivityBonus, getBestGood } from './bestTopUp.ts';

declare module '../../hub.ts' {
  interface Hub {
    PropHelper: typeof PropHelper;
  }
}

interface DiamondRequest {
  /** Names the price, when the table has it. */
  goods_id?: number;
  costNum?: number;
  /** Goes on the question whether to spend so many diamonds. */
  desc?: string;
  /** Goes on the offer of a top-up. */
  desc2?: string;
}

/** Orders the top-up that the player has agreed to. */
type TopUp = (goods: GoodsRow, activity: ActivityBonus) => void;
/** The player has the diamonds and agrees to spend them. */
type Spend = () => void;

const SHORT = '钻石不足，无法购买';

/** Lets the player spend diamonds, or first buy those that he lacks. */
async function DiamondBuyShopGoods(request: DiamondRequest, topUp: TopUp, spend: Spend): Promise<void> {
  const { goods_id = 0, costNum, desc = '', desc2 = '' } = request;
  const cost = D.shopGoods[goods_id]?.goods_price ?? costNum;
  if (!cost) return void log.debug('DiamondBuyShopGoods 传入数据有误！');
  if (me().holy_bean < cost) return offerTopUp(cost, desc2, topUp);
  if (!onOffManager.getOnff('hall_diamond_purchase')) return spend();
  ask({ message: `是否消耗<color=#C8AE76>${cost}钻石</c>${desc}？`, ok: '是', cancel: '否' }, spend);
}

async function offerTopUp(cost: number, more: string, topUp: TopUp): Promise<void> {
  const best = allowPay() ? await getBestGood(cost) : null;
  if (!best) return void hub.UiToast.showToast(SHORT);
  const { shopItem, act_data } = best;
  const accept = () => topUp(shopItem, act_data);
  const inShop = hub.uiManager.getUIVisible('uiShoppingMallEx');
  if (!onOffManager.getOnff(`hall_diamond_${inShop ? 'in' : 'outside'}shoprecharge`)) return accept();
  const yuan = shopItem.goods_price / 100;
  const { goods_reward: item, goods_nums: count } = shopItem;
  const gain = formatItemNum(item, count) + (D.itemList[item]?.itemName ?? '');
  const message = `充值【${yuan}元】可得【${gain}】${more && `，${more}`}`;
  ask({ message, ok: '是', cancel: '否' }, accept);
  hub.uiManager.getUiFrm('UiHallTip', (tip) => void tip.showVipLabel(yuan));
}

/** Everything that is paid with diamonds goes through here. */
export const PropHelper = {
  async DiamondBuy(goods_id: number, topUp: TopUp, spend: Spend): Promise<void> {
    const goods = D.shopGoods[goods_id];
    if (!goods) return;
    const desc = `购买<color=#94B668>${goods.goods_name}</c>`;
    const desc2 = '充值后将自动购买当前商品，剩余钻石计入余额中';
    await DiamondBuyShopGoods({ goods_id, desc, desc2 }, topUp, spend);
  },

  DiamondBuyShopGoods,
  /** The goods of buttons and gift packs, a sign-in made up for, one more game with a divine beast. */
  DiamondBuy_v2: DiamondBuyShopGoods,
  DiamondBuy_c10ttl_buqian: DiamondBuyShopGoods,
  DiamondBuy_shenshou: DiamondBuyShopGoods,
  getBestGood,
};
