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

/** Where the dialog appears, and its size there. */
interface DialogPlace {
  at: readonly [x: number, y: number];
  size: readonly [width: number, height: number];
  buttonScale: number;
}
const IN_MIDDLE: DialogPlace = { at: [0, 0], size: [520, 230], buttonScale: 1 };
/** For dialogs during which the player needs to see the position. */
const NEXT_TO_BOARD: DialogPlace = { at: BESIDE_BOARD, size: [310, 230], buttonScale: 0.8 };
/** How far the text is above the middle of the dialog if there are buttons below it. */
const TEXT_ABOVE_BUTTONS = 34;
/** Position of a short text: in the middle of the board, or above an open dialog. */
const [TIP_Y, TIP_ABOVE_DIALOG] = [0, 180];
const BUTTON_SIZE = [160, 62] as const;
const buttonText = (color: 'gold' | 'paper') => text('', { ...plateTextStyle(color, 28), at: [0, 3] });

const layout = screen({
  'center@': darkPanel(
    { size: [620, 72], hidden: true },
    { 'tips@Label': text('', { size: [590, 40], fontSize: 26, weight: 700, color: INK.cream, fit: 'shrink' }) },
  ),
  'dialog@': darkPanel(
    { size: IN_MIDDLE.size, hidden: true },
    {
      'desc@Label': text('', { fontSize: 26, weight: 700, color: INK.cream }),
      'opt@': autoLayout(
        { at: [0, -66], layout: { spacingX: 28 } },
        {
          cancel: closeOnTap(
            btn('', { size: BUTTON_SIZE, color: 'paper' }, { 'cancelDesc@Label': buttonText('paper') }),
          ),
          ok: btn('', { size: BUTTON_SIZE }, { 'okDesc@Label': buttonText('gold') }),
        },
      ),
    },
  ),
});

interface Question {
  ok: string;
  cancel: string;
  /** Called with true if the player has chosen the button `ok`. */
  answer: (isOk: boolean) => void;
}

/** Short texts over the board, and the dialog that is currently open. */
@window('ui_chinaxq://chinaxqTips', layout)
export class chinaxqTips extends formOf(layout) {
  private question: Question | null = null;

  override init(node: Node): void {
    super.init(node);
    // Keeps taps on the dialog from reaching the board behind it.
    this.dialog.addComponent(BlockInput);
    UIEventListener.withSharedCooldownOnly(this.okDesc.node.parent!).Click(() => this.choose(true));
    UIEventListener.withSharedCooldownOnly(this.cancelDesc.node.parent!).Click(() => this.choose(false));
  }

  /** Shows a short text. An open dialog stays. */
  showTips(words: string, seconds = 1): void {
    this.unschedule(this.endTips);
    this.tips.text = words;
    this.center.active = true;
    this.center.y = this.dialog.active ? TIP_ABOVE_DIALOG : TIP_Y;
    this.scheduleOnce(this.endTips, seconds);
  }

  private readonly endTips = () => {
    this.center.active = false;
    if (!this.dialog.active) this.hide();
  };

  /** Asks a question in the middle of the board. */
  showQuestion(words: string, question: Question): void {
    this.showOptTips(words, IN_MIDDLE, question);
  }

  /**
   * Asks whether to accept the opponent's request. If the player doesn't answer in time, the request is refused. With 0
   * seconds there is no time limit.
   */
  ask(words: string, seconds: number, answer: (choice: number) => void): void {
    this.showOptTips(words, NEXT_TO_BOARD, {
      ok: '同意',
      cancel: '拒绝',
      answer: (isOk) => answer(isOk ? AGREED : REFUSED),
    });
    if (seconds > 0) this.countDown(words, seconds);
  }

  /** Adds the time that is left to the question. When it is up, the button `cancel` is chosen. */
  private countDown(words: string, seconds: number): void {
    const endTime = clock.now() + 1000 * seconds;
    const updateCountdown = () => {
      const secondsLeft = Math.max(0, Math.ceil((endTime - clock.now()) / 1000));
      this.desc.text = `${words}\n剩余时间:${secondsLeft}`;
      if (!secondsLeft) this.choose(false);
    };

    updateCountdown();
    this.schedule(updateCountdown, 0.5);
  }

  /** Shows that the opponent is considering the player's request. */
  showWait(words: string): void {
    this.showOptTips(words, NEXT_TO_BOARD);
  }

  /** Opens the dialog in place of everything that was shown before. Without a question, it has no buttons. */
  private showOptTips(words: string, place: DialogPlace, question: Question | null = null): void {
    this.clear();
    this.question = question;

    this.dialog.active = true;
    this.dialog.setPosition(...place.at);
    transformOf(this.dialog).setSize(...place.size);

    this.desc.text = words;
    this.desc.node.y = question ? TEXT_ABOVE_BUTTONS : 0;

    this.opt.active = !!question;
    this.opt.setScale(place.buttonScale);
    this.okDesc.text = question?.ok ?? '';
    this.cancelDesc.text = question?.cancel ?? '';
  }

  private choose(isOk: boolean): void {
    const { question } = this;
    this.hide();
    question?.answer(isOk);
  }

  /** Removes the short text and the dialog, and stops the countdown. */
  private clear(): void {
    this.unscheduleAll();
    this.question = null;
    this.center.active = false;
    this.dialog.active = false;
  }

  override onPlayHideEnd(): void {
    this.clear();
  }
}
