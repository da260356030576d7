import { clock } from '../engine/clock.ts';
import type { Node } from '../engine/Node.ts';
import { BlockInput } from '../engine/widgets/BlockInput.ts';
import { transformOf } from '../engine/widgets/UITransform.ts';
import { UIEventListener } from '../ui/click/UIEventListener.ts';
import { window } from '../ui/forms/UI_CONFIG.ts';
import { formOf } from '../ui/forms/UiFrmBase.ts';
import { screen, text } from '../ui/kit/elements/basic.ts';
import { btn, plateTextStyle } from '../ui/kit/elements/buttons.ts';
import { closeOnTap } from '../ui/kit/elements/closeOnTap.ts';
import { autoLayout } from '../ui/kit/elements/rows.ts';
import { darkPanel } from '../ui/kit/elements/surfaces.ts';
import { INK } from '../ui/kit/palette.ts';
import { AGREED, REFUSED } from './messages.ts';
import { BESIDE_BOARD } from './places.ts';

declare module '../ui/forms/Forms.ts' {
  interface Forms {
    chinaxqTips: chinaxqTips;
  }
}

const [DIALOG_WIDTH, DIALOG_HEIGHT] = [520, 230];
/** Height of a dialog that has no buttons. */
const LOW_DIALOG_HEIGHT = 100;
/** Height of the dialog's text above its middle, which leaves room for the buttons. */
const TEXT_Y = 34;
/** Width of the dialog next to the board, and the scale of its buttons. */
const NARROW_DIALOG = { width: 310, buttonScale: 0.8 };
const BUTTON_SIZE = [160, 62] as const;
const words = (color: 'gold' | 'paper') => text('', { ...plateTextStyle(color, 28), at: [0, 3] });

const layout = screen({
  'center@': darkPanel(
    { size: [620, 72], hidden: true },
    { 'tips@Label': text('', { size: [590, 40], fontSize: 26, weight: 700, color: INK.cream, fit: 'shrink' }) },
  ),
  'dialog@': darkPanel(
    { size: [DIALOG_WIDTH, DIALOG_HEIGHT], hidden: true },
    {
      'title@Label': text('', { at: [0, 86], fontSize: 28, weight: 700, color: INK.sum }),
      'desc@Label': text('', { at: [0, TEXT_Y], fontSize: 26, weight: 700, color: INK.cream }),
      'opt@': autoLayout(
        { at: [0, -66], layout: { spacingX: 28 } },
        {
          cancel: closeOnTap(btn('', { size: BUTTON_SIZE, color: 'paper' }, { 'cancelDesc@Label': words('paper') })),
          ok: btn('', { size: BUTTON_SIZE }, { 'okDesc@Label': words('gold') }),
        },
      ),
    },
  ),
});

type Answer = (isOk: boolean) => void;

/** Short texts over the board, and the question that is currently open. */
@window('ui_chinaxq://chinaxqTips', layout)
export class chinaxqTips extends formOf(layout) {
  private answer: Answer | null = null;

  override init(node: Node): void {
    super.init(node);
    // Keeps taps on the dialog from reaching the board behind it.
    this.dialog.addComponent(BlockInput);
    UIEventListener.withSharedCooldownOnly(this.okDesc.node.parent!).Click(() => this.choose(true));
    UIEventListener.withSharedCooldownOnly(this.cancelDesc.node.parent!).Click(() => this.choose(false));
  }

  /** Shows a short text. An open question stays. */
  showTips(words: string, seconds = 1): void {
    this.unschedule(this.endTips);
    this.tips.text = words;
    this.center.active = true;
    this.center.y = this.dialog.active ? 180 : 0;
    this.scheduleOnce(this.endTips, seconds);
  }

  private readonly endTips = () => {
    this.center.active = false;
    if (!this.dialog.active) this.hide();
  };

  /** Shows a dialog, and closes the text and the question that were open before. */
  showOptTips(words: string, title = '', hasButtons = true): void {
    this.hideDialog();
    this.center.active = false;

    this.dialog.active = true;
    this.dialog.setPosition(0, 0);
    this.title.text = title;
    this.desc.text = words;
    this.opt.active = hasButtons;
    this.opt.setScale(1);

    // Without buttons, the dialog is lower, and the text is in its middle.
    this.desc.node.y = hasButtons ? TEXT_Y : 0;
    transformOf(this.dialog).setSize(DIALOG_WIDTH, hasButtons ? DIALOG_HEIGHT : LOW_DIALOG_HEIGHT);
  }

  /** Asks a question with two buttons. `answer` is called with true for the first one. */
  showQuestion(words: string, [ok, cancel]: readonly [string, string], answer: Answer): void {
    this.showOptTips(words);
    this.okDesc.text = ok;
    this.cancelDesc.text = cancel;
    this.answer = answer;
  }

  /**
   * Asks whether to accept the opponent's request, without covering the position. If the player doesn't answer in time,
   * the request is refused. With 0 seconds there is no time limit.
   */
  ask(question: string, seconds: number, answer: (choice: number) => void): void {
    this.showQuestion('', ['同意', '拒绝'], (isOk) => answer(isOk ? AGREED : REFUSED));
    this.moveBesideBoard();
    this.opt.setScale(NARROW_DIALOG.buttonScale);

    if (seconds <= 0) {
      this.desc.text = question;
      return;
    }

    const endTime = clock.now() + 1000 * seconds;
    const updateCountdown = () => {
      const secondsLeft = Math.max(0, Math.ceil((endTime - clock.now()) / 1000));
      this.desc.text = `${question}\n剩余时间:${secondsLeft}`;
      if (!secondsLeft) this.choose(false);
    };

    updateCountdown();
    this.schedule(updateCountdown, 0.5);
  }

  /** Shows that the opponent is considering the player's request, without covering the position. */
  showWait(words: string): void {
    this.showOptTips(words, '', false);
    this.moveBesideBoard();
  }

  private moveBesideBoard(): void {
    this.dialog.setPosition(...BESIDE_BOARD);
    transformOf(this.dialog).setSize(NARROW_DIALOG.width, DIALOG_HEIGHT);
  }

  private choose(isOk: boolean): void {
    const { answer } = this;
    this.hide();
    answer?.(isOk);
  }

  /** Closes the question and stops its countdown. */
  hideDialog(): void {
    this.unscheduleAll();
    this.answer = null;
    this.dialog.active = false;
  }

  override onPlayHideEnd(): void {
    this.hideDialog();
    this.center.active = false;
  }
}
