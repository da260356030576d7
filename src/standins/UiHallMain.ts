import type { UiFrmBase } from '../ui/forms/UiFrmBase.ts';

/** The hall's main window. Without it the form manager hands out nothing. */
declare module '../ui/forms/Forms.ts' {
  interface Forms {
    UiHallMain: UiFrmBase & {
      /** Lets a new player choose his first game. */
      showSelGameGuide(): void;
    };
  }
}
