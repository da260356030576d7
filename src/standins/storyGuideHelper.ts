declare module '../hub.ts' {
  interface Hub {
    storyGuideHelper: {
      canGuide: boolean;
      isGuideIng: boolean;
      /** The step the player is at. */
      curGuide: number;
      /** Asks how far the player came; true while the guide goes on. */
      checkCurGuideState(): Promise<boolean>;
      loginCheckGuide(): void;
      /** Goes on to the next step, and shows the current one. */
      setGuide(): void;
      checkStoryGuide(): void;
    };
  }
}

/** No guide runs. */
export const storyGuideHelper = {
  canGuide: false,
  isGuideIng: false,
  curGuide: 0,
  checkCurGuideState: async () => false,
  loginCheckGuide: () => {},
  setGuide: () => {},
  checkStoryGuide: () => {},
};
