import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { Refresh, type TreasuryData } from '../../src/hall/activities/gifts/treasury/treasury.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';
import { dailyPlayerData } from '../days.ts';
import type { HallServer } from '../HallServer.ts';
import { takeItems } from '../handlers/bagItems.ts';
import { goodsOf } from '../handlers/shop.ts';
import { DIAMONDS } from '../items.ts';
import type { Player } from '../Players.ts';
import { ShopError } from '../tables/shopErrors.ts';

const { ActTreasuryCome } = ActiveType;
const OFFERS = [76001, 76002, 76003, 76004];
const MAX_PURCHASES = 2;
/**
 * How many times a day the player can refresh the treasury's offer: for free, for watching an advertisement, and for
 * diamonds.
 */
const MAX_REFRESHES = [1, 2, 3];
/** The price of replacing the treasury's offer with the next one, when this isn't free. */
const REFRESH_COST = { prop_id: DIAMONDS, prop_num: 10 };

export const activities: LocalActivity[] = [
  { act_id: 1876, act_type: ActTreasuryCome, act_name: '财宝驾到', scenes: ['ACTIVITY_CENTRE', 'HALL'] },
];

interface Treasury {
  /** The index of the treasury's current offer. */
  at: number;
  bought: number;
  refreshed: number[];
}

const treasuryOf = (player: Player): Treasury =>
  dailyPlayerData(player, 'treasury', () => ({ bought: 0, refreshed: MAX_REFRESHES.map(() => 0) }), { at: 0 });

/** Returns how many more refreshes of this kind (a value of `Refresh`) the player can use today. */
function refreshesLeft(player: Player, kind: number): number {
  // The kinds of refreshes are numbered from 1.
  const index = kind - 1;
  const usedCount = treasuryOf(player).refreshed[index] ?? 0;
  return (MAX_REFRESHES[index] ?? 0) - usedCount;
}

/**
 * Replaces the treasury's offer with the next one. Does nothing if the player has no purchases or no refreshes of this
 * kind left, or can't pay for the refresh.
 */
function refreshOffer(hall: HallServer, player: Player, kind: number): void {
  const treasury = treasuryOf(player);
  if (treasury.bought >= MAX_PURCHASES || refreshesLeft(player, kind) <= 0) return;

  const costsDiamonds = kind === Refresh.ITEM;
  if (costsDiamonds && !takeItems(hall, player, [REFRESH_COST])) return;

  treasury.refreshed[kind - 1]! += 1;
  treasury.at = (treasury.at + 1) % OFFERS.length;
}

/**
 * Returns how many refreshes without a price in diamonds are left. Returns 0 after a purchase, because clients then
 * hide the red dot.
 */
function redDotCount(player: Player): number {
  if (treasuryOf(player).bought) return 0;
  return refreshesLeft(player, Refresh.FREE) + refreshesLeft(player, Refresh.ADVERT);
}

export const kinds: ActivityKinds = {
  [ActTreasuryCome]: {
    data: (player, _, { hall, fields }): TreasuryData => {
      if (fields.refresh === 1) refreshOffer(hall, player, fields.wealth_god_type ?? 0);

      const { at, bought, refreshed } = treasuryOf(player);
      const { goods_id, goods_nums, goods_favour = 0 } = goodsOf(OFFERS[at])!;
      return {
        cur_shop: goods_id,
        cur_discount: Math.round((1000 * goods_nums) / (goods_nums + goods_favour)),
        limit_buy_times: MAX_PURCHASES,
        buy_times: bought,
        refresh_times: refreshed,
        total_refresh_times: MAX_REFRESHES,
        cost_item: [REFRESH_COST.prop_id, REFRESH_COST.prop_num],
      };
    },
    claimable: redDotCount,
    purchaseError: (player, { goods_id }) => {
      const { at, bought } = treasuryOf(player);
      const isOffered = goods_id === OFFERS[at] && bought < MAX_PURCHASES;
      return OFFERS.includes(goods_id) && !isOffered ? ShopError.SOLD_OUT : undefined;
    },
    sold: (_, player, { goods_id }) => {
      if (OFFERS.includes(goods_id)) treasuryOf(player).bought += 1;
    },
  },
};
