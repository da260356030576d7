/**
 * The one table through which single instances reach each other when an import would go up or sideways.
 * Each module adds its line with `declare module`, `boot.ts` fills them in, a test fills only what it needs.
 */
export interface Hub {
  /** Brings what the hall stands on. It comes while the login screen shows, and is needed for every login. */
  addFeatures(): Promise<void>;
}

export const hub = {} as Hub;
