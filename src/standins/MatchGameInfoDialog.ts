import type { UiFrmBase } from '../ui/forms/UiFrmBase.ts';

/** The bar over a tournament's table. Without it the form manager hands out nothing. */
declare module '../ui/forms/Forms.ts' {
  interface Forms {
    MatchGameInfoDialog: UiFrmBase & {
      setThinkTime(seconds: number): void;
      /** The hand, and how many the turn has. */
      showJuShu(hand: number, hands: number): void;
    };
  }
}
