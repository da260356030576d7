import { serverTime } from '../../../core/tools/serverTime.ts';
import { app } from '../../../engine/app.ts';
import { stopTweens, tween } from '../../../engine/tween.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { image, screen, text } from '../../../ui/kit/elements/basic.ts';
import { darkPanel } from '../../../ui/kit/elements/surfaces.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { shortName } from './shortName.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    MatchNoticeWindow: MatchNoticeWindow;
  }
}

/** How long the notice takes to slide in or out, and how long it stays, in seconds. */
const [SLIDE_TIME, STAY_TIME] = [0.8, 5];
/** Vertical position of the notice's center relative to the upper edge of the screen, while hidden and while shown. */
const [HIDDEN_Y, SHOWN_Y] = [90, -45];

const layout = screen({
  'type@': darkPanel(
    { size: [720, 70], radius: 22 },
    {
      bell: image('art://glyph-bell', { at: [-320, 0], size: [34, 34], color: INK.sum }),
      'info@Label': text('', {
        at: [14, 0],
        size: [600, 40],
        fontSize: 26,
        weight: 700,
        color: INK.cream,
        fit: 'shrink',
      }),
    },
  ),
});

/** Slides in from the top for a moment to announce that one of the player's tournaments begins soon. */
@window('hall_match://MatchNoticeWindow', layout)
export class MatchNoticeWindow extends formOf(layout) {
  /** `start_time` is in seconds. */
  override reload({ start_time, name }: { start_time: number; name: string }): void {
    const minutes = Math.ceil((start_time - serverTime.now() / 1000) / 60);
    this.info.text = `您报名的${shortName(name)}还有${minutes}分钟开赛`;

    // Positions are measured from the middle of the screen.
    const { type: panel } = this;
    const upperEdge = app.size.height / 2;
    stopTweens(panel);
    panel.y = upperEdge + HIDDEN_Y;
    tween(panel)
      .to(SLIDE_TIME, { y: upperEdge + SHOWN_Y })
      .delay(STAY_TIME)
      .to(SLIDE_TIME, { y: upperEdge + HIDDEN_Y })
      .call(() => this.hide())
      .start();
  }
}
