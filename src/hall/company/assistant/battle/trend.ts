import { pictureAt } from '../../../../engine/assets/pictures.ts';
import type { Sprite } from '../../../../engine/widgets/Sprite.ts';
import { image } from '../../../../ui/kit/elements/basic.ts';
import { GAIN, LOSS } from '../rules/report.ts';

/** Arrow that shows whether an amount of coins has gone up or down. */
export const trend = (at: readonly [number, number]) => image('art://glyph-arrow-up', { at, size: [24, 24] });

export function showTrend(mark: Sprite, change: number): void {
  mark.node.active = change !== 0;
  mark.picture = pictureAt(change > 0 ? 'art://glyph-arrow-up' : 'art://glyph-arrow-down');
  mark.color = change > 0 ? GAIN : LOSS;
}
