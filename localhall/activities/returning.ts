import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';

const { ActTypeHolidayCollection: act_type } = ActiveType;

/** What waits for players who were long away stands in a scene of its own. */
export const activities: LocalActivity[] = [{ act_id: 1119, act_type, act_name: '欢迎回来', scenes: [5] }];

export const kinds: ActivityKinds = { [act_type]: { data: () => ({ uistyle: 2, scene_id: 201 }) } };
