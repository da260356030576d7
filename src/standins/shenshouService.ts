declare module '../hub.ts' {
  interface Hub {
    shenshouService: {
      /** Divine-beast rooms by id; `active` is 1 for an open one. */
      getShenshouRoomList(): Promise<{ ret: number; data?: Record<number, { active: number } | undefined> } | null>;
    };
  }
}

/** No room is open. */
export const shenshouService = { getShenshouRoomList: async () => null };
