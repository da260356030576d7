/*
 * Shows an item's optional title above its description, as the content of a bubble. `reload` fills
 * both labels and then arranges the column again.
 */
import { withBreak } from '../../core/tools/texts.ts';
import { Layout } from '../../engine/widgets/Layout.ts';
import { fadeBeforeClose } from '../delegate/fadeBeforeClose.ts';
import { window } from '../forms/UI_CONFIG.ts';
import { formOf } from '../forms/UiFrmBase.ts';
import { rich } from '../kit/elements/basic.ts';
import { INK } from '../kit/palette.ts';
import { nightColumn } from './nightColumn.ts';

const layout = nightColumn(
  { name: 'uiproptoast', size: [300, 100] },
  {
    'lb_name@RichText': rich('', { size: [264, 30], fit: 'wrap', weight: 700, color: INK.sum }),
    'lb_desc@RichText': rich('', { size: [264, 30], fit: 'wrap', fontSize: 22, color: INK.cream }),
  },
);

export interface PropTip {
  title?: string;
  /**
   * A backslash followed by the letter n becomes a line break, as in the title.
   */
  desc?: string;
}

/** Content of a bubble that describes an item. */
@window('ui_common://prefab/uiproptoast', layout, 'UiPropToast')
export class UiPropToast extends formOf(layout) {
  override onEnable(): void {
    fadeBeforeClose(this);
  }

  override reload({ title = '', desc = '' }: PropTip): void {
    this.lb_name.node.active = !!title;
    this.lb_name.text = withBreak(title);
    this.lb_desc.text = withBreak(desc);
    // Has to come last, because the new texts change the heights of the labels.
    this.node.component(Layout)!.arrange();
  }
}
