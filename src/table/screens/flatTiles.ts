import { arrived, awaited } from '../../engine/assets/expected.ts';
import { pictureAt } from '../../engine/assets/pictures.ts';
import type { Node } from '../../engine/Node.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { FLAT_TILES } from '../../ui/kit/elements/tiles.ts';
import { ownFaces } from '../table.ts';
import { MARKS, type MarkName } from '../tiles/looks.ts';

/**
 * Shows a value on a flat tile of the kit, with the mark that it wears on the table; 0 turns it on its face. The hall names
 * the faces of the game that it tells of.
 */
export function showFlatTile(tile: Node, value: number, mark: MarkName | null = null, faces = ownFaces()): void {
  const part = (name: string) => tile.child(name)!.component(Sprite)!;
  const own = faces?.[value];
  tile.component(Sprite)!.picture = pictureAt(`${FLAT_TILES}/${value ? 'bg' : 'bg_bk'}`);
  part('face').picture = value ? pictureAt(own ? `art://tiles/tile-${own}` : `${FLAT_TILES}/${value}`) : null;
  const file = mark && MARKS[mark].file;
  part('mark').picture = file ? pictureAt(`art://tiles/mark-${file}`) : null;
}

/** Done when a tile can be turned up: its face may never have been shown. */
export const faceReady = (value: number): Promise<void> =>
  arrived(awaited(...['bg', value].map((name) => pictureAt(`${FLAT_TILES}/${name}`)!)));
