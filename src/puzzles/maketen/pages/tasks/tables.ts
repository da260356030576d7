declare module '../../../../core/config/D.ts' {
  interface Tables {
    activePoint: ChestRow;
  }
}
declare module '../../../../hall/activities/tasks/taskOrder.ts' {
  interface TaskRow {
    /** Points towards the chest of the day or week. */
    taskValue?: number;
    /** What an achievement is counted by. */
    requirement?: number;
  }
}

/** A chest, and the points that open it. */
export interface ChestRow {
  id: number;
  activeRank: number;
  itemId: number[];
  itemCount: number[];
}
