import type { UiFrmBase } from '../ui/forms/UiFrmBase.ts';

/** The dialog that offers another room. Without it the form manager hands out nothing. */
declare module '../ui/forms/Forms.ts' {
  interface Forms {
    uihalldoubletip: UiFrmBase & {
      setTitle(text: string, style: number): void;
      setMessage(rich: string): void;
      setBtnText(ok: string, cancel: string): void;
      setCloseBtnShow(on: boolean): void;
      setOkClickListener(listener: () => void): void;
      setCancelClickListener(listener: () => void): void;
    };
  }
}
