/*
 * Describes pictures for the table that are painted by code: its cloth, the backs of tiles and the
 * frame of a target cell. Each function hands `skin` a key and a recipe with a size and a painter.
 * The key of a cloth or a back includes its name, which keeps the variants apart.
 */
import type { Picture } from '../../engine/Picture.ts';
import { begonia, drawBox, drawShape, radialGradient, verticalGradient, withAlpha } from '../../ui/kit/brush.ts';
import { GOLD } from '../../ui/kit/palette.ts';
import { skin } from '../../ui/kit/skin.ts';
import { BACKS, type BackName, CLOTHS, type ClothName } from '../../ui/kit/styles.ts';

/** The table's cloth. Its colors are soft enough to be painted at a small size and scaled up. */
export const clothPicture = (name: ClothName): Picture =>
  skin(`ten/cloth/${name}`, () => ({
    width: 320,
    height: 180,
    paint: (canvas, w, h) => drawBox(canvas, 0, 0, w, h, 0, radialGradient([0.5, 0.5, 0.6], ...CLOTHS[name])),
  }));

export const backPicture = (name: BackName): Picture =>
  skin(`ten/back/${name}`, () => ({
    width: 60,
    height: 82,
    paint: (canvas, w, h) => {
      // Each layer ends higher than the last, at y = 82, 78 and 73, so a brown and a cream strip
      // stay visible as the tile's lower edge.
      drawBox(canvas, 0, 0, w, h, 9, '#8E6A42');
      drawBox(canvas, 1, 1, w - 2, h - 5, 8, '#F6E7C4');
      drawBox(canvas, 1, 1, w - 2, h - 10, 8, verticalGradient(...BACKS[name]));
      drawBox(canvas, 6, 6, w - 12, h - 20, 5, '#ffffff', { line: 1.2, alpha: 0.35 });
      // The flower's center, y = 37, is the middle of the colored area, not of the whole picture.
      drawShape(canvas, begonia(w / 2, h / 2 - 4, 12), [0, 0, w, h], withAlpha('#ffffff', 0.5), { line: 2 });
    },
  }));

/** The frame around the cell where a tile would land. */
export const targetPicture = (): Picture =>
  skin('ten/target', () => ({
    width: 66,
    height: 86,
    paint: (canvas, w, h) => {
      drawBox(canvas, 2, 2, w - 4, h - 4, 11, GOLD[1], { alpha: 0.25 });
      drawBox(canvas, 2, 2, w - 4, h - 4, 11, GOLD[0], { line: 3.5 });
    },
  }));
