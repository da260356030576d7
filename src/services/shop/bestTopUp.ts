import { D } from '../../core/config/D.ts';
import { ActiveType } from '../../core/constants/ActiveType.ts';
import { SCENE_TYPE } from '../../core/constants/SCENE_TYPE.ts';
import { ShopType } from '../../core/constants/shopGoods.ts';
import type { ShopEntry } from '../../core/wire/hall/shop.ts';
import { env } from '../../engine/env.ts';
import { hub } from '../../hub.ts';
import type { GoodsRow } from '../../ui/shop/goods.ts';
import { me } from '../player/me.ts';
import { readJsonText } from '../shared/jsonText.ts';
import { isWithinLimit } from './goodsTexts.ts';

/** The bonus that an activity adds to a top-up. All fields are 0 if there is none. */
interface ActivityBonus {
  act_id: number;
  act_type: number;
  give_id: number;
  give_num: number;
}

export interface TopUpChoice {
  shopItem: GoodsRow;
  act_data: ActivityBonus;
  /** False if even the largest top-up doesn't cover the missing diamonds. */
  isEnough: boolean;
}

/** The bonus for one top-up in the activity of first top-ups. */
interface FirstTopUp {
  shopid: number;
  /** `AVAILABLE` until the player has claimed the bonus. */
  state: number;
  give_id?: number;
  give_num?: number;
}

export interface FirstTopUps {
  first_diamonds?: FirstTopUp[];
}

/** The `state` of a bonus for a first top-up that can still be claimed. */
const AVAILABLE = 1;

/** Row of `Client_Config` that lists the quick top-ups that may be offered. */
const QUICK_TOP_UPS_ROW = 7;

/**
 * Returns the smallest top-up that covers the diamonds that the player lacks for this price, or the largest if none
 * does. If there is no top-up to offer, returns the reason instead.
 */
export async function getBestGood(cost: number): Promise<TopUpChoice | 'nothing sold' | 'lists not loaded'> {
  const missingDiamonds = cost - me().holy_bean;
  const [quickTopUps, otherTopUps, bonusOf] = await Promise.all([
    env.os === 'ios' ? [] : loadQuickTopUps(),
    loadGoodsList(ShopType.Xianbean),
    loadTopUpBonuses(),
  ]);
  if (!otherTopUps && !quickTopUps.length) return 'lists not loaded';

  // From the smallest to the largest. Among equals, quick top-ups stay first.
  const topUps = [...quickTopUps, ...(otherTopUps ?? [])].filter(isSold);
  topUps.sort((a, b) => a.reward_num - b.reward_num);

  const isLargeEnough = ({ reward_num: diamonds }: ShopEntry) => diamonds >= missingDiamonds;
  const bestTopUp = topUps.find(isLargeEnough) ?? topUps.at(-1);
  if (!bestTopUp) return 'nothing sold';

  const { goods_id } = bestTopUp;
  return { shopItem: D.shopGoods[goods_id]!, act_data: bonusOf(goods_id), isEnough: isLargeEnough(bestTopUp) };
}

const loadGoodsList = async (shop_id: number) => (await hub.shopService.getShopList({ shop_id }))?.goods_list;

async function loadQuickTopUps(): Promise<ShopEntry[]> {
  const offeredGoodsIds = D.Client_Config[QUICK_TOP_UPS_ROW]?.globalArry ?? [];
  return (await loadGoodsList(ShopType.QuickBuy))?.filter(({ goods_id }) => offeredGoodsIds.includes(goods_id)) ?? [];
}

const isSold = (entry: ShopEntry) => entry.can_buy !== 0 && isWithinLimit(entry) && !!D.shopGoods[entry.goods_id];

/**
 * Loads the activity for first top-ups. The returned function finds the bonus for a goods id; its fields are 0 for
 * goods without a bonus.
 */
export async function loadTopUpBonuses(): Promise<(goodsId: number) => ActivityBonus> {
  const act_type = ActiveType.ActTypeShopGift;
  const reply = await hub.activityManager.getActiveTriggerList(SCENE_TYPE.DIAMOND_SHOP);
  const activity = reply?.act_list?.find((entry) => entry.act_type === act_type);
  const detail = activity && (await hub.activityService.getActiveDetail(activity.act_id));
  const bonuses = readJsonText<FirstTopUps>(detail?.act_data)?.first_diamonds ?? [];

  return (goodsId) => {
    const bonus = bonuses.find(({ shopid }) => shopid === goodsId);
    if (!activity || bonus?.state !== AVAILABLE) return { act_id: 0, act_type: 0, give_id: 0, give_num: 0 };

    return { act_id: activity.act_id, act_type, give_id: bonus.give_id ?? 0, give_num: bonus.give_num ?? 0 };
  };
}
