import type { Node } from '../../../../engine/Node.ts';
import { stopTweens, tween } from '../../../../engine/tween.ts';
import { showFlatTile, waitForTileFace } from '../../../../table/screens/flatTiles.ts';
import { group, image } from '../../../../ui/kit/elements/basic.ts';
import { flatTile, tileSprites } from '../../../../ui/kit/elements/tiles.ts';
import { fieldsOf } from '../../../../ui/kit/layout.ts';
import { tickDisc } from '../../../../ui/kit/skins/buttons.ts';
import { cardGlow } from '../frame/lit.ts';

/** How a tile that can be turned over looks. `missed` is a gray face, for a tile that won nothing. */
export type TileLook = 'back' | 'plain' | 'hit' | 'missed';

/** The height of a tile, as a multiple of its width. */
const TILE_ASPECT = 410 / 300;

/** A tile that is lifted from its place when it is turned over. */
export const turnableTile = (width: number) => {
  const height = width * TILE_ASPECT;
  return group(
    { size: [width, height] },
    {
      'tile@': group(
        {},
        {
          'glow@': image(cardGlow(width, height), { size: [width, height], hidden: true }),
          'body@Sprite': flatTile(width),
          // The tick is on the tile's edge, so that it isn't mistaken for a part of the face.
          'found@': image(tickDisc(26), { at: [0, height / 2 + 3], size: [26, 29], hidden: true }),
        },
      ),
    },
  );
};

export function showTile(node: Node, value: number, look: TileLook): void {
  const { tile, glow, body } = fieldsOf(node, turnableTile);
  tile.scaleX = 1;
  tile.y = 0;
  showFlatTile(body.node, look === 'back' ? 0 : value);

  const { face } = tileSprites(body.node);
  const color = look === 'missed' ? '#A89D97' : '#ffffff';
  body.color = color;
  face.color = color;

  stopTweens(glow);
  glow.active = look === 'hit';
  glow.opacity = 255;
  if (glow.active) tween(glow).to(0.8, { opacity: 110 }).to(0.8, { opacity: 255 }).forever().start();
}

/** Shows a tick on a tile of the player's hand if the player has turned over the same tile. */
export function markTile(node: Node, isFound: boolean): void {
  fieldsOf(node, turnableTile).found.active = isFound;
}

/** Lifts the tile by `lift`, turns it over and puts it down. */
export async function turnOverTile(node: Node, value: number, look: TileLook, lift = 60): Promise<void> {
  const { tile } = fieldsOf(node, turnableTile);
  const showFace = () => {
    showTile(node, value, look);
    // `showTile` has put the tile back in its place, but the animation isn't over yet.
    tile.y = lift;
    tile.scaleX = 0;
  };

  await waitForTileFace(value);
  await tween(tile).to(0.1, { y: lift, scaleX: 0 }).call(showFace).to(0.1, { scaleX: 1 }).to(0.05, { y: 0 }).ended();
}
