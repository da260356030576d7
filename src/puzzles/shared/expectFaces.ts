import { awaited } from '../../engine/assets/expected.ts';
import { pictureAt } from '../../engine/assets/pictures.ts';
import { FLAT_TILES } from '../../ui/kit/elements/tiles.ts';

/** A game goes on while the line is cut: the faces come before their tiles turn up. */
export function expectFaces(values: readonly number[]): void {
  awaited(...values.map((value) => pictureAt(`${FLAT_TILES}/${value}`)!));
}
