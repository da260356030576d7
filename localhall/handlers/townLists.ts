/*
 * Builds the lists that the town shows: notices with details of whoever caused them, a ranking of
 * players and bots, and the daily tasks. The tasks are time stamps that other town handlers set,
 * and this code only checks whether they are from today. The ranking is worked out anew for each
 * request.
 */
import type { TaskStamps } from '../../src/core/wire/hall/town.ts';
import { RankBy, TownItemID } from '../../src/hall/town/rules/kinds.ts';
import { ChangeReason } from '../changeReasons.ts';
import { dayOf, today } from '../days.ts';
import type { HallServer } from '../HallServer.ts';
import { withItemRecords } from '../itemRecords.ts';
import { COINS } from '../items.ts';
import { seconds } from '../Players.ts';
import { addFirstVisits } from '../town/firstGuests.ts';
import { streetOf } from '../town/Town.ts';
import { townOf, townOwnerOf } from '../town/towns.ts';
import { addAndShowItems } from './bagItems.ts';
import { botProfileOf } from './userOthers.ts';

const DAILY_REWARD = [
  { prop_id: COINS, prop_num: 5000 },
  { prop_id: TownItemID.TownItem_Chuizi, prop_num: 20 },
];
/** Bots whose towns are in the ranking. */
const RANKED_BOTS = Array.from({ length: 20 }, (_, index) => 120_011 + 137 * index);

/**
 * A player or bot in the ranking of towns. The score is the number of the town's stars, plus the points that its owner
 * got in other towns.
 */
function rankingEntry(hall: HallServer, uid: number) {
  // Works for bots and players alike, because the town and its owner are both looked up by id. A
  // town with 12 stars and 30 attack points scores 42; without attack points it scores 12.
  const town = townOf(hall, uid);
  const { head, head_frame, name, vip_level, account_level } = townOwnerOf(hall, uid);
  const { stars: user_star, attackPoints = 0 } = town;
  const score = user_star + attackPoints;
  const city_grade = streetOf(town).Id;

  return { uid, name, head, head_frame, vip_level, account_level, city_grade, user_star, score };
}

/** The value by which a ranking sorts the towns, the highest first. */
function rankingValue(hall: HallServer, rankBy: number, { uid, user_star, score }: ReturnType<typeof rankingEntry>) {
  // Players have their gold in their user data. Ids that aren't among the hall's players are taken
  // for bots, whose gold comes from their profile.
  if (rankBy === RankBy.GOLD) return (hall.players.find(uid)?.user ?? botProfileOf(uid)).gold_bean;
  return rankBy === RankBy.SCORE ? score : user_star;
}

/**
 * A single stamp from another day makes this false. It compares calendar days, so a task done late
 * yesterday doesn't count, however recent it is.
 */
const areAllFromToday = (stamps: TaskStamps) => Object.values(stamps).every((time) => dayOf(time) === today());

export const handlers = withItemRecords(ChangeReason.TOWN, {
  getTownNotices: ({ hall, player }) => {
    const town = townOf(hall, player.user_id);
    // Runs before the notices are read, so whatever it changes in them is already in this reply.
    addFirstVisits(town);

    const list = town.notices.map((notice) => {
      const { name, head, head_frame, vip_level, account_level } = townOwnerOf(hall, notice.op_uid);
      return {
        ...notice,
        op_name: name,
        op_head: head,
        op_head_frame: head_frame,
        op_city_grade: streetOf(townOf(hall, notice.op_uid)).Id,
        op_account_level: account_level,
        op_vip_level: vip_level,
      };
    });

    return { list };
  },

  getTownRanking: ({ hall, fields: { rtype: rankBy } }) => {
    // Bots come first, and sorting keeps the order of equal entries, so a bot stands above a
    // player with the same value.
    const towns = [...RANKED_BOTS, ...hall.players.ids].map((uid) => rankingEntry(hall, uid));
    towns.sort((a, b) => rankingValue(hall, rankBy, b) - rankingValue(hall, rankBy, a));
    // Cut only after sorting, so these are the best 50 and not the first 50.
    return { list: towns.slice(0, 50) };
  },

  getTownTasks: ({ hall, player, fields: { get_reward: claimsReward } }) => {
    const town = townOf(hall, player.user_id);
    // Due only if all tasks were done today and the reward wasn't paid today. The stamps aren't
    // cleared; they expire with the day.
    const isRewardDue = areAllFromToday(town.tasks) && dayOf(town.tasksPaid) !== today();
    if (claimsReward && isRewardDue) {
      // Stamped before the items are given, which also makes a second claim on the same day fail
      // the check above.
      town.tasksPaid = seconds();
      addAndShowItems(hall, player, DAILY_REWARD);
    }

    // Also the answer to a claim that isn't due, which isn't refused. The payment time shows
    // whether the reward was given.
    return { task_info: town.tasks, recive_tm: town.tasksPaid };
  },
});
