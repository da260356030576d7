import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { dim, image, occluder, screen, text } from '../../../ui/kit/elements/basic.ts';
import { progress } from '../../../ui/kit/elements/inputs.ts';
import { spinner } from '../../../ui/kit/elements/spinner.ts';
import { INK } from '../../../ui/kit/palette.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiHallLoading: UiHallLoading;
  }
}

const layout = screen({
  ground: occluder(dim(1)),
  cat: image('art://cat-greeting', { at: [0, 70], scale: 0.6 }),
  'bar@ProgressBar': progress({ at: [0, -150], size: [420, 20] }),
  'lb_tip@Label': text('', { at: [0, -196], fontSize: 24, color: INK.cream }),
  // On a slow connection, the bar stands still while scripts load.
  busy: spinner({ at: [0, -266], scale: 0.7 }),
});

/** Covers the screen while a scene loads, and blocks all taps. */
@window('ui_match://UiHallLoading', layout)
export class UiHallLoading extends formOf(layout) {
  override reload(tip = '努力加载中，请等待...'): void {
    this.lb_tip.text = tip;
    this.update_progress(0);
  }

  /** Sets how much has been loaded, from 0 to 1. */
  update_progress(fraction: number): void {
    this.bar.progress = Math.min(1, Math.max(0, fraction || 0));
  }
}
