import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { ActMainTagType } from '../../src/core/constants/activityKinds.ts';
import { MiniGameError, PieceState, RewardState } from '../../src/core/constants/miniGames.ts';
import { ActivityAction } from '../../src/core/wire/hall/activities.ts';
import { type ActivityKinds, GatheredScene, type LocalActivity } from '../activity.ts';
import { refuse } from '../handler.ts';
import { addAndShowItems, addItems, countOf, takeItems } from '../handlers/bagItems.ts';
import { COINS, DIAMONDS, DOUBLE_CARD } from '../items.ts';
import { type Player, playerData } from '../Players.ts';
import { ActivityError } from '../tables/activityErrors.ts';

const { ActTypeJigsawEncounter: act_type } = ActiveType;

const PIECE = 11101;
/** The last part of the picture costs festival tokens instead of pieces. */
const TOKEN = 37;
const PUZZLE = [1, 1, 2, 2, 3, 3, 4, 5, 0].map((count) =>
  count ? { prop_id: PIECE, prop_num: count } : { prop_id: TOKEN, prop_num: 20 },
);
const PROGRESS = [
  { max: 3, prop_id: COINS, prop_num: 5000 },
  { max: 6, prop_id: DOUBLE_CARD, prop_num: 3 },
  { max: 9, prop_id: DIAMONDS, prop_num: 60 },
];
/** How many pieces the player gets when first opening the puzzle. */
const FIRST_PIECES = 5;

interface Jigsaw {
  opened: number;
  claimed: number[];
  isBegun: boolean;
}

const jigsawOf = (player: Player) =>
  playerData<Jigsaw>(player, 'jigsaw', () => ({ opened: 0, claimed: [], isBegun: false }));

function stateOf({ opened, claimed }: Jigsaw, step: number): number {
  if (claimed.includes(step)) return RewardState.Done;
  return opened >= PROGRESS[step]!.max ? RewardState.Available : RewardState.Disabled;
}

/** True if the player can pay for the next piece. */
function canUncover(player: Player): boolean {
  const next = PUZZLE[jigsawOf(player).opened];
  return !!next && countOf(player, next.prop_id) >= next.prop_num;
}

export const activities: LocalActivity[] = [
  { act_id: 2118, act_type, act_name: '奇遇拼图', scenes: [GatheredScene.HOLIDAY], page: ActMainTagType.Act },
];

export const kinds: ActivityKinds = {
  [act_type]: {
    data: (player, _, { hall }) => {
      const jigsaw = jigsawOf(player);
      if (!jigsaw.isBegun) addItems(hall, player, [{ prop_id: PIECE, prop_num: FIRST_PIECES }]);
      jigsaw.isBegun = true;
      const puzzle_state = PUZZLE.map(({ prop_id }, at) => ({
        num: countOf(player, prop_id),
        state: at < jigsaw.opened ? PieceState.Unlock : PieceState.Lock,
      }));
      const progress_state = PROGRESS.map((_, step) => ({ num: jigsaw.opened, state: stateOf(jigsaw, step) }));
      return { conf: { puzzle: PUZZLE, progress: PROGRESS }, active: { puzzle_state, progress_state } };
    },
    claimable: (player) => {
      const jigsaw = jigsawOf(player);
      const open = PROGRESS.filter((_, step) => stateOf(jigsaw, step) === RewardState.Available).length;
      return open + Number(canUncover(player));
    },
    act: (hall, player, { action_type, puzzle_index = -1 }) => {
      const jigsaw = jigsawOf(player);
      if (action_type !== ActivityAction.UNLOCK_PIECE || puzzle_index !== jigsaw.opened || !PUZZLE[puzzle_index])
        return refuse(ActivityError.NO_SUCH_ACTION);
      if (!takeItems(hall, player, [PUZZLE[puzzle_index]])) return refuse(MiniGameError.SHORT);
      jigsaw.opened++;
      return {};
    },
    claim: (hall, player, { progress_index = -1 }) => {
      const jigsaw = jigsawOf(player);
      const step = PROGRESS[progress_index];
      if (!step || stateOf(jigsaw, progress_index) !== RewardState.Available)
        return refuse(ActivityError.NOTHING_TO_CLAIM);
      jigsaw.claimed.push(progress_index);
      const { prop_id, prop_num } = step;
      addAndShowItems(hall, player, [{ prop_id, prop_num }]);
      return {};
    },
    played: (hall, player) => {
      if (jigsawOf(player).opened < PUZZLE.length) addItems(hall, player, [{ prop_id: PIECE, prop_num: 1 }]);
    },
  },
};
