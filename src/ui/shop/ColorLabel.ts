import { registerClass } from '../../engine/registry.ts';
import { Label, type LabelLook } from '../../engine/widgets/Label.ts';

declare module '../kit/layout.ts' {
  interface Kinds {
    ColorLabel: ColorLabel;
  }
}

/**
 * A text with a gradient from top to bottom. `colors` has four entries: twice the upper color, then twice the lower
 * one. With an empty list, the text has its normal color. Unused so far; for prices on buttons that can't be used.
 */
@registerClass('ColorLabel')
export class ColorLabel extends Label {
  protected override onLookChange(field: keyof LabelLook | null): void {
    if (this.colors?.length === 0) this.colors = null;
    else super.onLookChange(field);
  }
}
