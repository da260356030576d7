import type { UiFrmBase } from '../ui/forms/UiFrmBase.ts';

/** The form behind which scenes load. Without it the form manager hands out nothing. */
declare module '../ui/forms/Forms.ts' {
  interface Forms {
    UiHallLoading: UiFrmBase & {
      /** How much is loaded, from 0 to 1. */
      update_progress(part: number): void;
    };
  }
}
