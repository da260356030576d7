import type { Sprite } from '../../../../engine/widgets/Sprite.ts';
import { fieldPicture } from '../../../../ui/kit/skins/field.ts';
import { backPicture, clothPicture } from '../../../shared/pictures.ts';
import { TileView } from '../../board/TileView.ts';
import type { DressRow } from '../../c10ttlDressConfig.ts';
import { BAMBOO, CHARACTERS } from '../../rules/tiles.ts';

const [COLUMNS, ROWS] = [9, 4];
const CELL_SIZE = { x: 63, y: 80 };
const TILE_VALUES = [...BAMBOO, ...CHARACTERS];

/** Shows what a board looks like with a skin. */
export class BoardPreview {
  private readonly tiles: TileView[];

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
  }

  /** Shows the board with only the first row face up, or with all tiles face up. */
  show({ cloth, back }: DressRow, areAllUp: boolean): void {
    this.cloth.picture = clothPicture(cloth);
    this.field.picture = fieldPicture(cloth);

    const picture = backPicture(back);
    for (const [index, view] of this.tiles.entries()) {
      // Take every seventh value, so that neighboring tiles look different.
      const value = TILE_VALUES[(index * 7) % TILE_VALUES.length]!;
      const isInFirstRow = index < COLUMNS;
      view.showTile({ value, isUp: areAllUp || isInFirstRow, isLooked: false }, picture);
    }
  }
}
