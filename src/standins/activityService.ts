export interface ActivityDetail {
  act_id: number;
  act_type: number;
  /** JSON text with the activity's own fields. */
  act_data: string;
}

declare module '../hub.ts' {
  interface Hub {
    activityService: {
      reportActionDone(activityId: number, actionType: number, more?: object): Promise<unknown>;
      /** What an activity is about; null when it has ended. */
      getActiveDetail(activityId: number): Promise<ActivityDetail | null>;
      /** Claims; the reply as it comes. */
      getActiveReward(fields: { act_id: number }): Promise<{ ret: number; err_id?: number } | null>;
    };
  }
}

/** There are no activities, and nobody counts what the player does. */
export const activityService = {
  reportActionDone: async () => null,
  getActiveDetail: async () => null,
  getActiveReward: async () => null,
};
