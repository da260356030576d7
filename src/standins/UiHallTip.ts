import type { UiFrmBase } from '../ui/forms/UiFrmBase.ts';

/** The question dialog. Without it the form manager hands out nothing. */
declare module '../ui/forms/Forms.ts' {
  interface Forms {
    UiHallTip: UiFrmBase & {
      setTitle(text: string): void;
      setMessage(text: string): void;
      setBtnText(ok: string, cancel?: string): void;
      setCloseBtnShow(on: boolean): void;
      setOkClickListener(listener: () => void): void;
      setCancelClickListener(listener: () => void): void;
      /** Hides all that is behind the dialog. */
      showbackground(): void;
    };
  }
}
