import { ShopCurrency, ShopType } from '../../src/core/constants/shopGoods.ts';
import { VipPower } from '../../src/core/constants/VipPower.ts';
import type { ShopEntry } from '../../src/core/wire/hall/shop.ts';
import { ChangeReason } from '../changeReasons.ts';
import { today, weekOf } from '../days.ts';
import type { HallServer } from '../HallServer.ts';
import { type Answer, type Handlers, refuse } from '../handler.ts';
import { COINS } from '../items.ts';
import { type Player, playerData, seconds } from '../Players.ts';
import { passLevel } from '../passSeason.ts';
import { mergeProps, multiplyProps, rewardOf } from '../rewards.ts';
import { openBox, remainingRewards } from '../sales/blindBoxes.ts';
import { giftContents } from '../tables/giftContents.ts';
import { ShopError } from '../tables/shopErrors.ts';
import { BLIND_BOX } from '../tables/shopGoods.boxes.ts';
import { type Goods, shopGoods } from '../tables/shopGoods.ts';
import { addItems, countOf, dressGrantedBy, giveItems, ownsDress, type Prop } from './bagItems.ts';
import { vipLevelOf, vipPowerOf } from './userVip.ts';

/** How many of something the player has bought in the current period. */
interface Sale {
  period: number;
  count: number;
}

/**
 * Returns the id of the item that players pay with in this currency; 0 for real money, and for goods that are free or
 * earned.
 */
const currencyItemOf = (currency: number) => (currency < ShopCurrency.activity ? currency : 0);
/** The `window_flag` with which the client asks the server to open a popup that shows the purchased items. */
const SHOWN = 1;
/** Ways to get goods that the server can't verify. */
const UNPAID_CURRENCIES: number[] = [ShopCurrency.free, ShopCurrency.ad, ShopCurrency.share];

/** Prices in money are in hundredths of a yuan. */
export const FEN_PER_YUAN = 100;

export const goodsOf = (goodsId: unknown) => shopGoods.rows.find(({ goods_id }) => goods_id === goodsId);

/**
 * How many of the goods a player can buy in each period; `max` 0 means any number. `periodKind` is a `LimitPeriod`, or
 * 0 if the limit applies forever.
 */
const limitOf = ({ limit_nums: max = 0, limit_type: periodKind = 0 }: Goods) => ({ max, periodKind });

/** The periods after which a player's purchase limit starts again. Limits with any other value apply forever. */
const LimitPeriod = { DAY: 1, WEEK: 2, MONTH: 3 } as const;

/** The number of the current day, week or month; 0 for limits that never start again. */
export function currentPeriod(kind: number): number {
  if (kind === LimitPeriod.DAY) return today();
  if (kind === LimitPeriod.WEEK) return weekOf(today());
  if (kind !== LimitPeriod.MONTH) return 0;
  const date = new Date(seconds() * 1000);
  return date.getFullYear() * 12 + date.getMonth();
}

/** How many of the goods the player has bought in the current period. */
function saleOf(player: Player, goods: Goods): Sale {
  const sales = playerData<Record<number, Sale>>(player, 'sales', () => ({}));
  const period = currentPeriod(limitOf(goods).periodKind);
  const saved = sales[goods.goods_id];
  if (saved?.period === period) return saved;

  const newSale = { period, count: 0 };
  sales[goods.goods_id] = newSale;

  return newSale;
}

export function isWithinLimit(player: Player, goods: Goods, count = 1): boolean {
  const { max } = limitOf(goods);
  return !max || saleOf(player, goods).count + count <= max;
}

export function recordSale(player: Player, goods: Goods, count = 1): void {
  saleOf(player, goods).count += count;
}

/** Values of `goods_type`, which says what `goods_reward` is: a row of `rewardConfig` or of `giftContents`. */
const [REWARD_ROW, GIFT] = [1, 2];

/** The items in these goods. A blind box is opened for the player; without a player, its content is unknown. */
export function contentOf(goods: Goods, player?: Player): Prop[] {
  const { goods_type = 0, goods_reward, goods_nums, goods_favour = 0 } = goods;
  if (goods_type === BLIND_BOX) return player ? openBox(player, goods_reward) : [];
  if (goods_type === REWARD_ROW) return rewardOf(goods_reward);
  if (goods_type === GIFT) return giftContents[goods_reward] ?? [];
  return [{ prop_id: goods_reward, prop_num: goods_nums + goods_favour }];
}

/** The VIP benefit that enlarges the packs of each shop. */
const PACK_BONUS: Record<number, number | undefined> = {
  [ShopType.Goldbean]: VipPower.COIN_PACKS,
  [ShopType.SuiBei]: VipPower.OTHER_PACKS,
};

/**
 * The percentage that the player's VIP level adds to a pack. The VIP benefit is that of the shop, unless the goods name
 * another one in `vip_power`.
 */
export function bonusFor(player: Player, { shop_id, currency, vip_power }: Goods): number {
  const power = vip_power ?? (currency === ShopCurrency.diamond ? PACK_BONUS[shop_id] : undefined);
  return power ? vipPowerOf(player, power) : 0;
}

/** What the player's VIP level adds to the goods. In a bundle, only the coins are increased. */
export function packBonus(player: Player, goods: Goods): Prop[] {
  const percent = bonusFor(player, goods);
  if (!percent) return [];

  const { goods_type, goods_reward, goods_nums } = goods;
  const isBundle = !!goods_type;
  const increased = isBundle
    ? contentOf(goods).filter(({ prop_id }) => prop_id === COINS)
    : [{ prop_id: goods_reward, prop_num: goods_nums }];
  return increased.map(({ prop_id, prop_num }) => ({ prop_id, prop_num: Math.floor((prop_num * percent) / 100) }));
}

/** Whether the goods are still of use: not a skin that the player owns permanently, nor an empty blind box. */
function isUseful(player: Player, goods: Goods): boolean {
  if (goods.goods_type === BLIND_BOX) return remainingRewards(player, goods.goods_reward).length > 0;
  const dress = goods.goods_type ? undefined : dressGrantedBy(goods.goods_reward);
  return dress === undefined || !ownsDress(player, dress);
}

/** Whether the goods need a higher VIP level than the player's. */
const needsHigherVip = (player: Player, { vip = 0 }: Goods) => vip > vipLevelOf(player);

/** The goods as the shop shows them to this player. */
export function shopEntryOf(player: Player, goods: Goods): ShopEntry {
  const {
    goods_id,
    currency,
    goods_reward: reward_id,
    goods_nums,
    goods_favour = 0,
    discount,
    dash_price,
    vip,
    goods_price: real_price,
    pass_level,
  } = goods;

  const { max: total_buy_count, periodKind: limit_buy_type } = limitOf(goods);
  return {
    goods_id,
    currency,
    can_buy: Number(isUseful(player, goods) && isWithinLimit(player, goods)),
    total_buy_count,
    limit_buy_type,
    current_buy_count: saleOf(player, goods).count,
    reward_id,
    reward_num: goods_nums,
    goods_all_nums: goods_nums + goods_favour,
    discount,
    dash_price,
    ...(vip !== undefined && { cond_type: 2, cond_value: vip }),
    ...(pass_level !== undefined && { real_price, cond_value: pass_level }),
  };
}

/**
 * The error id if the goods aren't available to the player now; 0 if they are. Doesn't check whether the player can pay
 * the price.
 */
export function purchaseErrorOf(hall: HallServer, player: Player, goods: Goods, count = 1): number {
  if (!isWithinLimit(player, goods, count) || !isUseful(player, goods)) return ShopError.SOLD_OUT;
  if (needsHigherVip(player, goods)) return ShopError.VIP_TOO_LOW;
  if ((goods.pass_level ?? 0) > passLevel(player)) return ShopError.PASS_TOO_LOW;

  // Other parts of the server, such as activities, can also refuse the purchase.
  let refusal = 0;
  const refusePurchase = (errorId: number) => {
    refusal = errorId;
  };
  hall.emitPlayerEvent('buying', player, goods, refusePurchase);

  return refusal;
}

/**
 * Buys goods. Price, limit and content come from the configuration table `shopGoods`, not from the client's request.
 */
export function buyGoods(
  hall: HallServer,
  player: Player,
  goodsId: number,
  { count = 1, isShown }: { count?: number; isShown: boolean },
): Answer<'buyGoods'> {
  const goods = goodsOf(goodsId);
  if (!goods || !Number.isInteger(count) || count < 1) return refuse(ShopError.NO_SUCH_GOODS);

  const currencyItem = currencyItemOf(goods.currency);
  if (!currencyItem && !UNPAID_CURRENCIES.includes(goods.currency)) return refuse(ShopError.FOR_MONEY);

  const refusal = purchaseErrorOf(hall, player, goods, count);
  if (refusal) return refuse(refusal);

  const cost = goods.goods_price * count;
  if (currencyItem && countOf(player, currencyItem) < cost) return refuse(ShopError.TOO_EXPENSIVE);

  recordSale(player, goods, count);
  if (currencyItem) addItems(hall, player, [{ prop_id: currencyItem, prop_num: -cost }]);

  const props = multiplyProps(mergeProps([...contentOf(goods, player), ...packBonus(player, goods)]), count);
  giveItems(hall, player, props, { isShown });
  hall.emitPlayerEvent('sold', player, goods, count);
  hall.emitPlayerEvent('received', player, ChangeReason.BOUGHT, props);

  return { reward: props };
}

export const handlers: Handlers = {
  getShopGoods: ({ player, fields: { shop_id } }) => ({
    goods_list: shopGoods.rows
      .filter((goods) => goods.shop_id === shop_id)
      .sort((a, b) => (b.order_idx ?? 0) - (a.order_idx ?? 0))
      .map((goods) => shopEntryOf(player, goods)),
  }),

  buyGoods: ({ hall, player, fields }) =>
    buyGoods(hall, player, fields.goods_id, { isShown: fields.window_flag === SHOWN }),

  previewGift: ({ fields }) => {
    const goods = goodsOf(fields.goods_id);
    return goods ? { reward: contentOf(goods) } : refuse(ShopError.NO_SUCH_GOODS);
  },

  buySeveralGoods: ({ hall, player, fields }) =>
    buyGoods(hall, player, fields.goods_id, { count: fields.buy_nums, isShown: fields.window_flag === SHOWN }),

  getGoods: ({ player, fields }) => ({
    goods_info: fields.goods_list.map((id: number) => {
      const goods = goodsOf(id);
      return goods ? shopEntryOf(player, goods) : null;
    }),
  }),
};
