import { GAME_ID } from '../../src/core/constants/GAME_ID.ts';
import { ClaimState } from '../../src/core/wire/ClaimState.ts';
import { c10_prop_id } from '../../src/puzzles/maketen/c10_prop_id.ts';
import { STAMINA } from '../../src/puzzles/shared/propIds.ts';
import { ChangeReason } from '../changeReasons.ts';
import type { Desk, Win } from '../Desk.ts';
import type { HallServer } from '../HallServer.ts';
import { type Handlers, refuse } from '../handler.ts';
import { COINS, CRYSTALS } from '../items.ts';
import { type Player, playerData } from '../Players.ts';
import type { PlayerEvents } from '../playerEvents.ts';
import { forgetDots } from '../redDots.ts';
import { propsOf } from '../rewards.ts';
import { activePoint } from '../tables/activePoint.ts';
import { gameHuType } from '../tables/gameHuType.ts';
import { MailError } from '../tables/mailErrors.ts';
import { chestFields, chestOf } from '../taskChests.ts';
import { sendTaskDots } from '../taskDots.ts';
import { type Counts, TaskRequirement, winsOn, winsWith } from '../taskRequirement.ts';
import { isClaimable, recordProgress, stateOf, TaskType, tasksIn, tasksOf, typeOf } from '../taskStates.ts';
import { addAndShowItems, addItems, type Prop } from './bagItems.ts';
import { currencyOf } from './coinDesks.ts';
import { sendBountyDots } from './passesBounty.ts';

/** The `task_type` of a request for the bounty pass, whose tasks are in separate lists by `sub_type`. */
const BOUNTY = 6;
const bountyListOf = (subType: number) => 100 * BOUNTY + subType;
const TEN_PROPS: number[] = Object.values(c10_prop_id).filter((id) => id !== STAMINA);

/**
 * The number of rewards that the player has claimed from the hall's own tasks. Unlike the tasks, this number is never
 * reset.
 */
const claimedRewardsOf = (player: Player) => playerData(player, 'taskRewards', () => ({ claimed: 0 }));
export const claimedTasks = (player: Player): number => claimedRewardsOf(player).claimed;

/**
 * Returns the numbers to add to a player's tasks after a won hand: for its patterns, and for the tile that it was won
 * on.
 */
function countsOfWin(game: number, { names, winningTile = 0 }: Win): Counts {
  const counts: Counts = { [winsOn(winningTile)]: 1 };
  for (const { gameId, huDesc, huType } of gameHuType.rows) {
    if (gameId === game && names.includes(huDesc)) counts[winsWith(huType)] = 1;
  }

  return counts;
}

/** Returns the numbers to add to a player's tasks after each hand that they have played. */
function countsOfHand({ user_id }: Player, { plan, players, room, wins }: Desk, score: number): Counts {
  const win = wins.get(players.indexOf(user_id));
  const wonIn = (currency: number) => (room && currencyOf(room) === currency ? Math.max(0, score) : 0);
  const isMakeTen = plan.gameId === GAME_ID.c10ttl;
  const isBlood = plan.gameId === GAME_ID.xuezdd_ma_jiang;

  return {
    [TaskRequirement.hands]: 1,
    [TaskRequirement.wins]: Number(score > 0),
    [TaskRequirement.coinHands]: Number(room > 0),
    [TaskRequirement.friendsHands]: Number(!!plan.areFriends),
    [TaskRequirement.bloodWins]: Number(isBlood && !!win),
    [TaskRequirement.coinsWon]: wonIn(COINS),
    [TaskRequirement.secondCoinsWon]: wonIn(CRYSTALS),
    [TaskRequirement.tenMatches]: Number(isMakeTen),
    [TaskRequirement.tenWins]: Number(isMakeTen && score > 0),
    ...(win && countsOfWin(plan.gameId, win)),
  };
}

/**
 * Returns the numbers to add to a player's tasks after they have used items. Using stamina counts as one make-ten game,
 * because each game costs some.
 */
function countsOfUse(props: readonly Prop[]): Counts {
  const used = props.filter(({ prop_id }) => TEN_PROPS.includes(prop_id));
  return {
    [TaskRequirement.tenGames]: props.filter(({ prop_id }) => prop_id === STAMINA).length,
    [TaskRequirement.tenProps]: used.reduce((sum, { prop_num }) => sum + prop_num, 0),
  };
}

/** Advances the player's tasks and updates the red dots. */
export function addTaskCounts(hall: HallServer, player: Player, counts: Counts): void {
  recordProgress(player, counts);
  sendTaskDots(hall, player);
  sendBountyDots(hall, player);
  hall.emitPlayerEvent('counted', player, counts);
}

export const events: PlayerEvents = {
  entered: (hall, player) => {
    forgetDots(hall, player);
    // This adds the new day to tasks that count days with a login, even if the player never opens the task list.
    addTaskCounts(hall, player, {});
  },
  played: (hall, player, desk, score) => addTaskCounts(hall, player, countsOfHand(player, desk, score)),
  competed: (hall, player) => addTaskCounts(hall, player, { [TaskRequirement.tournaments]: 1 }),
  used: (hall, player, props) => addTaskCounts(hall, player, countsOfUse(props)),
};

export const handlers: Handlers = {
  reportShare: ({ hall, player }) => {
    addTaskCounts(hall, player, { [TaskRequirement.shares]: 1 });
    return {};
  },

  getTasks: ({ hall, player, fields: { task_type, sub_type = 1 } }) => {
    const type = task_type === BOUNTY ? bountyListOf(sub_type) : task_type;
    // If midnight has passed, this starts the new day's tasks.
    addTaskCounts(hall, player, {});
    return { ...chestFields(player, type), task_list: tasksIn(type).map((row) => stateOf(player, row)) };
  },

  claimTask: ({ player, hall, fields: { task_id } }) => {
    const row = tasksIn(typeOf(task_id)).find(({ id }) => id === task_id);
    // Tasks of the bounty pass give experience and are claimed with another request.
    if (!row || row.taskType2 || !isClaimable(player, row)) return refuse(MailError.NOTHING_TO_CLAIM);

    tasksOf(player).claimed.push(task_id);
    const isHallTask = typeOf(task_id) <= TaskType.GROWTH;
    if (isHallTask) claimedRewardsOf(player).claimed++;
    sendTaskDots(hall, player);

    const reward = propsOf(row.itemId, row.itemCount);
    addAndShowItems(hall, player, reward);
    hall.emitPlayerEvent('received', player, ChangeReason.TASK, reward);

    return {};
  },

  openTaskChest: ({ hall, player, fields: { active_id } }) => {
    const chest = chestOf(player, typeOf(active_id));
    const row = activePoint.rows.find(({ id }) => id === active_id);
    const isOpen = chest?.id === active_id && chest.status === ClaimState.CLAIMABLE;
    if (!row || !isOpen) return refuse(MailError.NOTHING_TO_CLAIM);

    tasksOf(player).chests.push(active_id);
    sendTaskDots(hall, player);

    const rewards = propsOf(row.itemId, row.itemCount);
    addItems(hall, player, rewards);
    hall.emitPlayerEvent('received', player, ChangeReason.TASK, rewards);

    return { rewards };
  },
};
