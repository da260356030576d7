/*
 * Defines the exchange shop's three pages of prizes, where a row says what a player gets
 * (`item_id`, `item_num`) and what it costs (`cost_item_id`, `cost_item_num`). Vouchers link the
 * rows: prize 101 sells them for coins, and most other prizes are paid for with them. `prize_id`
 * is the table's key and must stay unique; here it is the page times 100 plus a place, so 203 is
 * the third prize of page 2.
 */
import { PrizeType } from '../../src/hall/shop/exchange/awards.ts';
import { COINS, DIAMONDS } from '../items.ts';
import type { TableRows } from '../resources.ts';

/**
 * In this table, pages 1 and 2 have only `VIRTUAL` prizes, and page 3 has only `GOODS` and `RARE`
 * ones.
 */
const { VIRTUAL, GOODS, RARE } = PrizeType;
/**
 * The item that prize 101 gives and that other prizes cost. The two directions must not make a
 * profit: five vouchers cost 5 × 10000 = 50000 coins, but prize 102 returns only 40000 for them.
 */
const VOUCHERS = 10011;

/**
 * A row either has `stock` or sets `global_limit_type` to 4, never both. A `stock` of 0, as for
 * prize 303, means that none are left, which differs from leaving the field out. Likewise, rows
 * with `personal_limit_type` 4 give no `personal_limit`. The type comes from the table's own rows,
 * so other lists of prizes are checked against the same fields.
 */
export type Award = TableRows<'awardList'>['rows'][number];

/**
 * Prizes that players can get in exchange for items such as coins. `stock` is how many there are; without it, there is
 * no limit.
 */
// biome-ignore format: a table
export const awardList: TableRows<'awardList'> = {
  id: 'prize_id',
  rows: [
    { prize_id: 101, page_id: 1, prize_type: VIRTUAL, prize_name: '兑奖券', prize_icon: 'art://item-voucher', item_id: VOUCHERS, item_num: 1, cost_item_id: COINS, cost_item_num: 10000, personal_limit: 10, personal_limit_type: 1, global_limit_type: 4 },
    { prize_id: 102, page_id: 1, prize_type: VIRTUAL, prize_name: '4万金币', prize_icon: 'art://item-coin-pile', item_id: COINS, item_num: 40000, cost_item_id: VOUCHERS, cost_item_num: 5, personal_limit_type: 4, global_limit_type: 4 },
    { prize_id: 103, page_id: 1, prize_type: VIRTUAL, prize_name: '10元话费券', prize_icon: 'art://item-phone-voucher', item_id: 10021, item_num: 1, cost_item_id: VOUCHERS, cost_item_num: 12, personal_limit: 3, personal_limit_type: 3, stock: 200 },
    { prize_id: 104, page_id: 1, prize_type: VIRTUAL, prize_name: '50元话费券', prize_icon: 'art://item-phone-voucher', item_id: 10022, item_num: 1, cost_item_id: VOUCHERS, cost_item_num: 60, personal_limit: 1, personal_limit_type: 3, stock: 20, members_unlock: 2 },
    { prize_id: 105, page_id: 1, prize_type: VIRTUAL, prize_name: '翠竹头像框', prize_icon: 'art://frame-bamboo', item_id: 20003, item_num: 1, cost_item_id: VOUCHERS, cost_item_num: 30, personal_limit: 1, personal_limit_type: 0, global_limit_type: 4 },
    { prize_id: 201, page_id: 2, prize_type: VIRTUAL, prize_name: '加倍卡', prize_icon: 'art://item-card-double', item_id: 901, item_num: 1, cost_item_id: COINS, cost_item_num: 8000, personal_limit: 5, personal_limit_type: 1, global_limit_type: 4 },
    { prize_id: 202, page_id: 2, prize_type: VIRTUAL, prize_name: '3张房卡', prize_icon: 'art://item-room-card', item_id: 903, item_num: 3, cost_item_id: DIAMONDS, cost_item_num: 50, personal_limit: 3, personal_limit_type: 2, global_limit_type: 4 },
    { prize_id: 203, page_id: 2, prize_type: VIRTUAL, prize_name: '10把锤子', prize_icon: 'art://item-hammer', item_id: 7, item_num: 10, cost_item_id: VOUCHERS, cost_item_num: 1, personal_limit_type: 4, global_limit_type: 4 },
    { prize_id: 301, page_id: 3, prize_type: GOODS, prize_name: '马克杯', prize_icon: 'art://prize-cup', item_id: 10031, item_num: 1, cost_item_id: VOUCHERS, cost_item_num: 8, personal_limit: 1, personal_limit_type: 3, stock: 36 },
    { prize_id: 302, page_id: 3, prize_type: GOODS, prize_name: '晴雨伞', prize_icon: 'art://prize-umbrella', item_id: 10032, item_num: 1, cost_item_id: VOUCHERS, cost_item_num: 40, personal_limit: 1, personal_limit_type: 3, stock: 24 },
    { prize_id: 303, page_id: 3, prize_type: GOODS, prize_name: '五常大米', prize_icon: 'art://prize-rice', item_id: 10033, item_num: 1, cost_item_id: VOUCHERS, cost_item_num: 80, personal_limit: 1, personal_limit_type: 3, stock: 0 },
    { prize_id: 304, page_id: 3, prize_type: GOODS, prize_name: '盖碗茶具', prize_icon: 'art://prize-teaset', item_id: 10034, item_num: 1, cost_item_id: VOUCHERS, cost_item_num: 200, personal_limit: 1, personal_limit_type: 0, stock: 10, level_unlock: 10 },
    { prize_id: 305, page_id: 3, prize_type: RARE, prize_name: '蓝牙耳机', prize_icon: 'art://prize-earphones', item_id: 10035, item_num: 1, cost_item_id: VOUCHERS, cost_item_num: 500, personal_limit: 1, personal_limit_type: 0, stock: 5, members_unlock: 3 },
    { prize_id: 306, page_id: 3, prize_type: RARE, prize_name: '茶馆礼品卡', prize_icon: 'art://prize-gift-card', item_id: 10036, item_num: 1, cost_item_id: VOUCHERS, cost_item_num: 300, personal_limit: 1, personal_limit_type: 3, stock: 8 },
  ],
};
