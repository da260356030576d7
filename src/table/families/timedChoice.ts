import { tableClient } from '../../core/state/openTable.ts';
import type { Node } from '../../engine/Node.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import type { WindowsOf } from '../../ui/forms/Forms.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import { formOf, UI_ANI_TYPE } from '../../ui/forms/UiFrmBase.ts';
import { group, screen, text } from '../../ui/kit/elements/basic.ts';
import { btn } from '../../ui/kit/elements/buttons.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';

import { INK } from '../../ui/kit/palette.ts';
import { isPlayingHere, mjClientBase } from '../client/mjClientBase.ts';
import { Countdown } from './Countdown.ts';
import { closesAfterHand } from './closesAfterHand.ts';

const BUTTON_SIZE = { width: 108, gap: 12 };
/** Width next to the buttons: for the question on the left, and for the time on the right. */
const [QUESTION_WIDTH, TIME_WIDTH] = [290, 84];
const MIN_WIDTH = 760;
/** Left edge of a wide question. Further left, the question would cover the panel with the player's own portrait. */
const MIN_LEFT = -386;
/** Space between the panel's left edge and its text. */
const TEXT_MARGIN = 40;
/** How much higher the waiting text is than the question, because the player's choice is announced there. */
const WAITING_RISE = 88;

/** A question above the player's hand, with a button for each answer. */
export function choiceLayout(answers: readonly string[]) {
  const answerButton = (words: string) => btn(words, { size: [BUTTON_SIZE.width, 60], fontSize: 24 });
  const buttons = Object.fromEntries(answers.map((words, index) => [index, answerButton(words)]));

  // The panel contains, from left to right, the question, the buttons and the time.
  const buttonsWidth = answers.length * (BUTTON_SIZE.width + BUTTON_SIZE.gap) - BUTTON_SIZE.gap;
  const width = Math.max(MIN_WIDTH, QUESTION_WIDTH + buttonsWidth + TIME_WIDTH);

  // It is in the middle of the screen, where x is 0, or further right if it would otherwise extend too far to the left.
  const leftmostCenterX = MIN_LEFT + width / 2;
  const centerX = Math.max(0, leftmostCenterX);

  // Positions in the panel are measured from its middle.
  const [leftEdge, rightEdge] = [-width / 2, width / 2];
  const buttonsX = rightEdge - TIME_WIDTH - buttonsWidth / 2;

  return screen({
    'root@': group(
      { at: [centerX, -110] },
      {
        'panel@': darkPanel(
          { size: [width, 96] },
          {
            'lbtips@Label': text('', {
              at: [leftEdge + TEXT_MARGIN, 0],
              anchor: [0, 0.5],
              fontSize: 24,
              color: INK.cream,
            }),
            'btns@': autoLayout({ at: [buttonsX, 0], layout: { spacingX: BUTTON_SIZE.gap } }, buttons),
            'lefttime@Label': text('', { at: [rightEdge - 40, 0], fontSize: 34, weight: 900, color: INK.sum }),
          },
        ),
      },
    ),
  });
}

/** Texts of a question that the player has to answer in time, for example how far to raise the stake. */
interface ChoiceText {
  question: string;
  waitingText: string;
  /** The answer that counts if the player doesn't choose in time; the first one by default. */
  defaultAnswer?: number;
}

/**
 * Window with a question and a button for each answer. It returns the player's answer, or the default one if the time
 * is up or auto-play is on.
 */
export class TimedChoice extends closesAfterHand(formOf(choiceLayout([]))) {
  protected readonly words: ChoiceText = { question: '', waitingText: '' };
  private countdown!: Countdown;
  private onAnswer: ((value: number) => void) | null = null;
  /** Width of the panel with the question and the buttons. */
  private questionWidth = 0;

  override init(node: Node): void {
    super.init(node);
    this.questionWidth = transformOf(this.panel).width;
    this.aniType = UI_ANI_TYPE.ani_from_right;
    this.countdown = new Countdown(this.lefttime);
    for (const [value, button] of this.btns.children.entries()) {
      UIEventListener.Get(button).Click(() => this.choose(value));
    }
  }

  /**
   * Asks the player, who may choose one of the first `answerCount` answers. If `onAnswer` is null, the player has
   * nothing to decide, and the window only shows its waiting text.
   */
  override reload(
    onAnswer: ((value: number) => void) | null,
    answerCount = this.btns.children.length,
    question = this.words.question,
  ): void {
    this.onAnswer = onAnswer;
    this.countdown.stop();

    if (!onAnswer) {
      this.lbtips.text = this.words.waitingText;
      for (const button of this.btns.children) button.active = false;

      // Without the buttons, the panel is only as wide as its text, and in the middle of the screen.
      this.setPanelWidth(transformOf(this.lbtips.node).width + 2 * TEXT_MARGIN);
      this.panel.setPosition(-this.root.x, WAITING_RISE);
      return;
    }

    this.setPanelWidth(this.questionWidth);
    this.panel.setPosition(0, 0);
    this.lbtips.text = question;
    for (const [value, button] of this.btns.children.entries()) button.active = value < answerCount;

    const { defaultAnswer = 0 } = this.words;
    const chooseDefault = () => this.choose(defaultAnswer);
    // Called if the player has just turned auto-play off, and therefore wants to choose.
    const askAgain = () => this.reload(onAnswer, answerCount, question);
    this.countdown.startFor(tableClient(mjClientBase), chooseDefault, askAgain);
  }

  private setPanelWidth(width: number): void {
    transformOf(this.panel).width = width;
    this.lbtips.node.x = TEXT_MARGIN - width / 2;
  }

  private choose(value: number): void {
    const { onAnswer } = this;
    // The window shows its waiting text from now on.
    this.reload(null);
    onAnswer?.(value);
  }

  override onPlayHideEnd(): void {
    this.onAnswer = null;
    this.countdown.stop();
  }
}

export const timedChoice = (words: ChoiceText): typeof TimedChoice =>
  class extends TimedChoice {
    protected override readonly words = words;
  };

/**
 * Opens a `TimedChoice` window and returns the player's answer. The window stays open with its waiting text until the
 * server continues. Onlookers only see the waiting text.
 */
export function askInWindow(
  windowName: WindowsOf<TimedChoice>,
  answerCount?: number,
  question?: string,
): Promise<number> {
  return new Promise((resolve) => {
    const onAnswer = isPlayingHere() ? resolve : null;
    showForm(windowName, onAnswer, answerCount, question);
  });
}
