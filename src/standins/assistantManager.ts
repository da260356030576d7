declare module '../hub.ts' {
  interface Hub {
    assistantManager: { isOpen: boolean };
  }
}

export const assistantManager = { isOpen: false };
