import { type Drawing, pictureAt, registerPictures } from '../../../engine/assets/pictures.ts';
import type { Node } from '../../../engine/Node.ts';
import { Sprite } from '../../../engine/widgets/Sprite.ts';
import { addKids, type Element, type NodeProps } from '../layout.ts';
import { element, image } from './basic.ts';

/** Address of the pictures of flat mahjong tiles. The faces are named after the tile values. */
export const FLAT_TILES = 'resources://pl_pai2d';

const fileOf = (name: string) => `/art/tiles/tile-${name}.svg`;
/**
 * Size of the drawings. It is about the size at which the tiles are shown, because a drawing that is scaled down a lot
 * looks ragged.
 */
const DRAWING_SIZE = { width: 60, height: 82 };
/** The proportions of a tile on the screen. */
const TILE_SHAPE = { width: 300, height: 410 };

registerPictures({
  [`${FLAT_TILES}/bg`]: drawingOf('body'),
  [`${FLAT_TILES}/bg_bk`]: drawingOf('back'),
  [`${FLAT_TILES}/*`]: (value) => (/^\d+$/.test(value) ? faceOf(value) : null),
});

function drawingOf(name: string): Drawing {
  return { ...DRAWING_SIZE, source: fileOf(name) };
}

/** Loads the body as well, so that a face is never shown without it. */
function faceOf(value: string): Drawing {
  const { width, height } = DRAWING_SIZE;
  return {
    width,
    height,
    source: {
      files: [fileOf(value), fileOf('body')],
      // Only paints the face, because another sprite shows the body.
      paint: (canvas, [face]) => canvas.drawImage(face!, 0, 0, width, height),
    },
  };
}

/** A lying tile of this width. The sprite is its body; `tileSprites` returns what is on it. */
export function flatTile(width: number, place: NodeProps = {}): Element<'Sprite' | 'UITransform'> {
  const height = (width * TILE_SHAPE.height) / TILE_SHAPE.width;
  const size = [width, height] as const;

  const body = image(`${FLAT_TILES}/bg`, { size });
  const face = image(null, { size });
  // The mark is in the upper left corner.
  const markSize = width * 0.5;
  const mark = image(null, { size: [markSize, markSize], at: [width * -0.24, height * 0.34] });

  return element<'Sprite'>({ ...place, size }, (node) => {
    // The body is drawn by the tile's own node.
    body.build(node);
    addKids(node, { face, mark });
  });
}

/** Returns the sprites of a tile's face and of its mark. */
export function tileSprites(tile: Node): { face: Sprite; mark: Sprite } {
  return { face: tile.child('face')!.component(Sprite)!, mark: tile.child('mark')!.component(Sprite)! };
}

export function showTileFace(tile: Node, value: number): void {
  tileSprites(tile).face.picture = pictureAt(`${FLAT_TILES}/${value}`);
}
