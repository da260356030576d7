import type { Node } from '../../../engine/Node.ts';
import { stopTweens, tween } from '../../../engine/tween.ts';
import { transformOf } from '../../../engine/widgets/UITransform.ts';
import { hub } from '../../../hub.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { clipped, group, image, rich, screen } from '../../../ui/kit/elements/basic.ts';
import { nightPanel } from '../../../ui/kit/skins/parts.ts';
import { announcementText } from './announcement.ts';

const SIZE = [816, 36] as const;

const layout = screen({
  // The news bar is above the games, which are on the right, and below the menu that some platforms show in the corner.
  bar: group(
    { edge: { top: 86, right: 24 }, size: SIZE },
    {
      back: image(nightPanel(17, 0.62), { size: SIZE }),
      horn: image('art://item-megaphone', { at: [-384, 0], size: [32, 32] }),
      'bg@': clipped(
        { at: [16, 0], size: [760, 36] },
        { 'richText@RichText': rich('', { color: '#FFE9C4', fontSize: 20, anchor: [0, 0.5] }) },
      ),
    },
  ),
});

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiMarquee: UiMarquee;
  }
}

/** Speed of the text in the news bar, in units per second. */
const SCROLL_SPEED = 200;

/** The news bar, in which one announcement at a time moves from right to left. */
@window('hall_main://UiMarquee', layout)
export class UiMarquee extends formOf(layout) {
  /** Starts moving the first announcement of the queue through the news bar. */
  setData(): void {
    const [announcement] = hub.marqueeManager.marqueeArray;
    if (!announcement) return;

    this.richText.text = announcementText(announcement);

    // Move the text until its end has left the bar on the other side.
    const text = this.resetText();
    const distance = transformOf(text).width + transformOf(this.bg).width;
    tween(text)
      .by(distance / SCROLL_SPEED, { x: -distance })
      .call(() => this.showNext())
      .start();
  }

  /** Hides the news bar and discards all waiting announcements. */
  stop(): void {
    hub.marqueeManager.clear();
    this.resetText();
    this.hide();
  }

  private showNext(): void {
    hub.marqueeManager.marqueeArray.shift();
    this.hide();
    hub.marqueeManager.showNextMarquee();
  }

  /** Stops the text, moves it to the right end of the bar, and returns its node. */
  private resetText(): Node {
    const { node } = this.richText;
    stopTweens(node);
    return node.setPosition(transformOf(this.bg).width / 2, 0);
  }
}
