import { stopTweens, tween } from '../../engine/tween.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { screen, text } from '../../ui/kit/elements/basic.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { INK } from '../../ui/kit/palette.ts';
import { closesAfterHand } from '../families/closesAfterHand.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uiGametips: uiGametips;
  }
}

const layout = screen({
  'root@': darkPanel({ size: [300, 60], radius: 30 }, { 'desc@Label': text('', { fontSize: 26, color: INK.sum }) }),
});

/** Default position of a tip, below the clock in the middle of the table. */
const BELOW_CLOCK = [0, -56] as const;

/** One-line tip about what is happening in the hand. */
@window('ui_game_base://uiGametips', layout)
export class uiGametips extends closesAfterHand(formOf(layout)) {
  /** Shows a tip, which disappears after `seconds`. With 0, it stays until it is replaced or hidden. */
  override reload(message: string, seconds = 1, [x, y]: readonly [x: number, y: number] = BELOW_CLOCK): void {
    const { root, desc } = this;
    stopTweens(root);

    if (!message) {
      this.hide();
      return;
    }

    desc.text = message;
    transformOf(root).width = transformOf(desc.node).width + 80;

    // At the start of a hand, another notice may be shown in the same place. The tip appears after it.
    const waitSeconds = hub.uiManager.get_loaded_ui('uigameConsumeTip')?.secondsLeft ?? 0;
    root.setPosition(x, y);
    root.opacity = waitSeconds ? 0 : 255;
    const animation = tween(root).delay(waitSeconds).to(0, { opacity: 255 });

    const staysOpen = seconds <= 0;
    if (!staysOpen) {
      // When its time is over, the tip rises and fades out.
      animation
        .delay(0.2 + seconds)
        .to(0.4, { y: y + 100, opacity: 0 })
        .call(() => this.hide());
    }

    animation.start();
  }
}
