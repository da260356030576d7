import { D } from '../../core/config/D.ts';
import { ItemType } from '../../core/constants/items.ts';
import type { Node } from '../../engine/Node.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import { group, image, text } from '../../ui/kit/elements/basic.ts';
import { buildNode, fieldsOf } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { badgePlate } from '../../ui/kit/skins/parts.ts';

/**
 * Size of the item's picture for which the badge with the duration is designed. For other sizes the badge is scaled.
 */
const DESIGN_SIZE = 84;

/** Name of the badge's node. */
const TERM = 'term';

const termBadge = group(
  { hidden: true },
  {
    plate: image(badgePlate('red', 44, false), { size: [24, 44] }),
    'days@Label': text('', { fontSize: 18, lineHeight: 1.1, color: INK.cream }),
  },
);

/** Shows how long a skin lasts, on the left of its picture. Other items show nothing. */
export function showTerm(picture: Node, itemId: number): void {
  const isSkin = D.itemList[itemId]?.itemType === ItemType.DRESS;
  const existingBadge = picture.child(TERM);
  // If the same picture has shown a skin before, it already has a badge, which must not stay for other items.
  const needsUpdate = isSkin || !!existingBadge;
  if (!needsUpdate) return;

  const badge = existingBadge ?? buildNode(termBadge, TERM, picture);
  const { width } = transformOf(picture);
  const leftEdge = -width / 2;
  badge.setPosition(leftEdge + 0.17 * width, 0.1 * width).setScale(width / DESIGN_SIZE);

  // Hide the badge for now. `setItemDressTimeStr` shows it again if the item is a skin with a duration.
  badge.active = false;
  hub.util_ui.setItemDressTimeStr(badge, fieldsOf(badge, termBadge).days, itemId);
}
