declare module '../hub.ts' {
  interface Hub {
    userManager: {
      getLocalUserData(uid: number): { account_level: number };
    };
  }
}

/** Every player is a new one. */
export const userManager = { getLocalUserData: () => ({ account_level: 1 }) };
