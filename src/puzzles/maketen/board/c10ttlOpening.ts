/*
 * Places a short prompt and a pointing hand relative to the board node, and keeps the hand moving
 * until the form has been hidden. Showing the form again restarts the movement from the left.
 */
import type { Node } from '../../../engine/Node.ts';
import { stopTweens, tween } from '../../../engine/tween.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { image, screen, text } from '../../../ui/kit/elements/basic.ts';
import { darkPanel } from '../../../ui/kit/elements/surfaces.ts';
import { INK } from '../../../ui/kit/palette.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    c10ttlOpening: c10ttlOpening;
  }
}

const layout = screen({
  'words@': darkPanel(
    { size: [360, 116], radius: 24 },
    {
      'tips@Label': text('任选一排\n开始游戏', { fontSize: 30, weight: 900, color: INK.sum }),
    },
  ),
  'hand@': image('art://hand-pointing', { size: [110, 110] }),
});

/** Asks the player to choose a row to begin with. Touches pass through to the tiles. */
@window('ui_c10ttl://c10ttlOpening', layout)
export class c10ttlOpening extends formOf(layout) {
  override reload(board: Node): void {
    // The board's position is converted into this form's own space. The offsets grow with the
    // board's scale: at 0.5, the hand sweeps 100 to either side, 60 above the center.
    const { x, y } = this.node.toLocal(board.worldPosition);
    this.words.setPosition(x, y - 130 * board.scaleX);

    // The pointing hand moves back and forth along the upper rows.
    const { hand } = this;
    const [halfWidth, rowHeight] = [200 * board.scaleX, 120 * board.scaleX];

    hand.setPosition(x - halfWidth, y + rowHeight);
    // The movement below never ends by itself, so without this a second call would leave two
    // tweens pulling at the same hand.
    stopTweens(hand);
    tween(hand)
      .to(1.4, { x: x + halfWidth }, { ease: 'sineInOut' })
      .to(1.4, { x: x - halfWidth }, { ease: 'sineInOut' })
      .forever()
      .start();
  }

  override onPlayHideEnd(): void {
    stopTweens(this.hand);
  }
}
