declare module '../hub.ts' {
  interface Hub {
    thinkingHelper: {
      /** Binds what is reported to the player. */
      login(): void;
      /** Empty until the reporter runs. */
      getShushuDistinctId(): string;
    };
  }
}

/** Nothing is reported. */
export const thinkingHelper = { login: () => {}, getShushuDistinctId: () => '' };
