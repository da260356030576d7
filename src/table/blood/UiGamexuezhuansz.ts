import { globalData } from '../../core/state/GlobalData.ts';
import type { Node } from '../../engine/Node.ts';
import { tween } from '../../engine/tween.ts';
import { hub } from '../../hub.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { image, rich, screen, text } from '../../ui/kit/elements/basic.ts';
import { btn } from '../../ui/kit/elements/buttons.ts';
import { night } from '../../ui/kit/elements/surfaces.ts';
import { make } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { handOf, tilesWith } from '../board/Board.ts';
import type { mjClientBase } from '../client/mjClientBase.ts';
import { Countdown } from '../families/Countdown.ts';
import { giveTiles } from './choices.ts';
import type { Way } from './swapRoutes.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    UiGamexuezhuansz: UiGamexuezhuansz;
  }
}

const layout = screen({
  'root@': night(
    { at: [0, -110], size: [700, 92] },
    {
      'tip@RichText': rich('请选择<color=#ffd964>任意三张</color>手牌进行交换', {
        at: [-110, 0],
        fontSize: 24,
        color: INK.cream,
      }),
      'time_txt@Label': text('', { at: [128, 0], fontSize: 34, weight: 900, color: INK.sum }),
      'btnok@': btn('确定', { at: [248, 0], size: [160, 62] }),
    },
  ),
  'arrows@': screen({}),
});

/** Lets the player choose three tiles to give away, and shows which way they go. */
@window('ui_blood://UiGamexuezhuansz', layout)
export class UiGamexuezhuansz extends formOf(layout) {
  private countdown!: Countdown;

  private get client(): mjClientBase {
    return globalData.gameClient as mjClientBase;
  }

  override init(node: Node): void {
    super.init(node);
    this.countdown = new Countdown(this.time_txt);
    UIEventListener.Get(this.btnok).Click(() => this.confirm());
  }

  /** `advice` is taken for a player who does not choose in time. */
  override reload(advice?: readonly number[]): void {
    this.root.active = !!advice && globalData.mySite >= 0;
    if (!advice || globalData.mySite < 0) return;
    const { data } = this.client;
    data.hand.picks = tilesWith(handOf(data.board.seats[globalData.mySite]!), advice);
    this.client.align();
    this.countdown.startFor(this.client, () => this.give(advice));
  }

  private confirm(): void {
    const picks = this.client.data.hand.picks ?? [];
    if (picks.length === 3) this.give(picks.map(({ value }) => value));
    else hub.UiToast.showToast('请选择三张牌');
  }

  private give(values: readonly number[]): void {
    this.endChoice();
    giveTiles(this.client, values);
  }

  endChoice(): void {
    this.countdown.stop();
    this.root.active = false;
    this.arrows.removeChildren();
  }

  /** The arrows that show which way the tiles go. */
  async show_skani(way: Way): Promise<void> {
    this.endChoice();
    const arrows = make(image(`art://tiles/swap-${way}`, { at: [0, 80], size: [300, 300] }), 'way', this.arrows);
    arrows.opacity = 0;
    tween(arrows)
      .to(0.2, { opacity: 255 })
      .delay(1.2)
      .to(0.3, { opacity: 0 })
      .call(() => arrows.destroy())
      .start();
    await this.wait(0.5);
  }

  override onPlayHideEnd(): void {
    this.endChoice();
  }
}
