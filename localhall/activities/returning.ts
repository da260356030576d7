import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';

const { ActTypeHolidayCollection: act_type } = ActiveType;

/** What waits for players who were long away stands in a scene of its own, and so does a holiday's. */
export const activities: LocalActivity[] = [
  { act_id: 919, act_type, act_name: '花灯节', scenes: [5] },
  { act_id: 1119, act_type, act_name: '欢迎回来', scenes: [5] },
];

const HUBS: Record<number, object> = { 919: { uistyle: 1, scene_id: 202 }, 1119: { uistyle: 2, scene_id: 201 } };

export const kinds: ActivityKinds = { [act_type]: { data: (_, { act_id }) => HUBS[act_id]! } };
