import type { UiFrmBase } from '../ui/forms/UiFrmBase.ts';

/** The main window of a table. Without it the form manager hands out nothing. */
declare module '../ui/forms/Forms.ts' {
  interface Forms {
    UiGameMain: UiFrmBase & {
      /** Says that the table plays for the player; type 1 can't be left. */
      set_tuoguanPanel(visible: boolean, type: number): void;
    };
  }
}
