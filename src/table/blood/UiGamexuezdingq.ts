import { globalData } from '../../core/state/GlobalData.ts';
import { tableClient } from '../../core/state/openTable.ts';
import type { Node } from '../../engine/Node.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { Button } from '../../engine/widgets/Button.ts';
import { RevocableQuestion } from '../../net/RevocableQuestion.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { image, screen, text } from '../../ui/kit/elements/basic.ts';
import { row } from '../../ui/kit/elements/rows.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { INK } from '../../ui/kit/palette.ts';
import { handOf, suitsByLength } from '../board/Board.ts';
import { isPlayingHere, mjClientBase } from '../client/mjClientBase.ts';
import { Countdown } from '../families/Countdown.ts';
import { closesAfterHand } from '../families/closesAfterHand.ts';
import { SUITS } from './bloodData.ts';
import { choosesManually, giveUpSuit } from './choices.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    UiGamexuezdingq: UiGamexuezdingq;
  }
}

const MEDAL_SIZE = [124, 124] as const;
/** Pictures of the three suits, which are the buttons for choosing the suit to give up. */
export const medals = Object.fromEntries(
  SUITS.map((suit) => [suit, image(`art://tiles/que-${suit}`, { size: MEDAL_SIZE })]),
);

export const layout = screen({
  'root@': darkPanel(
    { at: [0, -78], size: [620, 186] },
    {
      words: text('请选择定缺的花色', { at: [-30, 66], fontSize: 26, weight: 700, color: INK.cream }),
      'btns@': row({ at: [-30, -18], gap: 22 }, medals),
      'time_txt@Label': text('', { at: [250, -18], fontSize: 40, weight: 900, color: INK.sum }),
    },
  ),
  'waitdq@': darkPanel(
    { at: [0, -40], size: [380, 60], hidden: true },
    { words: text('请等待其他玩家定缺', { color: INK.cream }) },
  ),
});

/** Asks the player which suit to give up. */
@window('ui_blood://UiGamexuezdingq', layout)
export class UiGamexuezdingq extends closesAfterHand(formOf(layout)) {
  private countdown!: Countdown;
  private readonly question = new RevocableQuestion();
  /** Whether the player has to confirm giving up the suit with the most tiles. */
  protected readonly confirmsLongestSuit: boolean = true;
  /** The suits, from the one with the fewest tiles to the one with the most. */
  private suits: number[] = [];

  private get client(): mjClientBase {
    return tableClient(mjClientBase);
  }

  override init(node: Node): void {
    super.init(node);
    this.countdown = new Countdown(this.time_txt);
    for (const [index, button] of this.btns.children.entries()) {
      button.addComponent(Button);
      UIEventListener.Get(button).Click(() => void this.handleSuitTap(index + 1));
    }
  }

  override reload(): void {
    const { data } = this.client;
    this.root.active = choosesManually(this.client);
    this.waitdq.active = false;
    // Onlookers don't choose, so they have no countdown.
    if (!isPlayingHere()) return;

    const handValues = handOf(data.board.seats[globalData.mySite]!).map(({ value }) => value);
    this.suits = suitsByLength(handValues);

    // The suit with the fewest tiles is recommended, and chosen if the time is up.
    const [shortestSuit] = this.suits;
    this.highlightButton(shortestSuit!);
    this.countdown.startFor(
      this.client,
      () => this.choose(shortestSuit!),
      () => this.reload(),
    );
  }

  /** Makes the button of the recommended suit pulse. Suits are numbered from 1. */
  private highlightButton(suit: number): void {
    for (const button of this.btns.children) {
      stopTweens(button);
      button.setScale(1);
    }
    const recommendedButton = this.btns.children[suit - 1]!;
    tween(recommendedButton).to(0.4, { scale: 1.14 }).to(0.4, { scale: 1 }).forever().start();
  }

  private async handleSuitTap(suit: number): Promise<void> {
    const [, , longestSuit] = this.suits;
    if (this.confirmsLongestSuit && suit === longestSuit) {
      const isConfirmed = await this.question.ask('该花色牌张较多，确认要定缺该花色吗？', '确定', '取消');
      if (!isConfirmed) return;
    }

    // If time ran out during the confirmation, a suit has already been chosen automatically.
    if (this.root.active) this.choose(suit);
  }

  private choose(suit: number): void {
    this.wait_others();
    giveUpSuit(this.client, suit);
  }

  /** Called when the player has nothing left to choose. Shows that the other players are still choosing their suits. */
  wait_others(): void {
    this.countdown.stop();
    this.question.close();
    this.root.active = false;
    // Onlookers don't wait for the players to choose their suits, so they see no waiting text.
    this.waitdq.active = isPlayingHere();
  }

  override onPlayHideEnd(): void {
    this.countdown.stop();
    this.question.close();
  }
}
