import type { UiFrmBase } from '../ui/forms/UiFrmBase.ts';

/** Tells how long the player has waited for a desk. Without it the form manager hands out nothing. */
declare module '../ui/forms/Forms.ts' {
  interface Forms {
    UiGameMatching: UiFrmBase & {
      /** What its cancel button does. */
      setBackFun(action: () => void): void;
      on_match_suss(): void;
    };
  }
}
