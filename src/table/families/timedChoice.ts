import { globalData } from '../../core/state/GlobalData.ts';
import type { Node } from '../../engine/Node.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { formOf, UI_ANI_TYPE } from '../../ui/forms/UiFrmBase.ts';
import { screen, text } from '../../ui/kit/elements/basic.ts';
import { btn } from '../../ui/kit/elements/buttons.ts';
import { live } from '../../ui/kit/elements/rows.ts';
import { night } from '../../ui/kit/elements/surfaces.ts';
import { INK } from '../../ui/kit/palette.ts';
import type { mjClientBase } from '../client/mjClientBase.ts';
import { Countdown } from './Countdown.ts';

/** A question above the own hand, with a button for each answer. */
export const choiceLayout = (answers: readonly string[]) =>
  screen({
    'root@': night(
      { at: [0, -110], size: [760, 96] },
      {
        'lbtips@Label': text('', { at: [-340, 0], anchor: [0, 0.5], fontSize: 24, color: INK.cream }),
        'btns@': live(
          { at: [110, 0], layout: { spacingX: 12 } },
          Object.fromEntries(answers.map((words, at) => [at, btn(words, { size: [128, 60], fontSize: 24 })])),
        ),
        'lefttime@Label': text('', { at: [340, 0], fontSize: 34, weight: 900, color: INK.sum }),
      },
    ),
  });

/** Asks once and gives exactly one answer: by a button, by the time that is over, or because the table plays. */
export class TimedChoice extends formOf(choiceLayout([])) {
  private countdown!: Countdown;
  private answer: ((value: number) => void) | null = null;

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_right;
    this.countdown = new Countdown(this.lefttime);
    for (const [value, button] of this.btns.children.entries()) {
      UIEventListener.Get(button).Click(() => this.choose(value));
    }
  }

  /** The first `count` answers can be chosen; 0 is taken for who stays silent. */
  protected ask(question: string, count: number, answer: (value: number) => void): void {
    this.answer = answer;
    this.lbtips.text = question;
    for (const [value, button] of this.btns.children.entries()) button.active = value < count;
    this.countdown.startFor(globalData.gameClient as mjClientBase, () => {
      this.choose(0);
      this.hide();
    });
  }

  /** Others decide. */
  protected waitForOthers(words: string): void {
    this.countdown.stop();
    this.lbtips.text = words;
    for (const button of this.btns.children) button.active = false;
  }

  protected choose(value: number): void {
    const { answer } = this;
    this.answer = null;
    this.countdown.stop();
    answer?.(value);
  }

  override onPlayHideEnd(): void {
    this.answer = null;
    this.countdown.stop();
  }
}
