import { pictureAt } from '../../engine/assets/pictures.ts';
import { preloadAssets } from '../../engine/assets/preloading.ts';
import { FLAT_TILES } from '../../ui/kit/elements/tiles.ts';

/** Loads the tile faces before they are needed, because a game goes on while the connection is down. */
export function preloadFaces(values: readonly number[]): void {
  void preloadAssets(...values.map((value) => pictureAt(`${FLAT_TILES}/${value}`)!));
}
