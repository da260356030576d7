import type { UiFrmBase } from '../ui/forms/UiFrmBase.ts';

/** The scrolling line of news. Without it the form manager hands out nothing. */
declare module '../ui/forms/Forms.ts' {
  interface Forms {
    UiMarquee: UiFrmBase & {
      stop(): void;
    };
  }
}
