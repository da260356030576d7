import { registerPictures } from '../../../engine/assets/pictures.ts';
import {
  begonia,
  type Canvas,
  drawBox,
  drawShape,
  radialGradient,
  verticalGradient,
  withAlpha,
} from '../../../ui/kit/brush.ts';
import { skin } from '../../../ui/kit/skin.ts';
import { BACKS, type BackName, CLOTHS, type ClothName, LIGHTS, type LightName } from '../../../ui/kit/styles.ts';

const GOLD = '#FFCD6E';
/** Width of a tile in its picture. */
const TILE_WIDTH = 54;

const stylePicture = (name: string, paint: (canvas: Canvas, width: number, height: number) => void) =>
  skin(name, () => ({ width: 132, height: 84, paint }));

/** Picture of a table cloth; null if there is none of this name. */
function deskPicture(name: string) {
  const colors = CLOTHS[name as ClothName];
  if (!colors) return null;

  return stylePicture(`style/desk/${name}`, (canvas, w, h) => {
    drawBox(canvas, 0, 0, w, h, 12, '#8A1820');
    drawBox(canvas, 5, 5, w - 10, h - 10, 8, radialGradient([0.5, 0.5, 0.7], colors[0], colors[1], colors[3]));
    drawBox(canvas, 11, 11, w - 22, h - 22, 5, GOLD, { line: 1.5, alpha: 0.7 });
    drawShape(canvas, begonia(w / 2, h / 2, 16), [0, 0, w, h], withAlpha(GOLD, 0.55), { line: 1.5 });
  });
}

/** Picture of a tile back; null if there is none of this name. */
function backPicture(name: string) {
  const colors = BACKS[name as BackName];
  if (!colors) return null;

  return stylePicture(`style/back/${name}`, (canvas, w, h) => {
    const left = (w - TILE_WIDTH) / 2;
    drawBox(canvas, 0, 0, w, h, 12, '#F3DDB0');
    drawBox(canvas, left, 6, TILE_WIDTH, h - 12, 9, '#BE9C72');
    drawBox(canvas, left + 1, 7, TILE_WIDTH - 2, h - 21, 8, verticalGradient(...colors));
    drawShape(canvas, begonia(w / 2, h / 2 - 4, 11), [0, 0, w, h], withAlpha('#ffffff', 0.5), { line: 2 });
  });
}

/** Picture of a tile surrounded by light; null if there is no light of this name. */
function lightPicture(name: string) {
  const color = LIGHTS[name as LightName];
  if (!color) return null;

  return stylePicture(`style/light/${name}`, (canvas, w, h) => {
    const left = (w - TILE_WIDTH) / 2;
    drawBox(canvas, 0, 0, w, h, 12, radialGradient([0.5, 0.5, 0.6], color, withAlpha(color, 0.8), '#2A2050'));
    drawBox(canvas, left - 4, 4, TILE_WIDTH + 8, h - 8, 11, '#FFFFFF', { alpha: 0.8 });
    drawBox(canvas, left, 8, TILE_WIDTH, h - 16, 8, verticalGradient('#FFFFFF', '#F6EBD6'));
    drawShape(canvas, begonia(w / 2, h / 2, 13), [0, 0, w, h], color, { line: 3 });
  });
}

const thunder = stylePicture('style/thunder', (canvas, w, h) => {
  drawBox(canvas, 0, 0, w, h, 12, radialGradient([0.5, 0.5, 0.6], '#7FA8FF', '#3A4AA8', '#1A1648'));
  drawShape(canvas, 'M74 6 L44 46 H62 L54 78 L90 34 H70 Z', [0, 0, w, h], verticalGradient('#FFFFFF', '#FFE27A'));
  drawShape(canvas, 'M74 6 L44 46 H62 L54 78 L90 34 H70 Z', [0, 0, w, h], '#F5A623', { line: 2 });
});

/** Pictures of table cloths, tile backs and effects that config tables refer to. */
registerPictures({
  'style://thunder': thunder,
  'style://desk-*': deskPicture,
  'style://back-*': backPicture,
  'style://light-*': lightPicture,
});
