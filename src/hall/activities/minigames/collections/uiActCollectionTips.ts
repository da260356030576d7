import { formatDate } from '../../../../core/tools/times.ts';
import { clock } from '../../../../engine/clock.ts';
import { stopTweens, tween } from '../../../../engine/tween.ts';
import { window } from '../../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../../ui/forms/UiFrmBase.ts';
import { group, image, leftAligned, screen, text } from '../../../../ui/kit/elements/basic.ts';
import { darkPanel } from '../../../../ui/kit/elements/surfaces.ts';
import { INK } from '../../../../ui/kit/palette.ts';

/** How far the banner's center is from the upper edge of the screen: above it while hidden, below it while shown. */
const BANNER_OFFSET = 80;
/** How long further completed tasks are ignored after one has been announced, in milliseconds. */
const MIN_INTERVAL = 500;

const layout = screen({
  top: group(
    { size: [1280, 0], edge: { top: 0 } },
    {
      'banner@': darkPanel(
        { at: [0, BANNER_OFFSET], size: [430, 108], radius: 24 },
        {
          icon: image('art://item-ticket', { at: [-160, 0], size: [84, 84] }),
          'desc@Label': text('', {
            at: [-104, 20],
            ...leftAligned(300, 36),
            fontSize: 28,
            weight: 700,
            color: INK.sum,
          }),
          'time@Label': text('', { at: [-104, -22], anchor: [0, 0.5], fontSize: 22, color: INK.cream }),
        },
      ),
    },
  ),
});

interface CompletedTask {
  task_name: string;
  /** When the task was completed, in seconds. */
  time: number;
}

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActCollectionTips: uiActCollectionTips;
  }
}

/** A banner that slides down for a moment when the player has completed a task. Touches pass through it. */
@window('hall_collections://uiActCollectionTips', layout)
export class uiActCollectionTips extends formOf(layout) {
  /** When the last task was announced. Of several tasks completed at the same time, only the first is announced. */
  private lastShownAt = 0;

  override reload({ task_name, time }: CompletedTask): void {
    if (clock.now() < this.lastShownAt + MIN_INTERVAL) return;

    this.lastShownAt = clock.now();
    this.desc.text = task_name;
    this.time.text = formatDate('yyyy/MM/dd 达成', 1000 * time);
    stopTweens(this.banner);
    this.banner.y = BANNER_OFFSET;
    tween(this.banner)
      .to(0.5, { y: -BANNER_OFFSET })
      .delay(2)
      .to(0.5, { y: BANNER_OFFSET })
      .call(() => this.hide())
      .start();
  }

  override onPlayHideEnd(): void {
    stopTweens(this.banner);
    this.lastShownAt = 0;
  }
}
