/**
 * The only table through which modules reach each other's instances when an import would break the order of the layers.
 * Each module adds its line with `declare module`. `boot.ts` fills in most instances, and a test only those that it
 * needs.
 */
export interface Hub {
  /** Loads the features that the hall needs. They load while the login screen is shown, and every login needs them. */
  addFeatures(): Promise<void>;
}

export const hub = {} as Hub;
