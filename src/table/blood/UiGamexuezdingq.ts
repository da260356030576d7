import { globalData } from '../../core/state/GlobalData.ts';
import type { Node } from '../../engine/Node.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { Button } from '../../engine/widgets/Button.ts';
import { hub } from '../../hub.ts';
import { ask } from '../../net/ask.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { image, screen, text } from '../../ui/kit/elements/basic.ts';
import { live } from '../../ui/kit/elements/rows.ts';
import { night } from '../../ui/kit/elements/surfaces.ts';
import { INK } from '../../ui/kit/palette.ts';
import { handOf, suitsByLength } from '../board/Board.ts';
import type { mjClientBase } from '../client/mjClientBase.ts';
import { Countdown } from '../families/Countdown.ts';
import { giveUpSuit } from './choices.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    UiGamexuezdingq: UiGamexuezdingq;
  }
}

const SIZE = [130, 130] as const;
/** In the order of their numbers, from 1. */
export const SUITS = ['tiao', 'wan', 'tong'] as const;

const layout = screen({
  'root@': night(
    { at: [0, -96], size: [620, 170] },
    {
      'btns@': live(
        { at: [-30, 0], layout: { spacingX: 18 } },
        Object.fromEntries(SUITS.map((suit) => [suit, image(`art://tiles/que-${suit}`, { size: SIZE })])),
      ),
      'time_txt@Label': text('', { at: [250, 0], fontSize: 40, weight: 900, color: INK.sum }),
    },
  ),
  'waitdq@': night(
    { at: [0, -110], size: [380, 60], hidden: true },
    { words: text('请等待其他玩家定缺', { color: INK.cream }) },
  ),
});

/** The suit that the player gives up. */
@window('ui_blood://UiGamexuezdingq', layout)
export class UiGamexuezdingq extends formOf(layout) {
  private countdown!: Countdown;
  /** From the suit with the fewest tiles to the one with the most. */
  private suits: number[] = [];

  private get client(): mjClientBase {
    return globalData.gameClient as mjClientBase;
  }

  override init(node: Node): void {
    super.init(node);
    this.countdown = new Countdown(this.time_txt);
    for (const [at, button] of this.btns.children.entries()) {
      button.addComponent(Button);
      UIEventListener.Get(button).Click(() => this.press(at + 1));
    }
  }

  override reload(): void {
    const { data } = this.client;
    const isSeated = globalData.mySite >= 0;
    this.root.active = isSeated;
    this.waitdq.active = false;
    if (!isSeated) return;
    this.suits = suitsByLength(handOf(data.board.seats[globalData.mySite]!).map(({ value }) => value));
    for (const button of this.btns.children) {
      stopTweens(button);
      button.setScale(1);
    }
    const best = this.btns.children[this.suits[0]! - 1]!;
    tween(best).to(0.4, { scale: 1.14 }).to(0.4, { scale: 1 }).forever().start();
    this.countdown.startFor(this.client, () => this.choose(this.suits[0]!));
  }

  private press(suit: number): void {
    if (suit !== this.suits[2]) {
      this.choose(suit);
      return;
    }
    const message = '该花色牌张较多，确认要定缺该花色吗？';
    ask({ message, ok: '确定', cancel: '取消' }, () => this.root.active && this.choose(suit));
  }

  private choose(suit: number): void {
    this.wait_others();
    giveUpSuit(this.client, suit);
  }

  /** The player has chosen, or somebody did for him. */
  wait_others(): void {
    this.countdown.stop();
    if (this.root.active) hub.uiManager.HideFrm('UiHallTip');
    this.root.active = false;
    this.waitdq.active = true;
  }

  override onPlayHideEnd(): void {
    this.countdown.stop();
  }
}
