import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { ActMainTagType } from '../../src/core/constants/activityKinds.ts';
import type { Prop } from '../handlers/bagItems.ts';

export interface LocalActivity {
  act_id: number;
  /** Of `ActiveType`. */
  act_type: number;
  act_name: string;
  /** Where it has a button, comes up by itself, or is looked up (`SCENE_TYPE`). */
  scenes: number[];
  /** Its tab in the activity centre. */
  page?: ActMainTagType;
}

const { ActTypeSign, ActTypeTask, ActTypeFirstPayGift, ActTypeCheapbean, ActTypeShopGift } = ActiveType;
const { Act, Welfare } = ActMainTagType;

/** In the order in which players see them. */
// biome-ignore format: a table
export const activities: LocalActivity[] = [
  { act_id: 1001, act_type: ActTypeSign, act_name: '每日签到', scenes: [5, 8, 9, 30], page: Welfare },
  { act_id: 1002, act_type: ActTypeTask, act_name: '平台任务', scenes: [5, 30], page: Welfare },
  { act_id: 1003, act_type: ActTypeFirstPayGift, act_name: '首充礼包', scenes: [5, 9, 92], page: Act },
  { act_id: 1004, act_type: ActTypeCheapbean, act_name: '特惠金币', scenes: [5, 1, 2, 91], page: Act },
  { act_id: 1005, act_type: ActTypeShopGift, act_name: '首次充值赠礼', scenes: [28] },
];

/** Rows of `rewardConfig`, day by day. */
export const signRewards = [201, 202, 201, 202, 201, 202, 101];

/** What the mini-game platform is asked to do; kinds as in `TaskType`. */
export const platformTasks = [
  { task_id: 1, task_type: 88, task_des: '收藏游戏', pool_id: [202] },
  { task_id: 2, task_type: 89, task_des: '订阅消息', pool_id: [201] },
  { task_id: 3, task_type: 90, task_des: '添加到桌面', pool_id: [202] },
  { task_id: 4, task_type: 91, task_des: '联系客服领取', pool_id: [201] },
];

/** What the first purchase of a top-up adds to it. */
export const firstTopUps: Record<number, Prop[] | undefined> = {
  101: [{ prop_id: 901, prop_num: 2 }],
  102: [{ prop_id: 901, prop_num: 12 }],
  103: [{ prop_id: 2, prop_num: 100000 }],
};
