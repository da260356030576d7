declare module '../hub.ts' {
  interface Hub {
    UiWaiting: {
      /** Covers the screen until it is hidden, or `seconds` have passed. */
      showWaiting(text: string, seconds?: number): void;
      hideWaiting(): void;
    };
  }
}

/** Nothing covers the screen. */
export const UiWaiting = { showWaiting: () => {}, hideWaiting: () => {} };
