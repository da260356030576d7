import { hub } from '../hub.ts';
import { askToConfirm } from './questions.ts';

/** A question about something that can end before the player answers. `close` then closes the dialog. */
export class RevocableQuestion {
  private pending: Promise<boolean> | null = null;

  /** Returns true if the player confirms. With only one button, the dialog is just a notice. */
  async ask(message: string, ok = '确定', cancel?: string): Promise<boolean> {
    const answer = askToConfirm({ message, ok, cancel });
    this.pending = answer;
    const isConfirmed = await answer;
    // Another question may have been asked in the meantime.
    if (this.pending === answer) this.pending = null;
    return isConfirmed;
  }

  /** Closes the dialog because its subject no longer exists. */
  close(): void {
    if (this.pending) hub.uiManager.HideFrm('UiHallTip');
  }
}
