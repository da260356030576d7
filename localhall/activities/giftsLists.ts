/*
 * Offers three lists of packs: super packs with a free extra item, packs unlocked by account
 * level, and supplies for a game. The tables of ids drive everything: the data for the client adds
 * the player's purchase counts to them, and `freeCount` turns them into the number behind the red
 * dot. Purchases are made elsewhere; the kinds here only hand out the extra after a sale and
 * refuse packs that are still locked.
 */
import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { ActMainTagType } from '../../src/core/constants/activityKinds.ts';
import { ShopCurrency } from '../../src/core/constants/shopGoods.ts';
import type { LevelData } from '../../src/hall/activities/gifts/lists/levelGoods.ts';
import type { RoomPack, RoomPacks } from '../../src/hall/activities/gifts/lists/uiActQuickToRoom.ts';
import type { SuperData } from '../../src/hall/activities/gifts/lists/uiActSuperGift.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';
import { addAndShowItems, type Prop } from '../handlers/bagItems.ts';
import { goodsOf } from '../handlers/shop.ts';
import { COINS, DOUBLE_CARD, MEGAPHONE } from '../items.ts';
import type { Player } from '../Players.ts';
import { isSoldOut, purchaseCountsOf } from '../sales/giftSales.ts';
import { ActivityError } from '../tables/activityErrors.ts';

const { ActTypeSuperGift, ActTypeLevelGift, ActTypeQuickToRoom } = ActiveType;
const { Act: page } = ActMainTagType;

/** The extra item that the player gets for free with each super pack. */
const SUPER_EXTRAS: Record<number, Prop> = {
  104001: { prop_id: DOUBLE_CARD, prop_num: 1 },
  104002: { prop_id: COINS, prop_num: 20_000 },
  104003: { prop_id: MEGAPHONE, prop_num: 2 },
  104004: { prop_id: DOUBLE_CARD, prop_num: 2 },
};
/** The account level that unlocks each pack. */
const UNLOCK_LEVELS: Record<number, number> = { 57001: 1, 57002: 2, 57003: 3, 57004: 5, 57005: 8 };
/**
 * The order matters: the position of each id is sent as `sort`, so 54005 comes first with 0.
 */
const SUPPLIES = [54005, 54001, 54002, 54003, 54004];

/**
 * Object keys are strings, hence the conversion. JavaScript lists whole-number keys in ascending
 * order, so packs appear by id, however the table is written.
 */
const idsOf = (rows: object) => Object.keys(rows).map(Number);
/**
 * An account without a level counts as level 1, which opens 57001 but not 57002. Goods without an
 * entry in `UNLOCK_LEVELS` need level 0, so the other lists can go through the same check.
 */
const isLocked = (player: Player, goodsId: number) =>
  Number(player.user.account_level ?? 1) < (UNLOCK_LEVELS[goodsId] ?? 0);

/** Returns how many of these goods the player can get now for free or for watching an advertisement. */
function freeCount(player: Player, goods: readonly number[]): number {
  const freeCurrencies: number[] = [ShopCurrency.free, ShopCurrency.ad];
  // Each id passed in needs a row in the shop's goods, or this throws.
  const isFree = (id: number) => freeCurrencies.includes(goodsOf(id)!.currency);
  return goods.filter((id) => isFree(id) && !isLocked(player, id) && !isSoldOut(player, id)).length;
}

export const activities: LocalActivity[] = [
  { act_id: 1857, act_type: ActTypeLevelGift, act_name: '等级礼包', scenes: ['ACTIVITY_CENTRE'], page },
  { act_id: 1855, act_type: ActTypeQuickToRoom, act_name: '门槛直通车', scenes: ['ACTIVITY_CENTRE'], page },
  { act_id: 1904, act_type: ActTypeSuperGift, act_name: '超值大礼', scenes: ['ACTIVITY_CENTRE', 'DRESS_SUMMON'], page },
];

export const kinds: ActivityKinds = {
  [ActTypeSuperGift]: {
    // The client gets three parallel lists, matched by position. All are read from `SUPER_EXTRAS`
    // in the same key order, so index 1 is 104002 with its 20,000 coins in each of them.
    data: (player): SuperData => ({
      goods_list: idsOf(SUPER_EXTRAS).map((id) => purchaseCountsOf(player, id)),
      propid: Object.values(SUPER_EXTRAS).map(({ prop_id }) => prop_id),
      propnum: Object.values(SUPER_EXTRAS).map(({ prop_num }) => prop_num),
    }),
    claimable: (player) => freeCount(player, idsOf(SUPER_EXTRAS)),
    sold: (hall, player, { goods_id }) => {
      // Goods that aren't super packs have no entry here and bring no extra.
      const extra = SUPER_EXTRAS[goods_id];
      if (extra) addAndShowItems(hall, player, [extra]);
    },
  },
  [ActTypeLevelGift]: {
    data: (player): LevelData => ({
      url: '',
      list: idsOf(UNLOCK_LEVELS).map((id) => ({ ...purchaseCountsOf(player, id), level: UNLOCK_LEVELS[id]! })),
    }),
    claimable: (player) => freeCount(player, idsOf(UNLOCK_LEVELS)),
    // With account level 4, pack 57004 is refused because it needs 5; at level 5 it can be bought.
    purchaseError: (player, { goods_id }) => (isLocked(player, goods_id) ? ActivityError.NOT_YET : undefined),
  },
  [ActTypeQuickToRoom]: {
    data: (player): RoomPacks => ({
      train_info: [
        {
          game_id: 4041,
          goods_list: SUPPLIES.map((id, sort): RoomPack => ({ ...purchaseCountsOf(player, id), sort })),
        },
      ],
    }),
    claimable: (player) => freeCount(player, SUPPLIES),
  },
};
