import { ClaimState, claimStateOf } from '../../src/core/wire/ClaimState.ts';
import type { Achievement } from '../../src/core/wire/hall/achievements.ts';
import { Hall } from '../../src/core/wire/hallMessages.ts';
import { clock } from '../../src/engine/clock.ts';
import { ChangeReason } from '../changeReasons.ts';
import type { HallServer } from '../HallServer.ts';
import { type Handlers, refuse } from '../handler.ts';
import { COINS, CRYSTALS, DIAMONDS } from '../items.ts';
import { type Player, playerData } from '../Players.ts';
import type { PlayerEvents } from '../playerEvents.ts';
import { propsOf } from '../rewards.ts';
import { achieveRank } from '../tables/achieveRank.ts';
import { achieveTask, Requirement } from '../tables/achieveTask.ts';
import { MailError } from '../tables/mailErrors.ts';
import { addItems, countOf, dressCount, itemKindCount, titlesOf } from './bagItems.ts';
import { bestMultiplier, handsOf, winsOf } from './hands.ts';
import { claimedTasks } from './tasks.ts';
import { vipLevelOf } from './userVip.ts';

type Row = (typeof achieveTask.rows)[number];

interface Achieved {
  /**
   * Ids of the achievements that were announced to the player as reached. They stay reached, even if the player later
   * has fewer of the counted things.
   */
  reached: number[];
  /** Ids of the achievements whose reward was claimed. */
  claimed: number[];
  /** Ids of the achievement levels whose reward was claimed. */
  levels: number[];
  /** How many goods the player has bought. */
  bought: number;
}

/** The `task_type` of achievements in the message about completed tasks. */
const ACHIEVEMENTS = 7;

const achievementsOf = (player: Player) =>
  playerData<Achieved>(player, 'achievements', () => ({ reached: [], claimed: [], levels: [], bought: 0 }));

/** For each thing that achievements count, how much of it the player has. */
const COUNTERS: Record<number, ((player: Player) => number) | undefined> = {
  [Requirement.hands]: handsOf,
  [Requirement.won]: winsOf,
  [Requirement.coins]: (player) => countOf(player, COINS),
  [Requirement.secondCurrency]: (player) => countOf(player, CRYSTALS),
  [Requirement.level]: ({ user }) => user.account_level ?? 1,
  [Requirement.vip]: vipLevelOf,
  [Requirement.dresses]: dressCount,
  [Requirement.items]: itemKindCount,
  [Requirement.times]: bestMultiplier,
  [Requirement.diamonds]: (player) => countOf(player, DIAMONDS),
  [Requirement.tasks]: claimedTasks,
  [Requirement.bought]: (player) => achievementsOf(player).bought,
};

function stateOf(player: Player, { id, requirement, Parameter1 }: Row): Achievement {
  const { reached, claimed } = achievementsOf(player);
  const count = COUNTERS[requirement]?.(player) ?? 0;
  const isReached = count >= Parameter1 || reached.includes(id);
  return {
    id,
    status: claimStateOf({ isReached, isClaimed: claimed.includes(id) }),
    progress: isReached ? Parameter1 : count,
  };
}

/**
 * Returns the first stage of a series whose reward the player hasn't claimed yet, or the last stage if all rewards were
 * claimed.
 */
function currentStageOf(player: Player, series: number): Row {
  const stages = achieveTask.rows.filter(({ achieveSType }) => achieveSType === series);
  return stages.find(({ id }) => !achievementsOf(player).claimed.includes(id)) ?? stages.at(-1)!;
}

/** The current stage of every series of achievements. */
function currentStages(player: Player): Row[] {
  const series = new Set(achieveTask.rows.map(({ achieveSType }) => achieveSType));
  return [...series].map((seriesId) => currentStageOf(player, seriesId));
}

function pointsOf(player: Player): number {
  const { claimed } = achievementsOf(player);
  const claimedRows = achieveTask.rows.filter(({ id }) => claimed.includes(id));
  return claimedRows.reduce((sum, { Point }) => sum + Point, 0);
}

function levelsOf(player: Player) {
  const { levels: claimedLevels } = achievementsOf(player);
  const points = pointsOf(player);
  return achieveRank.rows.map(({ id, rankPoint }) => ({
    id,
    status: claimStateOf({ isReached: points >= rankPoint, isClaimed: claimedLevels.includes(id) }),
  }));
}

const isClaimable = ({ status }: { status: number }) => status === ClaimState.CLAIMABLE;

/** How many rewards can be claimed for achievements and for achievement levels. */
export function waitingAchievements(player: Player): { achieve: number; achieve_lv: number } {
  return {
    achieve: currentStages(player).filter((row) => isClaimable(stateOf(player, row))).length,
    achieve_lv: levelsOf(player).filter(isClaimable).length,
  };
}

/** Records newly reached achievements and notifies the player. */
function announceReached(hall: HallServer, player: Player): void {
  const { reached } = achievementsOf(player);
  const newlyReached = currentStages(player).filter(
    (row) => !reached.includes(row.id) && isClaimable(stateOf(player, row)),
  );
  if (!newlyReached.length) return;

  reached.push(...newlyReached.map(({ id }) => id));
  hall.push(player.user_id, Hall.tasksCompleted, {
    task_type: ACHIEVEMENTS,
    task_list: newlyReached.map(({ id }) => ({ id })),
  });
}

export const events: PlayerEvents = {
  // Achievements are checked a moment after the end of a hand, when all statistics already include it.
  played: (hall, player) => clock.after(0, () => announceReached(hall, player)),
  sold: (hall, player, _goods, count) => {
    achievementsOf(player).bought += count;
    announceReached(hall, player);
  },
};

function giveReward(hall: HallServer, player: Player, { itemId, itemCount }: Pick<Row, 'itemId' | 'itemCount'>) {
  // The client shows the reward for an achievement itself, so `addItems` is used, which opens no popup.
  const reward = addItems(hall, player, propsOf(itemId, itemCount));
  hall.emitPlayerEvent('received', player, ChangeReason.ACHIEVEMENT, reward);
  return reward;
}

export const handlers: Handlers = {
  getAchievements: ({ player }) => ({
    achieve_list: currentStages(player).map((row) => stateOf(player, row)),
    achieve_lv: levelsOf(player),
    achieve_point: pointsOf(player),
  }),

  claimAchievement: ({ hall, player, fields: { task_id } }) => {
    const row = achieveTask.rows.find(({ id }) => id === task_id);
    const isCurrentStage = !!row && currentStageOf(player, row.achieveSType) === row;
    if (!isCurrentStage || !isClaimable(stateOf(player, row))) return refuse(MailError.NOTHING_TO_CLAIM);

    achievementsOf(player).claimed.push(task_id);
    giveReward(hall, player, row);

    if (row.titleItemId) {
      addItems(hall, player, [{ prop_id: row.titleItemId, prop_num: 1 }]);
      hall.push(player.user_id, Hall.titlesChanged, titlesOf(player));
    }

    return { task_info: stateOf(player, currentStageOf(player, row.achieveSType)), achieve_point: pointsOf(player) };
  },

  claimAchievementLevel: ({ hall, player, fields: { id } }) => {
    const row = achieveRank.rows.find((level) => level.id === id);
    const level = levelsOf(player).find((other) => other.id === id);
    if (!row || !level || !isClaimable(level)) return refuse(MailError.NOTHING_TO_CLAIM);
    achievementsOf(player).levels.push(id);
    return { id, status: ClaimState.CLAIMED, reward: giveReward(hall, player, row) };
  },
};
