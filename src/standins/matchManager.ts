declare module '../hub.ts' {
  interface Hub {
    matchManager: {
      /** Leads back into the tournament that the login's reply names. */
      matchReConnected(login: { match_entry_id: number }): unknown;
    };
  }
}

/** The player stays where he is. */
export const matchManager = { matchReConnected: () => {} };
