/*
 * Builds a tray with a row of reward cells above a single line of names, and fills both from the
 * same list. `rewardTray` creates the row and the line empty, and `showNamedRewards` finds them
 * again through `fieldsOf`, so it needs a node that was built from `rewardTray`.
 */
import type { Prop } from '../../core/wire/Prop.ts';
import type { Node } from '../../engine/Node.ts';
import { namedAmountOf } from '../../services/player/rewards/rewards.ts';
import { text } from '../../ui/kit/elements/basic.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { tray } from '../../ui/kit/elements/surfaces.ts';
import { fieldsOf, withOwnFields } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { showRewards } from './rewardCells.ts';

const CELL_SIDE = 70;

/** Tray with a row of rewards, and their names below. `showNamedRewards` fills it. */
export const rewardTray = withOwnFields((at: readonly [number, number], width: number) =>
  tray(
    { at, size: [width, 108] },
    {
      'cells@': autoLayout({ at: [0, 13], layout: { spacingX: 14 } }, {}),
      'names@Label': text('', { at: [0, -38], size: [width - 24, 26], fit: 'shrink', fontSize: 20, color: INK.second }),
    },
  ),
);

export function showNamedRewards(node: Node, props: readonly Prop[]): void {
  const { cells, names } = fieldsOf(node, rewardTray);
  // The side only matters for cells that are created now. Cells from an earlier call are reused,
  // and surplus ones are hidden.
  showRewards(cells, props, CELL_SIDE);
  // The names follow the order of the cells. Without rewards the joined text is empty.
  names.text = props.map(namedAmountOf).join('、');
}
