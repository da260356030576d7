import type { Node } from '../../engine/Node.ts';
import type { Label } from '../../engine/widgets/Label.ts';
import { AudioName } from '../audio/AudioName.ts';
import { UIEventListener } from '../click/UIEventListener.ts';
import { UI_ANI_TYPE, UiFrmBase } from '../forms/UiFrmBase.ts';
import { rich, text } from '../kit/elements/basic.ts';
import { btn, closeBtn, plateTextStyle } from '../kit/elements/buttons.ts';
import { closeOnTap, setClosesForm } from '../kit/elements/closeOnTap.ts';
import { changingTitle } from '../kit/elements/dialog.ts';
import { autoLayout } from '../kit/elements/rows.ts';
import { panel } from '../kit/elements/surfaces.ts';
import { baseWithFields } from '../kit/layout.ts';

/** The buttons of a question, as their listeners receive them. `CLOSE` is the one in the corner. */
export const Answer = { OK: 0, CANCEL: 1, CLOSE: 2, EXTRA: 3 } as const;

/** Called with a value of `Answer`. The listener also has to hide the dialog. */
export type AnswerListener = ((button: number) => void) | null;

/** Place of an answer's text on its button. Long texts, such as those with a price, are scaled down to fit. */
const answerPlace = { at: [0, 3], size: [172, 50], fit: 'shrink' } as const;

/** The two buttons that answer a question; `y` is their vertical position. */
export const questionButtons = (y: number) =>
  autoLayout(
    { at: [0, y], layout: { spacingX: 28 } },
    {
      'btnno@': closeOnTap(
        btn(
          '',
          { color: 'jade', size: [200, 68] },
          { 'noLab@Label': text('取消', { ...plateTextStyle('jade', 30), ...answerPlace }) },
        ),
      ),
      'btnok@': btn(
        '',
        { size: [200, 68] },
        { 'okLab@Label': text('确定', { ...plateTextStyle('gold', 30), ...answerPlace }) },
      ),
    },
  );

const PANEL_HEIGHT = 420;

/** Panel of a question that consists of a single text. */
export const questionPanel = () =>
  panel(
    { size: [640, PANEL_HEIGHT], title: '' },
    {
      'title@Label': changingTitle(PANEL_HEIGHT),
      'lbmsg@RichText': rich('', { at: [0, 26], size: [540, 190], fit: 'wrap', fontSize: 26 }),
      buttons: questionButtons(-140),
      'btnClose@': closeBtn(),
    },
  );

/** A question to the player. Its layout has a title, `questionButtons`, and a close button in the corner. */
class QuestionForm extends UiFrmBase {
  declare title: Label;
  declare btnok: Node;
  declare okLab: Label;
  declare btnno: Node;
  declare noLab: Label;
  declare btnClose: Node;
  protected okcallback: AnswerListener = null;
  private nocallback: AnswerListener = null;
  private closecallback: AnswerListener = null;
  private onClosed: (() => void) | null = null;

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_max;

    const answerOk = () => this.answer(this.okcallback, Answer.OK);
    const answerCancel = () => this.answer(this.nocallback, Answer.CANCEL);
    const answerClose = () => this.answer(this.closecallback, Answer.CLOSE);
    UIEventListener.withSharedCooldownOnly(this.btnok).Click(answerOk);
    UIEventListener.withSharedCooldownOnly(this.btnno).Click(answerCancel);
    UIEventListener.withSharedCooldownOnly(this.btnClose).Click(answerClose, AudioName.btnclose);
  }

  override reload(): void {
    this.dropCallbacks();
    this.initUi();
  }

  /** Shows the usual title and buttons, which the code that asks the question can then change. */
  initUi(): void {
    this.setCloseBtnShow(true);
    this.setTitle('温馨提示');
    this.setBtnText('确定', '取消');
  }

  setTitle(text?: string): void {
    if (text) this.title.text = text;
  }

  /** A button without text is hidden. */
  setBtnText(ok?: string, cancel?: string): void {
    this.btnok.active = !!ok;
    if (ok) this.okLab.text = ok;

    this.btnno.active = !!cancel;
    if (cancel) this.noLab.text = cancel;

    this.updateBackAction();
  }

  /** A question that can only be confirmed is also confirmed with Esc and by a tap outside it. */
  private updateBackAction(): void {
    const canOnlyConfirm = !this.btnno.active && !this.btnClose.active;
    setClosesForm(this.btnok, canOnlyConfirm);
  }

  /**
   * Makes Esc and a tap outside confirm the question. Used if the player would lose something with the other answer.
   */
  confirmOnBack(): void {
    setClosesForm(this.btnok, true);
  }

  setOkClickListener(listener: AnswerListener): void {
    this.okcallback = listener;
  }

  setCancelClickListener(listener: AnswerListener): void {
    this.nocallback = listener;
  }

  setCloseBtnFunc(listener: AnswerListener): void {
    this.closecallback = listener;
  }

  /**
   * Sets a listener that is called when the question closes. To be notified only if the player hasn't answered, remove
   * the listener when an answer arrives.
   */
  setDropListener(listener: (() => void) | null): void {
    this.onClosed = listener;
  }

  setCloseBtnShow(isVisible: boolean): void {
    this.btnClose.active = isVisible;
    this.updateBackAction();
  }

  getOkbtn(): Node {
    return this.btnok;
  }

  override get mainButton(): Node | null {
    return this.btnok.active ? this.btnok : null;
  }

  /** Unused so far; for callers that place a button of the platform over this one. */
  getcanclebtn(): Node {
    return this.btnno;
  }

  override hide(): void {
    // Do this first, because a listener of `on_ui_close` may ask the next question at once.
    this.dropCallbacks();
    super.hide(false);
  }

  /** If the scene is removed, code that waits for an answer must still be notified. */
  override onDestroy(): void {
    this.dropCallbacks();
    super.onDestroy();
  }

  /** Removes all listeners, so that they don't get the answer to a later question, and reports the closing. */
  protected dropCallbacks(): void {
    this.okcallback = null;
    this.nocallback = null;
    this.closecallback = null;

    // Removed before the call, so that it is only called once.
    const { onClosed } = this;
    this.onClosed = null;
    onClosed?.();
  }

  /** Passes the player's answer to its listener. Without a listener, the button only hides the dialog. */
  protected answer(listener: AnswerListener, button: number): void {
    if (listener) listener(button);
    else this.hide();
  }
}

/** Like `formOf`, but for dialogs that ask the player a question. */
export const questionFormOf = baseWithFields(QuestionForm);
