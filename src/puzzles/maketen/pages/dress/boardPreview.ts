import type { Sprite } from '../../../../engine/widgets/Sprite.ts';
import { fieldPicture } from '../../../../ui/kit/skins/field.ts';
import { backPicture, clothPicture } from '../../../shared/pictures.ts';
import { TileView } from '../../board/TileView.ts';
import type { DressRow } from '../../c10ttlDressConfig.ts';
import { BAMBOO, CHARACTERS } from '../../rules/tiles.ts';

const [COLUMNS, ROWS] = [9, 4];
const STEP = { x: 63, y: 80 };
const VALUES = [...BAMBOO, ...CHARACTERS];

/** Shows what a board looks like with a skin. */
export class BoardPreview {
  private readonly tiles: TileView[];

  constructor(
    private readonly cloth: Sprite,
    private readonly field: Sprite,
  ) {
    this.tiles = Array.from({ length: COLUMNS * ROWS }, (_, at) => {
      const view = new TileView(field.node);
      const [column, row] = [at % COLUMNS, Math.floor(at / COLUMNS)];
      view.node.setPosition((column - (COLUMNS - 1) / 2) * STEP.x, ((ROWS - 1) / 2 - row) * STEP.y);
      return view;
    });
  }

  /** The first row is face up; with `areAllUp` all tiles are. */
  show({ cloth, back }: DressRow, areAllUp: boolean): void {
    this.cloth.picture = clothPicture(cloth);
    this.field.picture = fieldPicture(cloth);
    const picture = backPicture(back);
    for (const [at, view] of this.tiles.entries()) {
      const value = VALUES[(at * 7) % VALUES.length]!;
      view.align({ value, isUp: areAllUp || at < COLUMNS, isLooked: false }, picture);
    }
  }
}
