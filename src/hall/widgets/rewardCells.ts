import { D } from '../../core/config/D.ts';
import type { Prop } from '../../core/wire/Prop.ts';
import type { Node } from '../../engine/Node.ts';
import { Layout } from '../../engine/widgets/Layout.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import { amountOf } from '../../services/player/rewards/rewards.ts';
import { iconOf } from '../../ui/kit/elements/basic.ts';
import { ICON_SIZE, numberOf, rewardCell } from '../../ui/kit/elements/rewards.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { QUALITIES } from '../../ui/kit/palette.ts';
import { rewardSquare } from '../../ui/kit/skins/parts.ts';
import { fitPicture } from '../../ui/util/fitPicture.ts';
import { showTerm } from './dressTerm.ts';
import { qualityOf } from './itemQuality.ts';

/** Shows an item's picture in a reward cell, without stretching it. */
export async function showRewardIcon(cell: Node, url: string | undefined): Promise<void> {
  const icon = iconOf(cell);
  if (!url) {
    icon.picture = null;
    return;
  }

  // Passing null clears the picture first. Otherwise a reused cell would show the previous item with this item's amount
  // until the new picture has loaded.
  const isShown = await hub.util_ui.setStatic(icon, { url }, null);
  const side = ICON_SIZE * transformOf(cell).width;
  if (isShown) fitPicture(icon, [side, side]);
}

/** Shows an item's picture, amount, quality and duration in a reward cell. */
export function showReward(cell: Node, prop: Prop): void {
  const quality = qualityOf(prop.prop_id);
  cell.component(Sprite)!.picture = rewardSquare(quality, transformOf(cell).width);

  void showRewardIcon(cell, D.itemList[prop.prop_id]?.itemIcon);

  const darkestColor = QUALITIES[quality][3];
  numberOf(cell).assign({ text: amountOf(prop), outline: darkestColor });

  showTerm(cell, prop.prop_id);
}

/**
 * Shows one cell for each reward in a row with a layout. Cells are created as needed and reused. If the row has a fixed
 * width, they shrink until all are visible.
 */
export function showRewards(row: Node, props: readonly Prop[], side = 88): void {
  while (row.children.length < props.length) buildNode(rewardCell({ side }), 'reward', row);

  const layout = row.component(Layout);
  const hasFixedWidth = layout?.fit === false;
  if (hasFixedWidth) {
    // Find the width at which all cells fit into the row. There is one gap less than there are cells.
    const { spacingX } = layout;
    const maxCellWidth = (transformOf(row).width + spacingX) / props.length - spacingX;
    const scale = Math.min(1, maxCellWidth / side);
    for (const cell of row.children) cell.setScale(scale);
  }

  for (const [index, cell] of row.children.entries()) {
    const prop = props[index];
    cell.active = !!prop;
    if (prop) showReward(cell, prop);
  }

  // Lists fill their cells after this frame's layout pass, so without this all cells would overlap until the next
  // frame.
  layout?.arrange();
}
