import { notOpenYet } from '../core/tools/notOpenYet.ts';

declare module '../hub.ts' {
  interface Hub {
    townBaseManager: {
      enterSelfTown(): void;
      /** Null while the town is locked. */
      getMyTownBaseInfo(maxAge?: number): Promise<object | null>;
      checkGoldBox(): void;
    };
  }
}

/** Nobody has a town yet. */
export const townBaseManager = {
  enterSelfTown: notOpenYet,
  getMyTownBaseInfo: async () => null,
  checkGoldBox: () => {},
};
