declare module '../hub.ts' {
  interface Hub {
    GC10ttlService: {
      /** Reports a finished share. */
      req_share_result(shareType: number): void;
      strength: number;
      refreshStrength(): void;
      /** How a way to play works, and its cost; null when there is none. */
      getLevelConfig(gameId: number, mode: number): { netMode: number; costNum: number } | null;
      /** Takes the cost and starts. */
      checkEnter(mode: number, start: () => void): void;
    };
  }
}

/** The game has no levels. */
export const GC10ttlService = {
  req_share_result: () => {},
  strength: 0,
  refreshStrength: () => {},
  getLevelConfig: () => null,
  checkEnter: () => {},
};
