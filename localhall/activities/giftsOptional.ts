import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import type { OptionalData, OptionalPack } from '../../src/hall/activities/gifts/optional/choices.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';
import { refuse } from '../handler.ts';
import { addAndShowItems, type Prop, takeItems } from '../handlers/bagItems.ts';
import { COINS, CRYSTALS, DIAMONDS, DOUBLE_CARD, HAMMER, MEGAPHONE, ROOM_CARD } from '../items.ts';
import { type Player, playerData } from '../Players.ts';
import { ActivityError } from '../tables/activityErrors.ts';
import { ShopError } from '../tables/shopErrors.ts';

const { ActTypeOptionalGift: act_type } = ActiveType;

const props = (...list: [id: number, num: number][]) => list.map(([id, num]) => ({ id, num }));
const smallPackItems = props([COINS, 10000], [HAMMER, 5], [DOUBLE_CARD, 1], [MEGAPHONE, 2], [ROOM_CARD, 1]);
const largePackItems = props(
  [COINS, 40000],
  [HAMMER, 20],
  [DOUBLE_CARD, 5],
  [MEGAPHONE, 8],
  [ROOM_CARD, 4],
  [CRYSTALS, 50],
);

/**
 * Packs whose contents the player chooses. `buy_num` is how many times a pack can be bought; -1 means there is no
 * limit.
 */
const PACKS: Required<OptionalPack>[] = [
  { name: '小自选', buy_num: 2, num: 3, prop: smallPackItems, price: 20 },
  { name: '大自选', buy_num: 1, num: 4, prop: largePackItems, price: 120 },
  { name: '随心选', buy_num: -1, num: 1, prop: smallPackItems, price: 8 },
];

/** Returns the chosen items of a pack, or null if their number is wrong or one of them isn't in the pack. */
function chosenItems(pack: (typeof PACKS)[number], wantedIds: number[]): Prop[] | null {
  const chosen = wantedIds.flatMap((wantedId) => pack.prop.filter(({ id }) => id === wantedId));
  const isAllowed = wantedIds.length === pack.num && chosen.length === pack.num;
  return isAllowed ? chosen.map(({ id, num }) => ({ prop_id: id, prop_num: num })) : null;
}

/** How many times the player has bought each pack with contents of their choice, by the pack's number. */
const purchaseCountsOf = (player: Player) => playerData<Record<number, number>>(player, 'optionalGifts', () => ({}));

export const activities: LocalActivity[] = [
  { act_id: 1935, act_type, act_name: '自选礼包', scenes: ['ACTIVITY_CENTRE', 'HALL'] },
];

export const kinds: ActivityKinds = {
  [act_type]: {
    data: (player): OptionalData => ({ gift: PACKS, gift_pack_buy_cnt: purchaseCountsOf(player) }),
    claim: (hall, player, { gift_pack_inx = 0, prop_arr = [] }) => {
      const pack = PACKS[gift_pack_inx - 1];
      if (!pack) return refuse(ActivityError.NOTHING_TO_CLAIM);

      const items = chosenItems(pack, prop_arr);
      if (!items) return refuse(ActivityError.NOTHING_TO_CLAIM);

      const counts = purchaseCountsOf(player);
      const boughtCount = counts[gift_pack_inx] ?? 0;
      if (pack.buy_num >= 0 && boughtCount >= pack.buy_num) return refuse(ShopError.SOLD_OUT);
      if (!takeItems(hall, player, [{ prop_id: DIAMONDS, prop_num: pack.price }]))
        return refuse(ShopError.TOO_EXPENSIVE);

      counts[gift_pack_inx] = boughtCount + 1;
      addAndShowItems(hall, player, items);

      return {};
    },
  },
};
