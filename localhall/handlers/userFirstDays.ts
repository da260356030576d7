import { dayOf, today } from '../days.ts';
import { type Handlers, refuse } from '../handler.ts';
import { own, type Player } from '../Players.ts';
import { rewardOf, times } from '../rewards.ts';
import { ActivityError } from '../tables/activityErrors.ts';
import { globalConfig } from '../tables/globalConfig.ts';
import { give, reward } from './bagItems.ts';
import { handsOf } from './hands.ts';

/** Rows of `rewardConfig`, day by day. */
const GIFTS = [202, 202, 101];
/** Rows of `globalConfig` with what is claimed: for merged data, before the first hand, after it. */
const CLAIMS: Record<number, number | undefined> = { 1: 62, 2: 63, 3: 64 };
/** How often each kind of claim (`noob_reward_type`) gives them. */
const MULTIPLES: Record<number, number | undefined> = { 1: 1, 2: 2, 3: 3, 4: 2 };

interface FirstDays {
  /** Gifts taken, one a day. */
  taken: number;
  /** The first day's box is open. */
  isOpen: boolean;
  /** Claims that were made, by number. */
  claimed: number[];
}

const stateOf = (player: Player) =>
  own<FirstDays>(player, 'firstDays', () => ({ taken: 0, isOpen: false, claimed: [] }));

/** The day whose gift is due; 0 for none. */
function stepOf(player: Player): number {
  if (player.story === undefined) return 0;
  const day = today() - dayOf(player.register_time) + 1;
  const next = stateOf(player).taken + 1;
  return next <= Math.min(day, GIFTS.length) ? next : 0;
}

/** What new players are led through, and what depends on the account. */
export const handlers: Handlers = {
  // Paying, and exchanging for prizes.
  117057: () => ({ is_open: 1 }),
  117065: () => ({ is_open: 1 }),

  117058: ({ hall, player, fields: { action } }) => {
    const { claimed } = stateOf(player);
    const row = globalConfig.rows.find(({ id }) => id === CLAIMS[action]);
    if (!row || claimed.includes(action)) return refuse(ActivityError.NOTHING_TO_CLAIM);
    claimed.push(action);
    // New players see these in the window that asks.
    (action === 1 ? reward : give)(hall, player, rewardOf(row.globalInt32));
    return {};
  },
  117059: ({ player }) => {
    const { claimed } = stateOf(player);
    return {
      is_reward_0: Number(claimed.includes(2)),
      is_reward_1: Number(claimed.includes(3)),
      all_ju: handsOf(player),
    };
  },

  117062: ({ player }) => ({ step: stepOf(player), package_status: stateOf(player).isOpen ? 2 : 1 }),

  117063: ({ player }) => {
    stateOf(player).isOpen = true;
    return {};
  },

  117064: ({ hall, player, fields }) => {
    const step = stepOf(player);
    const multiple = MULTIPLES[fields.noob_reward_type];
    if (!step || step !== fields.step || !multiple) return refuse(ActivityError.NOTHING_TO_CLAIM);
    stateOf(player).taken = step;
    reward(hall, player, times(rewardOf(GIFTS[step - 1]), multiple));
    return {};
  },
};
