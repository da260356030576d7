import { pictureAt, registerPictures } from '../../../engine/assets/pictures.ts';
import type { Node } from '../../../engine/Node.ts';
import { Sprite } from '../../../engine/widgets/Sprite.ts';
import { transformOf } from '../../../engine/widgets/UITransform.ts';
import { type Canvas, drawDisc, drawShape, verticalGradient } from '../../../ui/kit/brush.ts';
import { element } from '../../../ui/kit/elements/basic.ts';
import { FLAT_TILES, flatTile, tileSprites } from '../../../ui/kit/elements/tiles.ts';
import type { Element, NodeProps } from '../../../ui/kit/layout.ts';
import { GOLD, LACQUER } from '../../../ui/kit/palette.ts';
import { MARKERS, NO_MARKER } from './levels/endgameData.ts';

/** Maximum width for the usual pictures of tiles. Above it, they would be blurred. */
const MAX_SMALL_WIDTH = 72;
const LARGE_TILES = 'endgame://tiles';

registerPictures({
  [`${LARGE_TILES}/*`]: (name) => ({ width: 96, height: 131, source: `/art/tiles/tile-${name}.svg` }),
  'endgame://flg2': { width: 64, height: 64, source: (canvas) => paintCorner(canvas, GOLD[1], GOLD[2], GOLD[4]) },
  'endgame://flg5': {
    width: 64,
    height: 64,
    source: (canvas) => {
      paintCorner(canvas, LACQUER[0], LACQUER[1], LACQUER[3]);
      drawDisc(canvas, 15, 19, 5, '#ffffff');
    },
  },
});

/** Paints a marker for the upper left corner of a tile. */
function paintCorner(canvas: Canvas, light: string, main: string, rim: string): void {
  const corner = 'M1 46V18Q1 5 14 5H42Z';
  drawShape(canvas, corner, [1, 5, 41, 41], verticalGradient(light, main));
  drawShape(canvas, corner, [1, 5, 41, 41], rim, { line: 2 });
}

/** A flat tile that can have a marker. `showPai2d` sets its face. */
export function pai2d(width: number, place: NodeProps = {}): Element<'Sprite' | 'UITransform'> {
  const tile = flatTile(width, place);
  if (width <= MAX_SMALL_WIDTH) return tile;
  return element<'Sprite'>(tile.place, (node) => {
    tile.build(node);
    node.component(Sprite)!.picture = pictureAt(`${LARGE_TILES}/body`);
  });
}

/** Shows a value and a marker on a tile that `pai2d` has created. */
export function showPai2d(tile: Node, value: number, marker = NO_MARKER): void {
  const { face, mark } = tileSprites(tile);
  const faces = transformOf(tile).width > MAX_SMALL_WIDTH ? LARGE_TILES : FLAT_TILES;
  face.picture = pictureAt(`${faces}/${value}`);
  const isMarked = MARKERS.some((known) => known === marker);
  mark.picture = isMarked ? pictureAt(`endgame://flg${marker}`) : null;
}
