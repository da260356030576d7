import { registerPictures } from '../../engine/assets/pictures.ts';
import { begonia, box, clear, down, out, shape } from '../../ui/kit/brush.ts';
import { skin } from '../../ui/kit/skin.ts';

/** Cloths from the middle out. */
const DESKS: Record<string, readonly [string, string, string]> = {
  blue: ['#2C7C92', '#1C5B7E', '#101F48'],
  green: ['#4FA07A', '#1F7350', '#0B3A2A'],
  red: ['#B85A5A', '#8A2A36', '#3E0C1A'],
  violet: ['#8568B8', '#51358A', '#21123F'],
};

/** Tile backs from top to bottom. */
const BACKS: Record<string, readonly [string, string]> = {
  jade: ['#3CCB96', '#0C6249'],
  blue: ['#6FB6F2', '#164C96'],
  red: ['#F0705A', '#8B121D'],
  gold: ['#FFDF7A', '#B86412'],
};

const GOLD = '#FFCD6E';
/** Width of a tile in its picture. */
const TILE = 54;

function desk(name: string) {
  const colors = DESKS[name];
  return colors
    ? skin(`style/desk/${name}`, () => ({
        width: 132,
        height: 84,
        paint: (canvas, w, h) => {
          box(canvas, 0, 0, w, h, 12, '#8A1820');
          box(canvas, 5, 5, w - 10, h - 10, 8, out([0.5, 0.5, 0.7], ...colors));
          box(canvas, 11, 11, w - 22, h - 22, 5, GOLD, { line: 1.5, alpha: 0.7 });
          shape(canvas, begonia(w / 2, h / 2, 16), [0, 0, w, h], clear(GOLD, 0.55), { line: 1.5 });
        },
      }))
    : null;
}

function back(name: string) {
  const colors = BACKS[name];
  return colors
    ? skin(`style/back/${name}`, () => ({
        width: 132,
        height: 84,
        paint: (canvas, w, h) => {
          const left = (w - TILE) / 2;
          box(canvas, 0, 0, w, h, 12, '#F3DDB0');
          box(canvas, left, 6, TILE, h - 12, 9, '#BE9C72');
          box(canvas, left + 1, 7, TILE - 2, h - 21, 8, down(...colors));
          shape(canvas, begonia(w / 2, h / 2 - 4, 11), [0, 0, w, h], clear('#ffffff', 0.5), { line: 2 });
        },
      }))
    : null;
}

/** What tables name as the pictures of desks and tile backs. */
registerPictures({ 'style://desk-*': desk, 'style://back-*': back });
