import type { DefaultFields } from '../defaultFields.ts';
import { defineRequests, type RequestsOf } from '../fieldKinds.ts';
import type { Chest } from './makeTenPages.ts';

export const requests = defineRequests({
  /** `sub_type` selects a group of tasks, if the type has several. */
  107001: { task_type: 'int', sub_type: 'int?' },
  107003: { task_id: 'int' },
  /** Reports that the player has shared something. */
  107007: { share_type: 'int', task_type: 'int' },
});

export const leftOut = {
  107001: { task_list: [{ status: 0, progress: 0 }], active_point_list: [{ status: 0 }] },
} as const satisfies Record<number, DefaultFields>;

export interface Task {
  id: number;
  status: number;
  progress: number;
}

declare module '../hallMessages.ts' {
  interface HallRequests extends RequestsOf<typeof requests> {}
  interface HallReplies {
    /** The points and the next chest are only included if the tasks earn any. */
    107001: { task_list: Task[]; active_point?: number; active_point_list?: Chest[] };
  }
}
