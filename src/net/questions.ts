import { clock, type Stop } from '../engine/clock.ts';
import { hub } from '../hub.ts';

interface Question {
  message: string;
  title?: string;
  ok: string;
  cancel?: string;
  /** Hides everything behind the dialog. */
  covered?: boolean;
  /** Aligns the lines to the left and allows colors in them. */
  listed?: boolean;
  /** Seconds after which the dialog confirms automatically. */
  seconds?: number;
  /** Lets Esc and a phone's back button confirm. Must not be set if the player gives something up by confirming. */
  backConfirms?: boolean;
}

/**
 * Shows a question in the hall's dialog until the player answers. `onDropped` runs if something else closes the
 * question, such as a change of scene. The returned function closes it without running `onDropped`.
 */
export function showQuestion(
  { message, title, ok, cancel, covered, listed, seconds, backConfirms }: Question,
  onOk: () => void,
  onCancel?: () => void,
  onDropped?: () => void,
): Stop {
  let closeQuestion: Stop = () => {};
  let isCurrent = true;

  hub.uiManager.getUiFrm('UiHallTip', (tip) => {
    // The question may have been closed while the dialog was loading.
    if (!isCurrent) return;

    const hideDialog = () => {
      closeQuestion = () => {};
      // Without this, hiding the dialog would also run `onDropped`.
      tip.setDropListener(null);
      tip.hide();
    };

    tip.show();
    tip.setTitle(title ?? '温馨提示');
    if (listed) tip.setMessage(message, true, 'left');
    else tip.setMessage(message);

    tip.setBtnText(ok, cancel, seconds);
    tip.setCloseBtnShow(false);
    if (backConfirms) tip.confirmOnBack();

    // Hide the dialog before the callback runs, because the callback may use it for the next question.
    tip.setOkClickListener(() => {
      hideDialog();
      onOk();
    });
    tip.setCancelClickListener(() => {
      hideDialog();
      onCancel?.();
    });

    closeQuestion = hideDialog;
    tip.setDropListener(() => {
      closeQuestion = () => {};
      onDropped?.();
    });
    if (covered) tip.showbackground();
  });

  return () => {
    isCurrent = false;
    closeQuestion();
  };
}

/** Milliseconds after which a question that closed without an answer is asked again. */
const ASK_AGAIN_DELAY = 1000;

/**
 * Repeats a question until the player answers it. `ask` shows the question, and is called again if a new scene or
 * another question has replaced the dialog. The returned function closes the question.
 */
export function askUntilAnswered(ask: (onDropped: () => void) => Stop): Stop {
  // Closes the question, or stops the timer that is about to show it again.
  let stopAsking: Stop = () => {};
  const askAgainLater = () => {
    stopAsking = clock.after(ASK_AGAIN_DELAY, () => {
      const isDialogInUse = hub.uiManager.getUIVisible('UiHallTip');
      if (isDialogInUse) askAgainLater();
      else stopAsking = ask(askAgainLater);
    });
  };

  stopAsking = ask(askAgainLater);
  return () => stopAsking();
}

/**
 * Like `showQuestion`, but returns a promise: true if the player confirms, false if they decline or the question closes
 * without an answer.
 */
export function askToConfirm(question: Question): Promise<boolean> {
  return new Promise((resolve) => {
    const decline = () => resolve(false);
    showQuestion(question, () => resolve(true), decline, decline);
  });
}
