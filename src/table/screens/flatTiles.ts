import { pictureAt } from '../../engine/assets/pictures.ts';
import { preloadAssets, waitForLoads } from '../../engine/assets/preloading.ts';
import type { Node } from '../../engine/Node.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { FLAT_TILES } from '../../ui/kit/elements/tiles.ts';
import { ownFaces } from '../table.ts';
import { MARKS, type MarkName } from '../tiles/looks.ts';

/**
 * Shows a value on a flat tile, with the mark that it has on the table; 0 shows the back. The hall passes the `faces`
 * of the game that it shows.
 */
export function showFlatTile(tile: Node, value: number, mark: MarkName | null = null, faces = ownFaces()): void {
  const spriteOf = (name: string) => tile.child(name)!.component(Sprite)!;
  const ownFace = faces?.[value];
  tile.component(Sprite)!.picture = pictureAt(`${FLAT_TILES}/${value ? 'bg' : 'bg_bk'}`);
  spriteOf('face').picture = value
    ? pictureAt(ownFace ? `art://tiles/tile-${ownFace}` : `${FLAT_TILES}/${value}`)
    : null;
  const file = mark && MARKS[mark].file;
  spriteOf('mark').picture = file ? pictureAt(`art://tiles/mark-${file}`) : null;
}

/** Resolves when the tile's face has been loaded, so that the tile can be turned up. */
export const waitForTileFace = (value: number): Promise<void> =>
  waitForLoads(preloadAssets(...['bg', value].map((name) => pictureAt(`${FLAT_TILES}/${name}`)!)));
