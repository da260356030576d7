/*
 * Shows a short message in a banner at a given position, sizes the banner to the words, and hides
 * the form again after the given seconds.
 */
import type { Vec2 } from '../../../engine/math.ts';
import { transformOf } from '../../../engine/widgets/UITransform.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { screen, text } from '../../../ui/kit/elements/basic.ts';
import { darkPanel } from '../../../ui/kit/elements/surfaces.ts';
import { INK } from '../../../ui/kit/palette.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    mjxxlTip: mjxxlTip;
  }
}

const layout = screen({
  'banner@': darkPanel(
    { size: [400, 38], radius: 19 },
    { 'words@Label': text('', { fontSize: 24, weight: 700, color: INK.sum }) },
  ),
});

/** A one-line message near the tiles. Touches pass through it. */
@window('ui_mjxxl://mjxxlTip', layout)
export class mjxxlTip extends formOf(layout) {
  /** With negative `seconds` the message stays until it is hidden. */
  override reload(message: string, { x, y }: Vec2, seconds: number): void {
    this.words.text = message;
    // The extra 64 leaves room beside the words, so a text 200 wide gets a banner 264 wide. The
    // text has to be set first.
    transformOf(this.banner).width = transformOf(this.words.node).width + 64;
    this.banner.setPosition(x, y);
    // A timer left from the previous message would otherwise hide this one too early.
    this.unscheduleAll();
    if (seconds >= 0) this.scheduleOnce(() => this.hide(), seconds);
  }
}
