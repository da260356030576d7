import { globalData } from '../../core/state/GlobalData.ts';
import type { Node } from '../../engine/Node.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { Layout } from '../../engine/widgets/Layout.ts';
import { sizeOf } from '../../engine/widgets/UITransform.ts';
import { Widget } from '../../engine/widgets/Widget.ts';
import { hub } from '../../hub.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import type { mjDataBase } from '../client/mjDataBase.ts';
import { showFlatTile } from './flatTiles.ts';

/** As wide as one tile is before the player, and how high it stands there. */
const [LARGE, HEIGHT] = [120, 40];
/** Seconds in which they come, are looked at, and go to their corner. */
const [COME, SEEN, GO] = [0.2, 0.8, 0.5];
export const TURN_UP = COME + SEEN + GO;

/** The wild tiles lie in their corner. */
export function showWildRow(row: Node, values: readonly number[]): void {
  stopTweens(row);
  row.setScale(1).component(Widget)!.align();
  row.active = values.some((value) => value > 0);
  const { wildMark } = (globalData.gameData ?? {}) as Partial<mjDataBase>;
  for (const [at, tile] of row.children.entries()) {
    tile.active = (values[at] ?? 0) > 0;
    showFlatTile(tile, values[at] ?? 0, wildMark);
  }
}

/** They come to light before the player, and go to their corner: all that takes `TURN_UP`. */
export function turnUpWildRow(row: Node, values: readonly number[]): void {
  showWildRow(row, values);
  if (!row.active) return;
  row.component(Layout)!.arrange();
  const { x, y } = row;
  const { width } = sizeOf(row);
  const large = LARGE / sizeOf(row.children[0]!).width;
  const middle = (scale: number) => ({ x: (-scale * width) / 2, scale });
  row.setPosition(middle(0.6 * large).x, HEIGHT).setScale(0.6 * large);
  hub.AudioHelper.Self?.playClip(AudioName.oper_show);
  tween(row)
    .to(COME, middle(large), { ease: 'backOut' })
    .delay(SEEN)
    .call(() => hub.AudioHelper.Self?.playClip(AudioName.oper_effect))
    .to(GO, { x, y, scale: 1 }, { ease: 'quadInOut' })
    .start();
}
