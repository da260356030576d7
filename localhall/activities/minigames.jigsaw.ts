/*
 * Runs a monthly jigsaw whose parts are uncovered in a fixed order, paid for with items from the
 * player's bag. Opening the activity grants some starting pieces, and finished games add more
 * through `played`. `act` takes the cost of the next part and advances `opened`, on which the
 * progress rewards that `claim` pays out depend. The bag holds the pieces, while the monthly
 * record holds only the progress.
 */
import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { ActMainTagType } from '../../src/core/constants/activityKinds.ts';
import { MiniGameError, PieceState, RewardState } from '../../src/core/constants/miniGames.ts';
import { ActivityAction } from '../../src/core/wire/hall/activities.ts';
import type { JigsawData } from '../../src/hall/activities/minigames/jigsaw/jigsaw.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';
import { monthlyPlayerData } from '../days.ts';
import { refuse } from '../handler.ts';
import { addAndShowItems, addItems, countOf, takeItems } from '../handlers/bagItems.ts';
import { COINS, DIAMONDS, DOUBLE_CARD } from '../items.ts';
import type { Player } from '../Players.ts';
import { ActivityError } from '../tables/activityErrors.ts';

const { ActTypeJigsawEncounter: act_type } = ActiveType;

const PIECE = 11101;
/** The item id of festival tokens, with which players pay for the last part of the jigsaw instead of with pieces. */
const TOKEN = 37;
/**
 * The cost of each part, in the order of uncovering. A count of 0 stands for the part paid with
 * tokens; the eight others take 1+1+2+2+3+3+4+5 = 21 pieces.
 */
const PIECE_COSTS = [1, 1, 2, 2, 3, 3, 4, 5, 0].map((count) =>
  count ? { prop_id: PIECE, prop_num: count } : { prop_id: TOKEN, prop_num: 20 },
);
/**
 * `max` is the number of uncovered parts that a reward requires, so the last one needs the whole
 * jigsaw.
 */
const PROGRESS_REWARDS = [
  { max: 3, prop_id: COINS, prop_num: 5000 },
  { max: 6, prop_id: DOUBLE_CARD, prop_num: 3 },
  { max: 9, prop_id: DIAMONDS, prop_num: 60 },
];
/** How many jigsaw pieces the player gets when they open the month's jigsaw for the first time. */
const FIRST_PIECES = 5;

interface Jigsaw {
  /**
   * Also the index of the next part to uncover, since parts can't be skipped.
   */
  opened: number;
  /**
   * Indexes into `PROGRESS_REWARDS`, counted from 0.
   */
  claimed: number[];
  isBegun: boolean;
}

const jigsawOf = (player: Player) =>
  monthlyPlayerData<Jigsaw>(player, 'jigsaw', () => ({ opened: 0, claimed: [], isBegun: false }));

function rewardStateOf({ opened, claimed }: Jigsaw, step: number): number {
  if (claimed.includes(step)) return RewardState.Done;
  return opened >= PROGRESS_REWARDS[step]!.max ? RewardState.Available : RewardState.Disabled;
}

/** Returns whether the player can pay for uncovering the next piece of the jigsaw. */
function canUncover(player: Player): boolean {
  // Undefined once all parts are uncovered, which makes the result false.
  const nextCost = PIECE_COSTS[jigsawOf(player).opened];
  return !!nextCost && countOf(player, nextCost.prop_id) >= nextCost.prop_num;
}

export const activities: LocalActivity[] = [
  { act_id: 2118, act_type, act_name: '奇遇拼图', scenes: ['HOLIDAY'], page: ActMainTagType.Act },
];

export const kinds: ActivityKinds = {
  [act_type]: {
    data: (player, _, { hall }): JigsawData => {
      const jigsaw = jigsawOf(player);
      // `isBegun` limits this gift to once per monthly record. It comes before the counts below,
      // which report what the bag holds.
      if (!jigsaw.isBegun) addItems(hall, player, [{ prop_id: PIECE, prop_num: FIRST_PIECES }]);
      jigsaw.isBegun = true;

      const puzzle_state = PIECE_COSTS.map(({ prop_id }, index) => ({
        num: countOf(player, prop_id),
        state: index < jigsaw.opened ? PieceState.Unlock : PieceState.Lock,
      }));

      const progress_state = PROGRESS_REWARDS.map((_, step) => ({
        num: jigsaw.opened,
        state: rewardStateOf(jigsaw, step),
      }));

      return { conf: { puzzle: PIECE_COSTS, progress: PROGRESS_REWARDS }, active: { puzzle_state, progress_state } };
    },
    claimable: (player) => {
      const jigsaw = jigsawOf(player);
      const claimableCount = PROGRESS_REWARDS.filter(
        (_, step) => rewardStateOf(jigsaw, step) === RewardState.Available,
      ).length;
      // An affordable part adds just 1, even if the pieces would pay for several.
      return claimableCount + Number(canUncover(player));
    },
    act: (hall, player, { action_type, puzzle_index = -1 }) => {
      const jigsaw = jigsawOf(player);
      // With all nine parts uncovered, index 9 equals `opened` but has no cost, so it is refused
      // here.
      if (action_type !== ActivityAction.UNLOCK_PIECE || puzzle_index !== jigsaw.opened || !PIECE_COSTS[puzzle_index])
        return refuse(ActivityError.NO_SUCH_ACTION);
      // Progress advances only after the payment succeeds.
      if (!takeItems(hall, player, [PIECE_COSTS[puzzle_index]])) return refuse(MiniGameError.SHORT);
      jigsaw.opened++;
      return {};
    },
    claim: (hall, player, { progress_index = -1 }) => {
      const jigsaw = jigsawOf(player);
      const step = PROGRESS_REWARDS[progress_index];
      if (!step || rewardStateOf(jigsaw, progress_index) !== RewardState.Available)
        return refuse(ActivityError.NOTHING_TO_CLAIM);

      jigsaw.claimed.push(progress_index);
      const { prop_id, prop_num } = step;
      addAndShowItems(hall, player, [{ prop_id, prop_num }]);

      return {};
    },
    played: (hall, player) => {
      // Games stop yielding pieces once the jigsaw is complete.
      if (jigsawOf(player).opened < PIECE_COSTS.length) addItems(hall, player, [{ prop_id: PIECE, prop_num: 1 }]);
    },
  },
};
