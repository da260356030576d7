/**
 * Types the hub's error reporter and implements it by discarding both arguments.
 */
declare module '../hub.ts' {
  interface Hub {
    GExceptionReport: {
      TRACKBACK(module: 'ERROR_HTTP' | 'ERROR_LOGIN', record: object): void;
    };
  }
}

/** Nothing is reported. */
export const GExceptionReport = { TRACKBACK: () => {} };
