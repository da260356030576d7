/**
 * What the tools have to know of the configuration and the session. Both are built on the tools, so they put their
 * answers here instead of being asked.
 */
export const session = {
  /** 0 and 1 are test environments. */
  environment: () => 0,
  debug: () => true,
  secondCurrencyItem: () => 16,
  /** Stored amounts of the second currency times this are what players see. */
  secondCurrencyRatio: () => 1,
};
