declare module '../hub.ts' {
  interface Hub {
    fastEnterHelper: {
      /** Whether the launch leads into a friends room, which is then entered. */
      checkEnterBfGame(): boolean;
    };
  }
}

export const fastEnterHelper = { checkEnterBfGame: () => false };
