/*
 * Shows a picture of rays that turns without end, and restarts the turning on each call instead of
 * stacking a second tween on the same node.
 */
import { stopTweens, tween } from '../../engine/tween.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { image, screen } from '../../ui/kit/elements/basic.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigamehuAni: uigamehuAni;
  }
}

const layout = screen({
  'root@': image('art://light-rays', { at: [350, -134], size: [300, 300], glow: true }),
});

/** Rays behind the buttons: the player can win. */
@window('ui_game_base://uigamehuAni', layout)
export class uigamehuAni extends formOf(layout) {
  setHuAni(): void {
    (this as uigamehuAni).show();
    stopTweens(this.root);
    // Each round adds -144 to the angle in 12 seconds, a steady 12 per second.
    tween(this.root).by(12, { angle: -144 }).forever().start();
  }
}
