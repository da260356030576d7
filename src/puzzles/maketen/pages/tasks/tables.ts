declare module '../../../../core/config/D.ts' {
  interface Tables {
    activePoint: ChestRow;
  }
}
declare module '../../../../hall/activities/tasks/taskOrder.ts' {
  interface TaskRow {
    /** Points that count towards the daily or weekly chest. */
    taskValue?: number;
    /** Identifies what the achievement counts. */
    requirement?: number;
  }
}

/** A chest, and the points needed to open it. */
export interface ChestRow {
  id: number;
  activeRank: number;
  itemId: number[];
  itemCount: number[];
}
