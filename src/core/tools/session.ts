/**
 * What the tools need to know about the configuration and the session. Both depend on the tools, so they set these
 * functions instead of being imported.
 */
export const session = {
  /** 0 and 1 are test environments. */
  environment: () => 0,
  debug: () => true,
};
