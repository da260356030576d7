import { countDown } from '../../../engine/countDown.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { dim, image, screen, text } from '../../../ui/kit/elements/basic.ts';
import { darkPanel } from '../../../ui/kit/elements/surfaces.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { fitPicture } from '../../../ui/util/fitPicture.ts';

const MAX_SIZE = [1120, 600] as const;

const layout = screen({
  background: dim(0.9),
  'img@Sprite': image(null, { at: [0, 20], size: MAX_SIZE }),
  time: darkPanel(
    { at: [0, -320], size: [110, 44], radius: 22 },
    { 'txt_time@Label': text('', { fontSize: 24, weight: 700, color: INK.cream }) },
  ),
});

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uiGuidePic: uiGuidePic;
  }
}

/** How long each picture is shown, in seconds. */
const PICTURE_TIME = 5;

/** Shows pictures one after another, each for some seconds or until it is tapped. Not opened from anywhere yet. */
@window('hall_school://uiGuidePic', layout)
export class uiGuidePic extends formOf(layout) {
  /** Addresses of the pictures that haven't been shown yet. */
  private remainingUrls: string[] = [];
  private onClose: () => void = () => {};

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.img.node).Click(() => this.showNextPicture());
  }

  showUiGuidePic(this: uiGuidePic, urls: readonly string[], onClose: () => void = () => {}): void {
    this.remainingUrls = urls.filter(Boolean);
    this.onClose = onClose;
    this.show();
  }

  override reload(): void {
    this.img.picture = null;
    this.showNextPicture();
  }

  /** Shows the next picture for some seconds. If there is none left, the window closes. */
  private showNextPicture(): void {
    this.unscheduleAll();

    const url = this.remainingUrls.shift();
    if (!url) {
      this.hide();
      return;
    }

    void this.showPicture(url);
    const showTimeLeft = (secondsLeft: number) => {
      this.txt_time.text = `(${secondsLeft}s)`;
    };
    countDown(this, PICTURE_TIME, showTimeLeft, () => this.showNextPicture());
  }

  private async showPicture(url: string): Promise<void> {
    await hub.util_ui.setStatic(this.img, { url });
    fitPicture(this.img, MAX_SIZE);
  }

  override onPlayHideEnd(): void {
    const { onClose } = this;
    this.onClose = () => {};
    onClose();
  }
}
