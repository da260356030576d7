declare module '../hub.ts' {
  interface Hub {
    activityService: {
      reportActionDone(activityId: number, actionType: number, more?: object): Promise<unknown>;
    };
  }
}

/** Nobody counts what the player does. */
export const activityService = { reportActionDone: async () => null };
