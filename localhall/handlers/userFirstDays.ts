import { ChangeReason } from '../changeReasons.ts';
import { dayOf, today } from '../days.ts';
import { refuse } from '../handler.ts';
import { withItemRecords } from '../itemRecords.ts';
import { type Player, playerData } from '../Players.ts';
import { multiplyProps, rewardOf } from '../rewards.ts';
import { ActivityError } from '../tables/activityErrors.ts';
import { globalConfig } from '../tables/globalConfig.ts';
import { giveItems } from './bagItems.ts';
import { handsOf } from './hands.ts';

/** Each day's gift, as a row id of `rewardConfig`. */
const GIFTS = [202, 202, 101];
/** Values of `action` in `claimNewPlayerGift`: the gifts for merged accounts, before the first hand, and after it. */
const [MERGED_ACCOUNT, BEFORE_FIRST_HAND, AFTER_FIRST_HAND] = [1, 2, 3] as const;
/** By `action`, the row of `globalConfig` that names the gift. */
const CLAIM_ROWS: Record<number, number | undefined> = {
  [MERGED_ACCOUNT]: 62,
  [BEFORE_FIRST_HAND]: 63,
  [AFTER_FIRST_HAND]: 64,
};
/** Values of `package_status`: whether the first day's box is still closed. */
const [BOX_CLOSED, BOX_OPEN] = [1, 2];
/** The multiplier of the gift for each kind of claim (`noob_reward_type`). */
const MULTIPLIERS: Record<number, number | undefined> = { 1: 1, 2: 2, 3: 3, 4: 2 };

interface FirstDays {
  /** The number of gifts taken. Gifts that were missed on earlier days can still be taken. */
  taken: number;
  /** Whether the box of the first day was opened. */
  isOpen: boolean;
  /** The `action` of each gift that was claimed with `claimNewPlayerGift`. */
  claimed: number[];
}

const stateOf = (player: Player) =>
  playerData<FirstDays>(player, 'firstDays', () => ({ taken: 0, isOpen: false, claimed: [] }));

/** The day whose gift can be claimed now, counted from 1; 0 if there is none. */
function claimableDay(player: Player): number {
  if (player.story === undefined) return 0;
  const currentDay = today() - dayOf(player.register_time) + 1;
  const nextGift = stateOf(player).taken + 1;
  return nextGift <= Math.min(currentDay, GIFTS.length) ? nextGift : 0;
}

/** Gifts for new players, and whether the account may use payments and the prize exchange. */
export const handlers = withItemRecords(ChangeReason.NEW_PLAYER, {
  isTopUpOpen: () => ({ is_open: 1 }),
  isPrizeExchangeOpen: () => ({ is_open: 1 }),

  claimNewPlayerGift: ({ hall, player, fields: { action } }) => {
    const { claimed } = stateOf(player);
    const row = globalConfig.rows.find(({ id }) => id === CLAIM_ROWS[action]);
    if (!row || claimed.includes(action)) return refuse(ActivityError.NOTHING_TO_CLAIM);

    claimed.push(action);
    // The window for new players shows these gifts itself, so only the gift for merged accounts needs a popup.
    giveItems(hall, player, rewardOf(row.globalInt32), { isShown: action === MERGED_ACCOUNT });

    return {};
  },
  getNewPlayerGifts: ({ player }) => {
    const { claimed } = stateOf(player);
    return {
      is_reward_0: Number(claimed.includes(BEFORE_FIRST_HAND)),
      is_reward_1: Number(claimed.includes(AFTER_FIRST_HAND)),
      all_ju: handsOf(player),
    };
  },

  getFirstDaysGift: ({ player }) => ({
    step: claimableDay(player),
    package_status: stateOf(player).isOpen ? BOX_OPEN : BOX_CLOSED,
  }),

  openFirstDaysBox: ({ player }) => {
    stateOf(player).isOpen = true;
    return {};
  },

  claimFirstDaysGift: ({ hall, player, fields }) => {
    const step = claimableDay(player);
    const multiple = MULTIPLIERS[fields.noob_reward_type];
    if (!step || step !== fields.step || !multiple) return refuse(ActivityError.NOTHING_TO_CLAIM);
    stateOf(player).taken = step;
    // The window has already shown the plain gift, so only a larger one needs a popup.
    giveItems(hall, player, multiplyProps(rewardOf(GIFTS[step - 1]), multiple), { isShown: multiple > 1 });
    return {};
  },
});
