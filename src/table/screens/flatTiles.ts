import { pictureAt } from '../../engine/assets/pictures.ts';
import type { Node } from '../../engine/Node.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { FLAT_TILES } from '../../ui/kit/elements/tiles.ts';

/** Shows a value on a flat tile of the kit; 0 turns it on its face. `isMarked` makes it a wild tile. */
export function showFlatTile(tile: Node, value: number, isMarked = false): void {
  const part = (name: string) => tile.child(name)!.component(Sprite)!;
  tile.component(Sprite)!.picture = pictureAt(`${FLAT_TILES}/${value ? 'bg' : 'bg_bk'}`);
  part('face').picture = value ? pictureAt(`${FLAT_TILES}/${value}`) : null;
  part('mark').picture = isMarked ? pictureAt(`${FLAT_TILES}/flg1`) : null;
}
