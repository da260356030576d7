declare module '../hub.ts' {
  interface Hub {
    storyGuideHelper: {
      canGuide: boolean;
      isGuideIng: boolean;
      /** Asks how far the player came; true while the guide goes on. */
      checkCurGuideState(): Promise<boolean>;
      loginCheckGuide(): void;
    };
  }
}

/** No guide runs. */
export const storyGuideHelper = {
  canGuide: false,
  isGuideIng: false,
  checkCurGuideState: async () => false,
  loginCheckGuide: () => {},
};
