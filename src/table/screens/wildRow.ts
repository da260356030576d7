import { globalData } from '../../core/state/GlobalData.ts';
import type { Node } from '../../engine/Node.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { Layout } from '../../engine/widgets/Layout.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { Widget } from '../../engine/widgets/Widget.ts';
import { hub } from '../../hub.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import type { mjDataBase } from '../client/mjDataBase.ts';
import { showFlatTile } from './flatTiles.ts';

/** Width and vertical position of the wild tiles while they are shown in front of the player. */
const [LARGE_WIDTH, CENTER_Y] = [120, 40];
/**
 * How long the wild tiles take to appear, stay in front of the player, and take to move to their corner, in seconds.
 */
const [APPEAR_TIME, SHOW_TIME, MOVE_TIME] = [0.2, 0.8, 0.5];
export const TURN_UP_SECONDS = APPEAR_TIME + SHOW_TIME + MOVE_TIME;

/** Shows the wild tiles of the hand in the corner of the screen. Values of 0 stand for no tile. */
export function showWildRow(row: Node, values: readonly number[]): void {
  stopTweens(row);
  row.setScale(1).component(Widget)!.align();
  row.active = values.some((value) => value > 0);

  const { wildMark } = (globalData.gameData ?? {}) as Partial<mjDataBase>;
  for (const [index, tile] of row.children.entries()) {
    const value = values[index] ?? 0;
    tile.active = value > 0;
    showFlatTile(tile, value, wildMark);
  }
}

/**
 * Shows the wild tiles in front of the player, then moves them to their corner, which takes `TURN_UP_SECONDS` seconds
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
    .delay(SHOW_TIME)
    .call(() => hub.AudioHelper.Self?.playClip(AudioName.oper_effect))
    .to(MOVE_TIME, { x: cornerX, y: cornerY, scale: 1 }, { ease: 'quadInOut' })
    .start();
}
