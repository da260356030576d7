import { wordFilter } from '../../../core/text/WordFilter.ts';
import { registerClass } from '../../../engine/registry.ts';
import type { Run } from '../../../engine/text/layout.ts';
import type { Face } from '../../../engine/text/measure.ts';
import { Label, type LabelLook } from '../../../engine/widgets/Label.ts';
import type { Element } from '../layout.ts';
import { INK } from '../palette.ts';
import { element, lookOf, type With } from './basic.ts';

/** Masks banned words, because players choose their names themselves. */
@registerClass('Nick')
class Nick extends Label {
  protected override runs(face: Face): Run[] {
    return [{ text: wordFilter.doString(`${this.look.text ?? ''}`), face, color: null }];
  }
}

/** Shows a player's name, cut off if it doesn't fit the width. */
export function nick(widest: number, options: With<LabelLook> = {}): Element<'Label' | 'UITransform'> {
  return element<'Label'>(options, (node) => {
    node.addComponent(Nick, { color: INK.main, widest, ...lookOf(options) });
  });
}
