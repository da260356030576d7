/*
 * Draws 132 by 84 sample pictures of table cloths and tile backs. Each drawing function looks up
 * its colors by name and hands `skin` a key, a size and a paint callback. The registration at the
 * end ties both functions to address patterns.
 */
import { registerPictures } from '../../engine/assets/pictures.ts';
import { begonia, box, clear, down, out, shape } from '../../ui/kit/brush.ts';
import { skin } from '../../ui/kit/skin.ts';
import { BACKS, type BackName, CLOTHS, type ClothName } from '../../ui/kit/styles.ts';

const GOLD = '#FFCD6E';
/** Width of a tile in its picture. */
const TILE = 54;

function desk(name: string) {
  // The cast checks nothing: a name missing from `CLOTHS` yields undefined, and the result is
  // null.
  const colors = CLOTHS[name as ClothName];
  return colors
    ? skin(`style/desk/${name}`, () => ({
        width: 132,
        height: 84,
        paint: (canvas, w, h) => {
          box(canvas, 0, 0, w, h, 12, '#8A1820');
          box(canvas, 5, 5, w - 10, h - 10, 8, out([0.5, 0.5, 0.7], colors[0], colors[1], colors[3]));
          box(canvas, 11, 11, w - 22, h - 22, 5, GOLD, { line: 1.5, alpha: 0.7 });
          shape(canvas, begonia(w / 2, h / 2, 16), [0, 0, w, h], clear(GOLD, 0.55), { line: 1.5 });
        },
      }))
    : null;
}

function back(name: string) {
  const colors = BACKS[name as BackName];
  return colors
    ? skin(`style/back/${name}`, () => ({
        width: 132,
        height: 84,
        paint: (canvas, w, h) => {
          const left = (w - TILE) / 2;
          box(canvas, 0, 0, w, h, 12, '#F3DDB0');
          box(canvas, left, 6, TILE, h - 12, 9, '#BE9C72');
          // The body spans 6 to 78 of the height of 84, but the face only 7 to 70, so a brown edge
          // of 8 stays visible below it.
          box(canvas, left + 1, 7, TILE - 2, h - 21, 8, down(...colors));
          shape(canvas, begonia(w / 2, h / 2 - 4, 11), [0, 0, w, h], clear('#ffffff', 0.5), { line: 2 });
        },
      }))
    : null;
}

/** What tables name as the pictures of desks and tile backs. */
registerPictures({ 'style://desk-*': desk, 'style://back-*': back });
