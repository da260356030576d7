declare module '../hub.ts' {
  interface Hub {
    stateRoomManger: {
      /** Leads back into a friends room. */
      stateReConnected(room: { desk_id: number }): unknown;
    };
  }
}

/** The player stays where he is. */
export const stateRoomManger = { stateReConnected: () => {} };
