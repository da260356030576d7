import { clock, type Stop } from '../engine/clock.ts';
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
  /** Esc and a phone's way back confirm: what gives something up is never answered by them. */
  backConfirms?: boolean;
}

/**
 * Asks in the hall's dialog, which stays until the player answers; `onDropped` hears of a question that nobody answers.
 * What it returns takes the question back, if it still stands there.
 */
export function ask(
  { message, title, ok, cancel, covered, listed, seconds, backConfirms }: Question,
  onOk: () => void,
  onCancel?: () => void,
  onDropped?: () => void,
): Stop {
  let takeBack: Stop = () => {};
  let isWanted = true;
  hub.uiManager.getUiFrm('UiHallTip', (tip) => {
    if (!isWanted) return;
    // Hidden first: the action may already ask the next question, in the same dialog.
    const answer = (act?: () => void) => () => {
      takeBack = () => {};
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
    if (backConfirms) tip.letBackConfirm();
    tip.setOkClickListener(answer(onOk));
    tip.setCancelClickListener(answer(onCancel));
    takeBack = answer();
    tip.setDropListener(() => {
      takeBack = () => {};
      onDropped?.();
    });
    if (covered) tip.showbackground();
  });
  return () => {
    isWanted = false;
    takeBack();
  };
}

/** Milliseconds after which a lost question is asked anew. */
const PAUSE = 1000;

/**
 * For a question without whose answer nothing goes on. A new scene takes it away, as does another question: then `put`
 * asks it anew. What it returns takes it back.
 */
export function askUntilAnswered(put: (onDropped: () => void) => Stop): Stop {
  let stop: Stop = () => {};
  const putAnew = () => {
    stop = clock.after(PAUSE, () => {
      if (hub.uiManager.getUIVisible('UiHallTip')) putAnew();
      else stop = put(putAnew);
    });
  };
  stop = put(putAnew);
  return () => stop();
}

/** As `ask`, for who waits: false also when another question takes the place of this one. */
export function agrees(question: Question): Promise<boolean> {
  return new Promise((done) => {
    const refuse = () => done(false);
    ask(question, () => done(true), refuse, refuse);
  });
}
