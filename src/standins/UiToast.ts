declare module '../hub.ts' {
  interface Hub {
    UiToast: {
      /** `done` runs only when the toast stayed to its end. */
      showToast(text: string, seconds?: number, done?: (() => void) | null): void;
    };
  }
}

/** There is nowhere to show a text. */
export const UiToast = { showToast: () => {} };
