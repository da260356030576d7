import { hub } from '../hub.ts';
import { askToConfirm } from './questions.ts';

/** A question about something that can end before the player answers. `close` then closes the dialog. */
export class RevocableQuestion {
  private open: Promise<boolean> | null = null;

  /** Returns true if the player confirms. With only one button, the dialog is just a notice. */
  async ask(message: string, ok = '确定', cancel?: string): Promise<boolean> {
    const answer = askToConfirm({ message, ok, cancel });
    this.open = answer;
    const isSure = await answer;
    if (this.open === answer) this.open = null;
    return isSure;
  }

  /** Closes the dialog because its subject no longer exists. */
  close(): void {
    if (this.open) hub.uiManager.HideFrm('UiHallTip');
  }
}
