import { tween } from '../../engine/tween.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { image, screen } from '../../ui/kit/elements/basic.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    UiGameWipes: UiGameWipes;
  }
}

const layout = screen({
  'root@': image('art://light-glow', { at: [-760, -270], edge: { bottom: -40 }, size: [260, 260], glow: true }),
});

/**
 * Window in which a light passes over the player's hand. It appears when the hand becomes ready to win, or when a ready
 * hand waits for other tiles than before.
 */
@window('ui_game_base://UiGameWipes', layout)
export class UiGameWipes extends formOf(layout) {
  show_wipes(): void {
    (this as UiGameWipes).show();
    this.root.x = -760;
    tween(this.root)
      .to(0.7, { x: 760 }, { ease: 'quadInOut' })
      .call(() => this.hide())
      .start();
  }
}
