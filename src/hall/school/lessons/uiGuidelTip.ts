/*
 * Asks a question with up to three buttons, adding a third answer to the two that the question
 * form already handles. Callers set the message, the button texts and a listener; a tap on `btnex`
 * passes that listener to the inherited `answer` together with `Answer.EXTRA`. The overrides
 * extend the two-button behaviour and still call the base methods.
 */
import type { Node } from '../../../engine/Node.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { Answer, type AnswerListener, questionButtons, questionFormOf } from '../../../ui/common/QuestionForm.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { dim, rich, screen, text } from '../../../ui/kit/elements/basic.ts';
import { btn, closeBtn, plateTextStyle } from '../../../ui/kit/elements/buttons.ts';
import { changingTitle } from '../../../ui/kit/elements/dialog.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { panel } from '../../../ui/kit/elements/surfaces.ts';

const layout = screen({
  background: dim(),
  'root@': panel(
    { size: [740, 420], title: '' },
    {
      'title@Label': changingTitle(420),
      'lbmsg@RichText': rich('', { at: [0, 26], size: [640, 190], fit: 'wrap', fontSize: 26 }),
      buttons: autoLayout(
        { at: [0, -140], layout: { spacingX: 28 } },
        {
          'btnex@': btn(
            '',
            { color: 'paper', size: [200, 68] },
            { 'exLab@Label': text('', { ...plateTextStyle('paper', 30), at: [0, 3] }) },
          ),
          answers: questionButtons(0),
        },
      ),
      'btnClose@': closeBtn(),
    },
  ),
});

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uiGuidelTip: uiGuidelTip;
  }
}

/** A dialog with up to three answers. Not opened from anywhere yet. */
@window('hall_school://uiGuidelTip', layout)
export class uiGuidelTip extends questionFormOf(layout) {
  /**
   * Listener for the third button, or null while none is set.
   */
  private excallback: AnswerListener = null;

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    UIEventListener.withSharedCooldownOnly(this.btnex).Click(() => this.answer(this.excallback, Answer.EXTRA));
  }

  /**
   * A missing or empty text leaves the previous message in place. Otherwise the text is wrapped in
   * a colour tag for the rich text label.
   */
  setMessage(text?: string): void {
    if (text) this.lbmsg.text = `<color=#3e5692>${text}</c>`;
  }

  /**
   * The third button is visible exactly when it has a text. For instance, `setBtnText('好')` hides
   * it, and its label keeps the old text until a new one arrives.
   */
  override setBtnText(ok?: string, cancel?: string, extra?: string): void {
    super.setBtnText(ok, cancel);
    this.btnex.active = !!extra;
    if (extra) this.exLab.text = extra;
  }

  /** Unused so far; for questions with a third answer. */
  setExClickListener(listener: AnswerListener): void {
    // Holds one listener at a time; a new one replaces the last.
    this.excallback = listener;
  }

  /**
   * Clears the third listener along with those of the base class, so that an old listener can't
   * receive the answer to a later question.
   */
  protected override dropCallbacks(): void {
    this.excallback = null;
    super.dropCallbacks();
  }
}
