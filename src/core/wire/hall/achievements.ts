import type { DefaultFields } from '../defaultFields.ts';
import { defineRequests, type RequestsOf } from '../fieldKinds.ts';

export const requests = defineRequests({
  107002: { target_user_id: 'int', achieve_ver: 'int' },
  /** Claims the reward of an achievement, or of an achievement level. */
  107005: { task_id: 'int', achieve_ver: 'int' },
  107023: { id: 'int' },
});

const ACHIEVEMENT = { status: 0, progress: 0 } as const;

export const leftOut = {
  107002: { achieve_list: [ACHIEVEMENT], achieve_lv: [{ status: 0 }], achieve_point: 0 },
  107005: { task_info: ACHIEVEMENT, achieve_point: 0 },
  7700: { task_list: [] },
} as const satisfies Record<number, DefaultFields>;

export interface Claimable {
  id: number;
  status: number;
}

export interface Achievement extends Claimable {
  progress: number;
}

declare module '../hallMessages.ts' {
  interface HallRequests extends RequestsOf<typeof requests> {}
  interface HallReplies {
    /** `achieve_list` contains the current stage of each series of achievements. */
    107002: { achieve_list: Achievement[]; achieve_lv: Claimable[]; achieve_point: number };
    /** `task_info` is the next stage in the series. */
    107005: { task_info: Achievement; achieve_point: number };
    107023: { id: number; status: number };
  }
}
