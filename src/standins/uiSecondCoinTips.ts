import type { UiFrmBase } from '../ui/forms/UiFrmBase.ts';

/** The dialog that offers another rule. Without it the form manager hands out nothing. */
declare module '../ui/forms/Forms.ts' {
  interface Forms {
    uiSecondCoinTips: UiFrmBase & {
      setTitle(text: string): void;
      setMessage(rich: string): void;
      setBtnText(ok: string, cancel: string): void;
      /** Whether it shows the player's coins. */
      setCoinVisible(on: boolean): void;
      setOkClickListener(listener: () => void): void;
      setCancelClickListener(listener: () => void): void;
    };
  }
}
