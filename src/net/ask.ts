import { hub } from '../hub.ts';

interface Question {
  message: string;
  title?: string;
  ok: string;
  cancel?: string;
  /** Hides all that is behind the dialog. */
  covered?: boolean;
  /** Lines with colours of their own, from the left. */
  listed?: boolean;
  /** Seconds after which it is confirmed by itself. */
  seconds?: number;
}

/** Asks in the hall's dialog, which stays until the player answers; `onDropped` hears of a question that nobody answers. */
export function ask(
  { message, title, ok, cancel, covered, listed, seconds }: Question,
  onOk: () => void,
  onCancel?: () => void,
  onDropped?: () => void,
): void {
  hub.uiManager.getUiFrm('UiHallTip', (tip) => {
    // Hidden first: the action may already ask the next question, in the same dialog.
    const answer = (act?: () => void) => () => {
      tip.setDropListener(null);
      tip.hide();
      act?.();
    };
    tip.show();
    tip.setTitle(title ?? '温馨提示');
    if (listed) tip.setMessage(message, true, 'left');
    else tip.setMessage(message);
    tip.setBtnText(ok, cancel, seconds);
    tip.setCloseBtnShow(false);
    tip.setOkClickListener(answer(onOk));
    tip.setCancelClickListener(answer(onCancel));
    if (onDropped) tip.setDropListener(onDropped);
    if (covered) tip.showbackground();
  });
}

/** As `ask`, for who waits: false also when another question takes the place of this one. */
export function agrees(question: Question): Promise<boolean> {
  return new Promise((done) => {
    const refuse = () => done(false);
    ask(question, () => done(true), refuse, refuse);
  });
}
