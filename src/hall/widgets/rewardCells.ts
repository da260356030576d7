import { D } from '../../core/config/D.ts';
import type { Prop } from '../../core/wire/Prop.ts';
import type { Node } from '../../engine/Node.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { Layout } from '../../engine/widgets/Layout.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { sizeOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import { amountOf } from '../../services/player/rewards/rewards.ts';
import { rewardCell } from '../../ui/kit/elements/rewards.ts';
import { make } from '../../ui/kit/layout.ts';
import { QUALITIES } from '../../ui/kit/palette.ts';
import { rewardSquare } from '../../ui/kit/skins/parts.ts';
import { showTerm } from './dressTerm.ts';
import { qualityOf } from './itemQuality.ts';

/** Picture, amount, quality and term of an item in a cell of the kit. */
export function showReward(cell: Node, prop: Prop): void {
  const quality = qualityOf(prop.prop_id);
  cell.component(Sprite)!.picture = rewardSquare(quality, sizeOf(cell).width);
  const icon = cell.child('icon')!.component(Sprite)!;
  const url = D.itemList[prop.prop_id]?.itemIcon;
  // A cell that is used again would show another item beside this one's amount until the picture is there.
  if (url) void hub.util_ui.setStatic(icon, { url }, null);
  else icon.picture = null;
  cell
    .child('num')!
    .component(Label)!
    .assign({ text: amountOf(prop), outline: QUALITIES[quality][3] });
  showTerm(cell, prop.prop_id);
}

/**
 * One cell for each reward in a layout that orders them; cells are made as needed and used again. In a row that doesn't
 * grow with them they are as small as it takes to see all.
 */
export function showRewards(row: Node, props: readonly Prop[], side = 88): void {
  while (row.children.length < props.length) make(rewardCell({ side }), 'reward', row);
  const layout = row.component(Layout);
  const { fit = true, spacingX = 0 } = layout ?? {};
  const room = (sizeOf(row).width + spacingX) / props.length - spacingX;
  row.children.forEach((cell, i) => {
    const prop = props[i];
    cell.active = !!prop;
    if (!fit) cell.setScale(Math.min(1, room / side));
    if (prop) showReward(cell, prop);
  });
  // A list fills its cells when this frame's layouts are done: all would lie on one heap until the next.
  layout?.arrange();
}
