declare module '../hub.ts' {
  interface Hub {
    newgiftMgr: {
      /** The new player's gift, when a step of it is due. */
      startGuideAward(isInit: number): void;
    };
  }
}

/** No gift is due. */
export const newgiftMgr = { startGuideAward: () => {} };
