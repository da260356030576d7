declare module '../hub.ts' {
  interface Hub {
    storyGuideHelper: {
      canGuide: boolean;
      isGuideIng: boolean;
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
  checkCurGuideState: async () => false,
  loginCheckGuide: () => {},
  setGuide: () => {},
  checkStoryGuide: () => {},
};
