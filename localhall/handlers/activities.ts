import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { ActMainTagType } from '../../src/core/constants/activityKinds.ts';
import { DAY, today } from '../days.ts';
import type { HallServer } from '../HallServer.ts';
import { type Answer, type Handlers, refuse } from '../handler.ts';
import { own, type Player, seconds } from '../Players.ts';
import { rewardOf } from '../rewards.ts';
import { activities, firstTopUps, type LocalActivity, platformTasks, signRewards } from '../tables/activities.ts';
import { ActivityError } from '../tables/activityErrors.ts';
import { give, type Prop } from './bagItems.ts';
import { isFirstTopUp } from './orders.ts';

const OFFER = 2 * 3600;
const BY_ADVERT = 2;

interface State {
  signedDays: number;
  /** The last one. */
  signedOn: number;
  /** Of each platform task: 0 begun, 1 done, 2 claimed. */
  tasks: Record<number, number>;
  /** May still be doubled. */
  last?: { reward_time: number; props: Prop[] };
}

const stateOf = (player: Player) => own<State>(player, 'activities', () => ({ signedDays: 0, signedOn: 0, tasks: {} }));

/** What a type has of its own: its data, how much of it can be claimed, and what claiming does. */
interface Kind {
  data(player: Player): object;
  claimable?(player: Player): number;
  isOver?(player: Player): boolean;
  claim?(hall: HallServer, player: Player, fields: any): Answer;
}

const kinds: Record<number, Kind | undefined> = {
  [ActiveType.ActTypeSign]: {
    data: (player) => {
      const { signedDays: sign_days, signedOn } = stateOf(player);
      return { sign_days, sign_today: Number(signedOn < today()), sign_reward: signRewards };
    },
    claimable: (player) => Number(stateOf(player).signedOn < today()),
    isOver: (player) => stateOf(player).signedOn >= today(),
    claim: (hall, player) => {
      const state = stateOf(player);
      if (state.signedOn >= today()) return refuse(ActivityError.NOTHING_TO_CLAIM);
      const props = rewardOf(signRewards[state.signedDays]);
      state.signedDays = (state.signedDays + 1) % signRewards.length;
      state.signedOn = today();
      state.last = { reward_time: seconds(), props };
      give(hall, player, props);
      // The popup offers it twice for an advertisement.
      const offers = { reward_type: [1, BY_ADVERT], reward_multiple: [0, 2], reward_time: state.last.reward_time };
      hall.push(player.user_id, 5700, { window_type: 0, data: props, extra_compensate: [], ...offers });
      return { reward: [] };
    },
  },

  [ActiveType.ActTypeTask]: {
    data: (player) => {
      const { tasks } = stateOf(player);
      const task_list = platformTasks.map((task) => {
        const status = tasks[task.task_id] ?? 0;
        return { ...task, status: [status], progress: Number(status > 0), param_a: [1], jump: 0 };
      });
      return { page_type: 3, task_list };
    },
    claimable: (player) => Object.values(stateOf(player).tasks).filter((status) => status === 1).length,
    isOver: (player) => platformTasks.every(({ task_id }) => stateOf(player).tasks[task_id] === 2),
    claim: (hall, player, { task_id }) => {
      const { tasks } = stateOf(player);
      const task = platformTasks.find((row) => row.task_id === task_id);
      if (!task || tasks[task_id] !== 1) return refuse(ActivityError.NOTHING_TO_CLAIM);
      tasks[task_id] = 2;
      const reward = task.pool_id.flatMap(rewardOf);
      give(hall, player, reward);
      return { reward, act_data: JSON.stringify({ task_type: task.task_type }) };
    },
  },

  [ActiveType.ActTypeFirstPayGift]: { data: () => ({ goods_id: 603 }) },

  // A new offer every two hours.
  [ActiveType.ActTypeCheapbean]: {
    data: () => ({ goods_id: 201, expire_at: (Math.floor(seconds() / OFFER) + 1) * OFFER }),
  },

  [ActiveType.ActTypeShopGift]: {
    data: (player) => ({
      first_diamonds: Object.entries(firstTopUps).map(([id, props]) => {
        const [{ prop_id: give_id, prop_num: give_num }] = props!;
        return { shopid: Number(id), state: Number(isFirstTopUp(player, Number(id))), give_id, give_num };
      }),
    }),
  },
};

const activityOf = (id: unknown) => activities.find(({ act_id }) => act_id === id);
const claimable = (player: Player, { act_type }: LocalActivity) => kinds[act_type]?.claimable?.(player) ?? 0;

function entryOf(player: Player, activity: LocalActivity) {
  const { act_id, act_type, act_name } = activity;
  const canGet = Number(!kinds[act_type]?.claimable || claimable(player, activity) > 0);
  const state = claimable(player, activity) > 0 ? 1 : Number(kinds[act_type]?.isOver?.(player) ?? 0) * 2;
  return { act_id, act_type, act_name, act_corner: 0, canGet, state };
}

/** Where a red dot belongs, as push 11 has it. */
export function activityDots(player: Player): { act_list: number[]; red_num: number[] } {
  const dotted = activities.filter((activity) => claimable(player, activity) > 0);
  return {
    act_list: dotted.map(({ act_id }) => act_id),
    red_num: dotted.map((activity) => claimable(player, activity)),
  };
}

export const handlers: Handlers = {
  108002: ({ player, fields }) => {
    const activity = activityOf(fields.act_id);
    if (!activity) return refuse(ActivityError.OVER);
    const { act_id, act_type } = activity;
    const act_data = JSON.stringify(kinds[act_type]?.data(player) ?? {});
    return { act_id, act_type, act_rule: '', act_time1: 0, act_time2: seconds() + 30 * DAY, act_data };
  },

  108003: ({ hall, player, fields }) => {
    const claim = kinds[activityOf(fields.act_id)?.act_type ?? 0]?.claim;
    return claim?.(hall, player, fields) ?? refuse(ActivityError.NOTHING_TO_CLAIM);
  },

  // Who invited whom.
  108009: () => ({}),

  108021: ({ player, fields: { scene_id } }) => ({
    act_list: activities.filter(({ scenes }) => scenes.includes(scene_id)).map((activity) => entryOf(player, activity)),
    pop_after_join: 0,
  }),

  // Actions 1 to 4 are the platform's tasks.
  108023: ({ player, fields: { action_type } }) => {
    const { tasks } = stateOf(player);
    if (platformTasks.some(({ task_id }) => task_id === action_type)) tasks[action_type] ||= 1;
    return {};
  },

  108024: ({ player }) => ({
    lists: Object.values(ActMainTagType).map((page) => ({
      page,
      act_list: activities.filter((activity) => activity.page === page).map((activity) => entryOf(player, activity)),
    })),
  }),

  // The last reward once more.
  108025: ({ hall, player, fields: { reward_time, reward_type } }) => {
    const state = stateOf(player);
    const { last } = state;
    if (last?.reward_time !== reward_time || reward_type !== BY_ADVERT) return refuse(ActivityError.NOTHING_TO_CLAIM);
    delete state.last;
    give(hall, player, last!.props);
    hall.push(player.user_id, 5700, { window_type: 0, data: last!.props, extra_compensate: [] });
    return {};
  },
};
