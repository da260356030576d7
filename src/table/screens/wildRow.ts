import { globalData } from '../../core/state/GlobalData.ts';
import type { Node } from '../../engine/Node.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { Layout, usualScales } from '../../engine/widgets/Layout.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { Widget } from '../../engine/widgets/Widget.ts';
import { hub } from '../../hub.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { image } from '../../ui/kit/elements/basic.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { turnOver } from '../../ui/kit/motions.ts';
import type { mjDataBase } from '../client/mjDataBase.ts';
import { showFlatTile } from './flatTiles.ts';

/** Width and vertical position of the wild tiles while they are shown in front of the player. */
const [LARGE_WIDTH, CENTER_Y] = [120, 40];
/** How long the wild tiles take to appear, stay face down, and take to turn over, in seconds. */
const [APPEAR_TIME, COVERED_TIME, TURN_TIME] = [0.2, 0.2, 0.2];
/** How long the wild tiles then stay in front of the player, and take to move to their corner, in seconds. */
const [SHOW_TIME, MOVE_TIME] = [0.7, 0.5];
export const TURN_UP_SECONDS = APPEAR_TIME + COVERED_TIME + TURN_TIME + SHOW_TIME + MOVE_TIME;

/** Shows the wild tiles of the hand in the corner of the screen. Values of 0 stand for no tile. */
export function showWildRow(row: Node, values: readonly number[]): void {
  stopTweens(row);
  row.setScale(1).component(Widget)!.align();
  row.active = values.some((value) => value > 0);

  for (const [index, tile] of row.children.entries()) {
    const value = values[index] ?? 0;
    stopTweens(tile);
    tile.setScale(1).active = value > 0;
    showWildTile(tile, value);
  }
}

function showWildTile(tile: Node, value: number): void {
  const { wildMark } = (globalData.gameData ?? {}) as Partial<mjDataBase>;
  showFlatTile(tile, value, wildMark);
}

/**
 * Turns up the wild tiles in front of the player, then moves them to their corner, which takes `TURN_UP_SECONDS` seconds
 * in all.
 */
export function turnUpWildRow(row: Node, values: readonly number[]): void {
  showWildRow(row, values);
  if (!row.active) return;

  // The row is in its corner now, which is where it returns to.
  row.component(Layout)!.arrange();
  const { x: cornerX, y: cornerY } = row;

  // The row's position is its left end. To be centered, it starts half its width to the left of the middle.
  const rowWidth = transformOf(row).width;
  const centeredX = (scale: number) => (-scale * rowWidth) / 2;

  const largeScale = LARGE_WIDTH / transformOf(row.children[0]!).width;
  const startScale = 0.6 * largeScale;
  row.setPosition(centeredX(startScale), CENTER_Y).setScale(startScale);
  hub.AudioHelper.Self?.playClip(AudioName.oper_show);
  tween(row)
    .to(APPEAR_TIME, { x: centeredX(largeScale), scale: largeScale }, { ease: 'backOut' })
    .delay(COVERED_TIME + TURN_TIME + SHOW_TIME)
    .call(() => hub.AudioHelper.Self?.playClip(AudioName.oper_effect))
    .to(MOVE_TIME, { x: cornerX, y: cornerY, scale: 1 }, { ease: 'quadInOut' })
    .start();

  for (const [index, tile] of row.children.entries()) {
    if (tile.active) turnUpWildTile(tile, values[index]!);
  }
}

/** Shows a tile face down, and turns it over once the row has appeared. */
function turnUpWildTile(tile: Node, value: number): void {
  showFlatTile(tile, 0);
  // Keeps the other tile in its place while this one gets narrower.
  usualScales.set(tile, { scaleX: 1, scaleY: 1 });

  const showFace = () => {
    showWildTile(tile, value);
    flash(tile);
  };

  tween(tile)
    .delay(APPEAR_TIME + COVERED_TIME)
    .call(() => void turnOver(tile, showFace, TURN_TIME))
    .start();
}

/** Lets a light shine on a tile for a moment. */
function flash(tile: Node): void {
  const size = 2 * transformOf(tile).width;
  const light = buildNode(image('art://light-glow', { size: [size, size], glow: true }), 'light', tile);
  tween(light)
    .to(0.5, { opacity: 0 })
    .call(() => light.destroy())
    .start();
}
