import type { LabelLook } from '../../../engine/widgets/Label.ts';
import type { Element } from '../layout.ts';
import { INK } from '../palette.ts';
import { group, image, lookOf, text, type With } from './basic.ts';

/** A sleeping cat with a text, shown where there is nothing yet. */
export function emptyNote(message: string, options: With<LabelLook> = {}): Element<'UITransform'> {
  return group(options, {
    cat: image('art://cat-sleeping', { at: [0, 30], size: [220, 220] }),
    text: text(message, { at: [0, -112], color: INK.faded, ...lookOf(options) }),
  });
}
