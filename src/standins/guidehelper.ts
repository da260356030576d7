declare module '../hub.ts' {
  interface Hub {
    guidehelper: {
      /** The player's exchange record was asked for and is known. */
      initExchange: boolean;
      requestExchangeData(): void;
    };
  }
}

/** The player is tied to nobody. */
export const guidehelper = { initExchange: true, requestExchangeData: () => {} };
