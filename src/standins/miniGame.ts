declare module '../hub.ts' {
  interface Hub {
    miniGame: {
      /** How the game was opened. */
      getLaunchOptionsSync(): { query: Record<string, string | undefined> };
      hideBanner(): void;
      /** Opens another mini program. */
      jump(appId: string, path: string, success: () => void, failure: () => void): void;
    };
  }
}

/** Outside the mini-game platform nothing happens. */
export const miniGame = { getLaunchOptionsSync: () => ({ query: {} }), hideBanner: () => {}, jump: () => {} };
