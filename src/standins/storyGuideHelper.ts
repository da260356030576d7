declare module '../hub.ts' {
  interface Hub {
    storyGuideHelper: {
      canGuide: boolean;
      /** Goes on with the story guide where the player left it. */
      loginCheckGuide(): void;
    };
  }
}

/** Every player has seen the story. */
export const storyGuideHelper = { canGuide: false, loginCheckGuide: () => {} };
