import { notOpenYet } from './notOpenYet.ts';

declare module '../hub.ts' {
  interface Hub {
    shareHelper: {
      /** The callback gets 0 when it was shared. */
      tryShare(type: number, callback?: (result: number) => void): void;
      /** Shares on the mini-game platform. The callback runs when the player comes back from it. */
      doShare(point: number, query: object, callback?: () => void): void;
    };
  }
}

export const shareHelper = { tryShare: notOpenYet, doShare: () => {} };
