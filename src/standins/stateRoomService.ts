declare module '../hub.ts' {
  interface Hub {
    stateRoomService: {
      /** The player's friends rooms; null when refused. */
      getStateRoomList(page: {
        page: number;
        page_num: number;
      }): Promise<{ room_list: { owner_id: number; bf_id: number }[] } | null>;
    };
  }
}

/** There are no rooms. */
export const stateRoomService = { getStateRoomList: async () => null };
