declare module '../hub.ts' {
  interface Hub {
    BattleUtils: {
      /** A balance of the battle rooms as players read it. */
      numToTxtForM(amount: number): string;
    };
  }
}

/** The bare number. */
export const BattleUtils = { numToTxtForM: String };
