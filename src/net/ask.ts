import { hub } from '../hub.ts';

interface Question {
  message: string;
  title?: string;
  ok: string;
  cancel?: string;
  /** Hides all that is behind the dialog. */
  covered?: boolean;
}

/** Asks in the hall's dialog, which stays until the player answers. */
export function ask({ message, title, ok, cancel, covered }: Question, onOk: () => void, onCancel?: () => void): void {
  hub.uiManager.getUiFrm('UiHallTip', (tip) => {
    // Hidden first: the action may already ask the next question, in the same dialog.
    const answer = (act?: () => void) => () => {
      tip.hide();
      act?.();
    };
    tip.show();
    tip.setTitle(title ?? '温馨提示');
    tip.setMessage(message);
    tip.setBtnText(ok, cancel);
    tip.setCloseBtnShow(false);
    tip.setOkClickListener(answer(onOk));
    tip.setCancelClickListener(answer(onCancel));
    if (covered) tip.showbackground();
  });
}
