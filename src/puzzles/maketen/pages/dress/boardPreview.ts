import type { Sprite } from '../../../../engine/widgets/Sprite.ts';
import { fieldPicture } from '../../../../ui/kit/skins/field.ts';
import { backPicture, clothPicture } from '../../../shared/pictures.ts';
import { TileView } from '../../board/TileView.ts';
import type { DressRow } from '../../c10ttlDressConfig.ts';
import { BAMBOO, CHARACTERS } from '../../rules/tiles.ts';

const [COLUMNS, ROWS] = [9, 4];
/** The board is a little to the right of the center, and two tiles that are face down are to the left of it. */
const FIELD_X = 42;
const SINGLE_TILES = { x: -302, y: [48, -48] };
const CELL_SIZE = { x: 63, y: 80 };
const TILE_VALUES = [...BAMBOO, ...CHARACTERS];

/** Shows what a board looks like with a skin. */
export class BoardPreview {
  private readonly tiles: TileView[];
  private readonly singleTiles: TileView[];

  constructor(
    private readonly cloth: Sprite,
    private readonly field: Sprite,
  ) {
    this.tiles = Array.from({ length: COLUMNS * ROWS }, (_, index) => {
      const view = new TileView(field.node);
      const [column, row] = [index % COLUMNS, Math.floor(index / COLUMNS)];
      view.node.setPosition((column - (COLUMNS - 1) / 2) * CELL_SIZE.x, ((ROWS - 1) / 2 - row) * CELL_SIZE.y);
      return view;
    });

    field.node.x = FIELD_X;
    this.singleTiles = SINGLE_TILES.y.map((y) => {
      const view = new TileView(cloth.node);
      view.node.setPosition(SINGLE_TILES.x, y);
      return view;
    });
  }

  /** Shows the cloth with two tiles that are face down and, if wanted, a board with all tiles face up. */
  show({ cloth, back }: DressRow, isBoardShown: boolean): void {
    this.cloth.picture = clothPicture(cloth);
    this.field.picture = fieldPicture(cloth);
    this.field.node.active = isBoardShown;

    const picture = backPicture(back);
    for (const view of this.singleTiles) view.showTile({ value: 0, isUp: false, isLooked: false }, picture);
    for (const [index, view] of this.tiles.entries()) {
      // Take every seventh value, so that neighboring tiles look different.
      const value = TILE_VALUES[(index * 7) % TILE_VALUES.length]!;
      view.showTile({ value, isUp: true, isLooked: false }, picture);
    }
  }
}
