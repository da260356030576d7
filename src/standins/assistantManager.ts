declare module '../hub.ts' {
  interface Hub {
    assistantManager: {
      isOpen: boolean;
      /** Somebody who was sent out has come back. */
      canGetResult: boolean;
    };
  }
}

export const assistantManager = { isOpen: false, canGetResult: false };
