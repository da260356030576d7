declare module '../hub.ts' {
  interface Hub {
    adHelper: {
      /** Plays the advertisement of a place in the game. The result: 2 watched, 1 closed early, 0 there was none. */
      playAd(scene: number, done: (result: number) => void): void;
    };
  }
}

/** There is no advertisement. */
export const adHelper = { playAd: (_scene: number, done: (result: number) => void) => done(0) };
