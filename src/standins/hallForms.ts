import type { UiFrmBase } from '../ui/forms/UiFrmBase.ts';

/** Forms that scenes and login use. Without them the form manager hands out nothing. */
declare module '../ui/forms/Forms.ts' {
  interface Forms {
    UiHallLoading: UiFrmBase & {
      /** How much is loaded, from 0 to 1. */
      update_progress(part: number): void;
    };
    UiHallMain: UiFrmBase & {
      showSelGameGuide(): void;
    };
    UiMarquee: UiFrmBase & {
      stop(): void;
    };
  }
}
