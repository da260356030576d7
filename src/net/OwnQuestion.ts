import { hub } from '../hub.ts';
import { agrees } from './ask.ts';

/** A dialog about something that can end without its answer, and goes with it. */
export class OwnQuestion {
  private open: Promise<boolean> | null = null;

  /** Whether the player is sure; with one button he is only told. */
  async ask(message: string, ok = '确定', cancel?: string): Promise<boolean> {
    const answer = agrees({ message, ok, cancel });
    this.open = answer;
    const isSure = await answer;
    if (this.open === answer) this.open = null;
    return isSure;
  }

  /** What it was about is over. */
  close(): void {
    if (this.open) hub.uiManager.HideFrm('UiHallTip');
  }
}
