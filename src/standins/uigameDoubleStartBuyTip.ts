import type { UiFrmBase } from '../ui/forms/UiFrmBase.ts';

/** Asks before cards are bought for the next hand. Without it the form manager hands out nothing. */
declare module '../ui/forms/Forms.ts' {
  interface Forms {
    uigameDoubleStartBuyTip: UiFrmBase & {
      setMessage(text: string): void;
      /** The price in diamonds. */
      setBuyNum(price: number): void;
      setOkClickListener(listener: () => void): void;
      setCancelClickListener(listener: () => void): void;
    };
  }
}
