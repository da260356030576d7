import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { ActivityAction } from '../../src/core/wire/hall/activities.ts';
import type {
  SeasonConfig,
  SeasonLevel,
  SeasonTasks,
  SeasonUser,
} from '../../src/hall/activities/passes/season/season.ts';
import { Track } from '../../src/hall/activities/passes/track/levels.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';
import { everyDay, monthOf } from '../days.ts';
import type { HallServer } from '../HallServer.ts';
import { type Answer, refuse } from '../handler.ts';
import { addAndShowItems, type Prop, takeItems } from '../handlers/bagItems.ts';
import { goodsOf, recordSale } from '../handlers/shop.ts';
import { DIAMONDS } from '../items.ts';
import type { Player } from '../Players.ts';
import {
  addExperience,
  FINAL_PRIZE,
  passLevel,
  raiseToTopLevel,
  seasonLevels,
  seasonOf,
  seasonTime,
} from '../passSeason.ts';
import { rewardOf } from '../rewards.ts';
import { ActivityError } from '../tables/activityErrors.ts';
import { ShopError } from '../tables/shopErrors.ts';
import { BLOOD_LOBBY } from '../tables/systemUI.ts';
import { type Task, TaskLists } from '../taskLists.ts';
import { TaskRequirement, winsOn, winsWith } from '../taskRequirement.ts';

const { ActTypeQsl: act_type } = ActiveType;
const ACTIVITY_ID = 1098;
const TRACK_GOODS = 9801;
const TRACK_AND_LEVELS = 9802;
const INSTANT_REWARD = 9821;
const EXPERIENCE_ITEM = 9898;
/** The windows in which the client can show a reward. */
const Popup = { PLAIN: 0, OFFER: 81, BOUGHT: 83 } as const;

export const activities: LocalActivity[] = [{ act_id: ACTIVITY_ID, act_type, act_name: '雀神令', scenes: ['HALL'] }];

const smallReward = { pool_id: [9831] };
/** The part of the season's data that the client asks for (`type`). */
const SeasonPart = { CONFIG: 0, PLAYER: 1, TASKS: 2 } as const;
/** Winning patterns in blood battle mahjong. */
const PLAIN = 1;
const ONE_SUIT = 3;
/** The value of the tile five of bamboo. */
const FIVE_OF_BAMBOO = 14;
const winTask = (kind: number) => ({
  ...{ task_type: 92, task_des: '', param_b: 4041, param_c: 0, param_d: kind },
  ...{ counts: winsWith(kind), jump: BLOOD_LOBBY },
});

// biome-ignore format: a table
const DAILY_TASKS: Task[] = [
  { task_id: 1, task_type: 1, task_des: '登录游戏', param_a: [1], ...smallReward, counts: TaskRequirement.days },
  { task_id: 2, task_type: 1, task_des: '完成对局', param_a: [1, 3, 5], pool_id: [9831, 9831, 9832], jump: 1, counts: TaskRequirement.hands },
  { task_id: 3, task_type: 1, task_des: '赢得对局', param_a: [1, 3], pool_id: [9831, 9832], jump: 1, counts: TaskRequirement.wins },
  { task_id: 4, ...winTask(PLAIN), param_a: [1], ...smallReward },
  { task_id: 5, task_type: 1, task_des: '参加一次比赛', param_a: [1], ...smallReward, jump: 8, counts: TaskRequirement.tournaments },
  { task_id: 6, task_type: 1, task_des: '在好友房完成一局', param_a: [1], ...smallReward, jump: 7, counts: TaskRequirement.friendsHands },
];
// biome-ignore format: a table
const SEASON_TASKS: Task[] = [
  { task_id: 11, task_type: 1, task_des: '赛季内完成对局', param_a: [10, 30, 60], pool_id: [9832, 9832, 9833], jump: 1, counts: TaskRequirement.hands },
  { task_id: 12, task_type: 1, task_des: '赛季内赢得对局', param_a: [5, 15], pool_id: [9832, 9833], jump: 1, counts: TaskRequirement.wins },
  { task_id: 13, ...winTask(ONE_SUIT), task_des: '清一色高手', param_a: [3], pool_id: [9833] },
  { task_id: 14, task_type: 93, task_des: '', param_d: FIVE_OF_BAMBOO, param_a: [2], pool_id: [9832], jump: 1, counts: winsOn(FIVE_OF_BAMBOO) },
  { task_id: 15, task_type: 107, task_des: '赢得穗贝', param_a: [500], pool_id: [9833], jump: 411, counts: TaskRequirement.secondCoinsWon },
  { task_id: 16, task_type: 1, task_des: '累计登录三天', param_a: [3], pool_id: [9832], counts: TaskRequirement.days },
];
const LISTS = { daily: 10 * ACTIVITY_ID + 1, hard: 10 * ACTIVITY_ID + 2 };
const taskLists = new TaskLists({
  [LISTS.daily]: { period: everyDay, tasks: DAILY_TASKS },
  [LISTS.hard]: { period: monthOf, tasks: SEASON_TASKS },
});

const seasonConfig = (): SeasonConfig => ({
  shopid: TRACK_GOODS,
  due_shop: TRACK_AND_LEVELS,
  levellist: seasonLevels,
  time_end: seasonTime()[1],
  limit_lv: 25,
  buyrewardid: INSTANT_REWARD,
  finalrewardid: FINAL_PRIZE,
});

const tasksOf = (player: Player): SeasonTasks => ({
  task_list_1: taskLists.shown(player, LISTS.daily),
  task_list_2: taskLists.shown(player, LISTS.hard),
});

/**
 * Claims all task rewards that the player has earned, and returns them. Each goal of a task (its grade) has a reward of
 * its own. `only` restricts the claim to one task or one grade.
 */
function claimCompleteGrades(player: Player, only: { taskId?: number; grade?: number }): Prop[] {
  const props: Prop[] = [];
  for (const listId of Object.values(LISTS)) {
    for (const { task_id, status } of taskLists.shown(player, listId)) {
      const isRequested = !only.taskId || task_id === only.taskId;
      if (!isRequested) continue;

      const grades = only.grade === undefined ? status.keys() : [only.grade];
      for (const grade of grades) {
        const claimed = taskLists.claim(player, listId, task_id, grade);
        if (claimed) props.push(...claimed.reward);
      }
    }
  }

  return props;
}

/**
 * Claims the rewards that the player has earned in one task of the season pass, or in all tasks if `taskId` is 0. With
 * `grade`, claims only the reward for that goal of the task.
 */
function claimTasks(hall: HallServer, player: Player, taskId: number, grade?: number): Answer<'claimActivityReward'> {
  const props = claimCompleteGrades(player, { taskId, grade });
  if (!props.length) return refuse(ActivityError.NOTHING_TO_CLAIM);

  // Experience isn't an item that the player owns, but raises their level in the season pass.
  const isExperience = ({ prop_id }: Prop) => prop_id === EXPERIENCE_ITEM;
  const experience = props.filter(isExperience).reduce((sum, { prop_num }) => sum + prop_num, 0);
  addExperience(seasonOf(player).user, experience);

  const items = props.filter((prop) => !isExperience(prop));
  if (items.length) addAndShowItems(hall, player, items, Popup.PLAIN);

  return {};
}

/** Sells the player all levels of the season pass up to the level `target`. */
function buyLevels(hall: HallServer, player: Player, target = 0): Answer<'reportActivityAction'> {
  const { user } = seasonOf(player);
  if (target <= user.user_lv || target > seasonLevels.length) return refuse(ActivityError.NO_SUCH_ACTION);

  const missingLevels = seasonLevels.slice(user.user_lv, target);
  const cost = missingLevels.reduce((sum, level) => sum + level.cost, 0);
  if (!takeItems(hall, player, [{ prop_id: DIAMONDS, prop_num: cost }])) return refuse(ShopError.TOO_EXPENSIVE);

  user.user_lv = target;
  // Adds nothing, but updates the fields that depend on the level.
  addExperience(user, 0);
  const { user_lv, user_exp, schedule_state } = user;

  return { act_data: { user_lv, user_exp, schedule_state } };
}

/**
 * Returns the unclaimed rewards of these levels on one track of the season pass (free or paid). Levels without a reward
 * are left out.
 */
function openRewards(levels: SeasonLevel[], claimed: number[], track: 'reward_free' | 'reward_card') {
  return levels
    .filter(({ levelid }) => !claimed.includes(levelid))
    .map((level) => ({ levelid: level.levelid, items: rewardOf(level[track]) }))
    .filter(({ items }) => items.length > 0);
}

/**
 * Claims the rewards of one level of the season pass, or of all levels if `level` is 0. Rewards of the paid track
 * require that it was bought.
 */
function claimLevels(hall: HallServer, player: Player, level = 0, reward_type = 0): Answer<'reportActivityAction'> {
  const { user } = seasonOf(player);
  const reachedLevels = seasonLevels.filter(
    ({ levelid }) => levelid <= passLevel(player) && (!level || levelid === level),
  );

  // `reward_type` can also be `Track.BOTH`.
  const claimsFreeTrack = reward_type !== Track.PAID;
  const claimsPaidTrack = reward_type !== Track.FREE && !!user.isbuy;
  const freeRewards = claimsFreeTrack ? openRewards(reachedLevels, user.status_free, 'reward_free') : [];
  const paidRewards = claimsPaidTrack ? openRewards(reachedLevels, user.status_card, 'reward_card') : [];
  const rewards = [...freeRewards, ...paidRewards];
  if (!rewards.length) return refuse(ActivityError.NOTHING_TO_CLAIM);

  // From now on, these rewards count as claimed.
  user.status_free.push(...freeRewards.map(({ levelid }) => levelid));
  user.status_card.push(...paidRewards.map(({ levelid }) => levelid));

  const props = rewards.flatMap(({ items }) => items);
  addAndShowItems(hall, player, props, user.isbuy ? Popup.PLAIN : Popup.OFFER);

  const level_ids = [...new Set(rewards.map(({ levelid }) => levelid))];
  return { act_data: { level_ids, reward_type } };
}

export const kinds: ActivityKinds = {
  [act_type]: {
    data: (player, _, { fields: { type } }): SeasonConfig | SeasonUser | SeasonTasks => {
      if (type === SeasonPart.PLAYER) return seasonOf(player).user;
      return type === SeasonPart.TASKS ? tasksOf(player) : seasonConfig();
    },
    claim: (hall, player, { task_id = 0, grade }) => claimTasks(hall, player, task_id, grade),
    act: (hall, player, { action_type, targetlevelnum, level_id, reward_type }) => {
      if (action_type === ActivityAction.BUY_LEVELS) return buyLevels(hall, player, targetlevelnum);
      if (action_type === ActivityAction.CLAIM_LEVELS) return claimLevels(hall, player, level_id, reward_type);
      return refuse(ActivityError.NO_SUCH_ACTION);
    },
    counted: (_, player, counts) => taskLists.counted(player, counts),
    sold: (hall, player, { goods_id }) => {
      if (goods_id !== TRACK_GOODS && goods_id !== TRACK_AND_LEVELS) return;

      const { user } = seasonOf(player);
      user.isbuy = 1;
      if (goods_id === TRACK_AND_LEVELS) raiseToTopLevel(user);
      // Counts the other pack as sold, too, because a player who has the paid track needs neither pack again.
      recordSale(player, goodsOf(goods_id === TRACK_GOODS ? TRACK_AND_LEVELS : TRACK_GOODS)!);
      addAndShowItems(hall, player, rewardOf(INSTANT_REWARD), Popup.BOUGHT);
    },
  },
};
