import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { dim, image, occluder, screen, text } from '../../../ui/kit/elements/basic.ts';
import { progress } from '../../../ui/kit/elements/inputs.ts';
import { spinner } from '../../../ui/kit/elements/spinner.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { nextProgress } from '../../../ui/util/nextProgress.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiHallLoading: UiHallLoading;
  }
}

/** Which share of the bar is filled. Each scene has its own loading window, and the next one continues from here. */
let filledShare = 0;

const layout = screen({
  ground: occluder(dim(1)),
  cat: image('art://cat-greeting', { at: [0, 70], scale: 0.6 }),
  'bar@ProgressBar': progress({ at: [0, -150], size: [420, 20] }),
  'lb_tip@Label': text('', { at: [0, -196], fontSize: 24, color: INK.cream }),
  busy: spinner({ at: [0, -266], scale: 0.7 }),
});

/**
 * Covers the screen while a scene loads, and blocks all taps. Most of that time is spent on a few large files, whose
 * progress is unknown. So the bar also moves on its own, ever more slowly, and never stands still.
 */
@window('ui_match://UiHallLoading', layout)
export class UiHallLoading extends formOf(layout) {
  /** With `isContinued`, the bar continues where it was before the scene changed. */
  override reload(tip = '努力加载中，请等待...', isContinued = false): void {
    this.lb_tip.text = tip;
    if (!isContinued) filledShare = 0;
    this.update_progress(filledShare);
  }

  override update(seconds: number): void {
    this.update_progress(nextProgress(filledShare, seconds));
  }

  /** Fills the bar up to this share, from 0 to 1, unless more of it is already filled. */
  update_progress(fraction: number): void {
    filledShare = Math.min(1, Math.max(filledShare, fraction));
    this.bar.progress = filledShare;
  }
}
