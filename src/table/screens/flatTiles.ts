import { pictureAt } from '../../engine/assets/pictures.ts';
import { preloadAssets, waitForLoads } from '../../engine/assets/preloading.ts';
import type { Node } from '../../engine/Node.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { FLAT_TILES, tileSprites } from '../../ui/kit/elements/tiles.ts';
import { ownFaces } from '../table.ts';
import { MARKS, type MarkName } from '../tiles/looks.ts';

/**
 * Shows a tile as a flat picture, with its mark. The value 0 shows the back. `faces` are the tile pictures that only
 * one game has; by default, those of the open table.
 */
export function showFlatTile(tile: Node, value: number, mark: MarkName | null = null, faces = ownFaces()): void {
  const background = tile.component(Sprite)!;
  const { face, mark: markSprite } = tileSprites(tile);
  const isBack = value === 0;
  if (isBack) {
    background.picture = pictureAt(`${FLAT_TILES}/bg_bk`);
    face.picture = null;
  } else {
    const ownFace = faces?.[value];
    background.picture = pictureAt(`${FLAT_TILES}/bg`);
    face.picture = pictureAt(ownFace ? `art://tiles/tile-${ownFace}` : `${FLAT_TILES}/${value}`);
  }

  const markFile = mark && MARKS[mark].file;
  markSprite.picture = markFile ? pictureAt(`art://tiles/mark-${markFile}`) : null;
}

/**
 * Resolves when the tile's face has been loaded, so that the tile can be turned up. On a slow connection, it stops
 * waiting after a few seconds.
 */
export function waitForTileFace(value: number): Promise<void> {
  const front = pictureAt(`${FLAT_TILES}/bg`)!;
  const face = pictureAt(`${FLAT_TILES}/${value}`)!;
  return waitForLoads(preloadAssets(front, face));
}
