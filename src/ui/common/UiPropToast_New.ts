import { listen_method } from '../../core/events/EventHelper.ts';
import { EventName, EventUIBase } from '../../core/events/EventName.ts';
import { withBreak } from '../../core/tools/texts.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import { window } from '../forms/UI_CONFIG.ts';
import type { UiEvent } from '../forms/UiFrmBase.ts';
import { formOf } from '../forms/UiFrmBase.ts';
import { image, rich } from '../kit/elements/basic.ts';
import { autoLayout } from '../kit/elements/rows.ts';
import { darkPanel } from '../kit/elements/surfaces.ts';
import { INK } from '../kit/palette.ts';
import { fitPicture } from '../util/fitPicture.ts';
import type { PropTip } from './UiPropToast.ts';

const NAME = 'uiproptoast_new';
const PICTURE_SIZE = 96;

const layout = darkPanel(
  { name: NAME, size: [400, 130], radius: 16 },
  {
    'sp_img@Sprite': image(null, { at: [-134, 0] }),
    'texts@Layout': autoLayout(
      { at: [54, 0], layout: { kind: 'column', spacingY: 6 } },
      {
        'lb_name@RichText': rich('', { size: [252, 30], fit: 'wrap', weight: 700, color: INK.sum, align: 'left' }),
        'lb_desc@RichText': rich('', { size: [252, 30], fit: 'wrap', fontSize: 22, color: INK.cream, align: 'left' }),
      },
    ),
  },
);

/**
 * Describes an item and shows its picture. Closes as soon as the player taps a button elsewhere, or another window
 * opens or closes.
 */
@window(`ui_common://prefab/${NAME}`, layout, 'UiPropToast_New')
export class UiPropToast_New extends formOf(layout) {
  override reload({ title = '', desc = '', url }: PropTip & { url?: string }): void {
    this.lb_name.node.active = !!title;
    this.lb_name.text = withBreak(title);
    this.lb_desc.text = withBreak(desc);
    this.texts.arrange();

    const textHeight = transformOf(this.texts.node).height;
    transformOf(this.node).height = Math.max(PICTURE_SIZE, textHeight) + 34;

    this.sp_img.picture = null;
    if (!url) return;
    void hub.util_ui.setStatic(this.sp_img, { url }).then(() => fitPicture(this.sp_img, [PICTURE_SIZE, PICTURE_SIZE]));
  }

  /** Hides the tip when the player taps a button or another window opens or closes. */
  @listen_method(EventName.on_uibase_event)
  on_uibase_event(...[kind, window]: UiEvent): void {
    // The client also creates forms in advance, without the player doing anything.
    const isPlayerAction = kind !== EventUIBase.on_ui_create && window !== NAME;
    if (isPlayerAction && this.node.active) this.hide();
  }
}
