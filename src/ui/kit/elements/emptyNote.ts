import type { Element, Place } from '../layout.ts';
import { INK } from '../palette.ts';
import { group, image, text } from './basic.ts';

/** The cat that sleeps where there is nothing to show yet, and a word on that. */
export function emptyNote(words: string, place: Place = {}): Element<'UITransform'> {
  return group(place, {
    cat: image('art://cat-sleeping', { at: [0, 30], size: [220, 220] }),
    text: text(words, { at: [0, -112], color: INK.faded }),
  });
}
