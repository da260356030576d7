declare module '../hub.ts' {
  interface Hub {
    userManager: {
      getLocalUserData(uid: number): { account_level: number; eff_paizhuo?: number };
      /** Reward popups that wait for their turn. */
      funcList?: unknown[];
      /** `opt` tells which field changes. */
      setUserBaseInfo?(change: { opt: number; ip_address?: string }): Promise<unknown>;
      /** The name under which a computer player appears; a kept one up to `maxAge` seconds old will do. */
      getAiRandomInfo?(uid: number, maxAge?: number): Promise<{ ret: number; name: string } | null>;
    };
  }
}

/** Every player is a new one. */
export const userManager = { getLocalUserData: () => ({ account_level: 1 }) };
