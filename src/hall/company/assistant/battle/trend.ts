import { pictureAt } from '../../../../engine/assets/pictures.ts';
import type { Sprite } from '../../../../engine/widgets/Sprite.ts';
import { image } from '../../../../ui/kit/elements/basic.ts';
import { GAIN_COLOR, LOSS_COLOR } from '../rules/report.ts';

/** Arrow that shows whether an amount of coins has gone up or down. */
export const trendArrow = (at: readonly [number, number]) => image('art://glyph-arrow-up', { at, size: [24, 24] });

export function showTrend(arrow: Sprite, change: number): void {
  arrow.node.active = change !== 0;
  arrow.picture = pictureAt(change > 0 ? 'art://glyph-arrow-up' : 'art://glyph-arrow-down');
  arrow.color = change > 0 ? GAIN_COLOR : LOSS_COLOR;
}
