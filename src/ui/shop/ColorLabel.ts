import { registerClass } from '../../engine/registry.ts';
import { Label, type LabelLook } from '../../engine/widgets/Label.ts';

declare module '../kit/layout.ts' {
  interface Kinds {
    ColorLabel: ColorLabel;
  }
}

/**
 * A text with a colour for each corner, starting with the upper two. Callers give both corners of a pair the same
 * colour. With an empty list, the text has its own colour. Unused so far; for prices on buttons that can't be used.
 */
@registerClass('ColorLabel')
export class ColorLabel extends Label {
  protected override onLookChange(field: keyof LabelLook | null): void {
    if (this.colors?.length === 0) this.colors = null;
    else super.onLookChange(field);
  }
}
