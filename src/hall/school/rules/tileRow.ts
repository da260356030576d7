import { globalData } from '../../../core/state/GlobalData.ts';
import type { Node } from '../../../engine/Node.ts';
import { showFlatTile } from '../../../table/screens/flatTiles.ts';
import { wildMarkOf } from '../../../table/table.ts';
import type { OwnFaces } from '../../../table/tileFaces.ts';
import type { MarkName } from '../../../table/tiles/looks.ts';
import { repeat } from '../../../ui/kit/elements/repeat.ts';
import { flatTile } from '../../../ui/kit/elements/tiles.ts';

interface Tile {
  paiVal: number;
  paiflg: number;
}

const FACE_DOWN_FLAG = 10;
const WILD_FLAG = 1;
const OTHER_WILD_FLAG = 2;
/** Highest flag with a meaning of its own. Higher ones mark other kinds of wild tiles, except for `UNMARKED_FLAG`. */
const MAX_KNOWN_FLAG = 10;
const UNMARKED_FLAG = 66;
/** Highest value that a tile can have. Tiles with a higher value are shown face down. */
const MAX_TILE_VALUE = 100;

export interface TileStyle {
  /** The tile faces that only this game has. */
  faces: OwnFaces;
  wildMark: MarkName;
}

/** Returns how a game's tiles look. Its table doesn't have to be open. */
export const tileStyleOf = (gameId: number): TileStyle => ({
  faces: globalData.getMjconfig(gameId)?.faces ?? {},
  wildMark: wildMarkOf(gameId),
});

/** Whether a tile of an example hand is face down: if its flag says so, or if no tile has this value. */
export const isFaceDown = (value: number, flag: number): boolean => value > MAX_TILE_VALUE || flag === FACE_DOWN_FLAG;

/** Shows a tile of an example hand. */
export function showTile(node: Node, value: number, flag: number, { faces, wildMark }: TileStyle): void {
  const marks: Partial<Record<number, MarkName>> = { [WILD_FLAG]: wildMark, [OTHER_WILD_FLAG]: 'pi' };
  if (isFaceDown(value, flag)) showFlatTile(node, 0, null, faces);
  else showFlatTile(node, value, marks[flag], faces);
}

/** Shows tiles of a game next to each other. For null, a gap is left. */
export function showTiles(row: Node, width: number, tiles: readonly (Tile | null)[], gameId: number): void {
  const style = tileStyleOf(gameId);
  row.active = tiles.length > 0;
  repeat(row, flatTile(width), tiles, (node, tile) => {
    node.opacity = tile ? 255 : 0;
    if (!tile) return;

    // There are many flags for other kinds of wild tiles, but all of these tiles have the same mark.
    const { paiVal: value, paiflg: flag } = tile;
    const isOtherWildTile = flag > MAX_KNOWN_FLAG && flag !== UNMARKED_FLAG;
    const shownFlag = isOtherWildTile ? OTHER_WILD_FLAG : flag;
    showTile(node, value, shownFlag, style);
  });
}
