import { D } from '../../../core/config/D.ts';
import { navTo } from '../../../core/tools/navigation.ts';
import type { Node } from '../../../engine/Node.ts';
import { transformOf } from '../../../engine/widgets/UITransform.ts';
import { hub } from '../../../hub.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { downType } from '../../../ui/forms/Preload.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { image } from '../../../ui/kit/elements/basic.ts';
import { closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { fitPicture } from '../../../ui/util/fitPicture.ts';

const POPUP_SIZE = [1080, 600] as const;
/** Width of the frame around the picture. */
const FRAME_WIDTH = 12;

const layout = dialog(
  { size: POPUP_SIZE },
  { 'adv@Sprite': image(null, { size: POPUP_SIZE }), 'btnClose@': closeBtn() },
);

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uiAdvertisingPopup: uiAdvertisingPopup;
  }
}

/** Row of `Client_Config` with the advertisement. */
const ADVERT_ROW = 4;
/** Seconds after which the advertised feature opens automatically. */
const OPEN_DELAY = 5;

/**
 * Returns the address of the picture, which is empty if there is no advertisement, and the row of `systemUI` that the
 * advertisement opens, or 0.
 */
function currentAdvert(): { pictureUrl: string; target: number } {
  const row = D.Client_Config[ADVERT_ROW];
  return { pictureUrl: row?.globalString ?? '', target: row?.globalInt32 ?? 0 };
}

/**
 * Large picture that advertises a feature of the hall. The feature opens with a tap, or automatically after some
 * seconds, unless the player closes the picture before that.
 */
@window('hall_popups://uiAdvertisingPopup', layout)
export class uiAdvertisingPopup extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.adv.node).Click(() => this.openTarget());
  }

  override initPreLoad(): void {
    const { pictureUrl } = currentAdvert();
    if (pictureUrl) this.setPreLoadUrl(pictureUrl, downType.remoteImage);
  }

  override reload(): void {
    this.unscheduleAll();
    this.adv.picture = null;
    this.root.active = false;

    const { pictureUrl, target } = currentAdvert();
    if (!pictureUrl) {
      this.hide();
      return;
    }

    if (target > 0) this.scheduleOnce(() => this.openTarget(), OPEN_DELAY);
    void this.load(pictureUrl);
  }

  private async load(url: string): Promise<void> {
    const isCurrent = this.trackOpening();
    const picture = await hub.assetHelper.load_remote_img(url, { ext: '.png' }, this.adv.node).catch(() => null);
    if (!isCurrent()) return;
    if (!picture) return this.hide();

    this.adv.picture = picture;
    fitPicture(this.adv, POPUP_SIZE);

    const { width, height } = transformOf(this.adv.node);
    transformOf(this.root).setSize(width + 2 * FRAME_WIDTH, height + 2 * FRAME_WIDTH);
    this.root.active = true;
  }

  private openTarget(): void {
    const { target } = currentAdvert();
    if (target > 0) navTo(target);
    this.hide();
  }
}
