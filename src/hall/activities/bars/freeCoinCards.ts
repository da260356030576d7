/*
 * Builds a card from a background, a picture, a name, a red dot and two state texts. The dot and
 * the texts start hidden and are handed to `ActivityButton`, keyed by `CollectState`.
 */
import { Button } from '../../../engine/widgets/Button.ts';
import { Sprite } from '../../../engine/widgets/Sprite.ts';
import { ActivityButton } from '../../../services/activity/ActivityButton.ts';
import { CollectState } from '../../../services/activity/freeCoins.ts';
import type { ActivityKind } from '../../../services/activity/kinds.ts';
import { element, fittedImage, heading, text } from '../../../ui/kit/elements/basic.ts';
import { dot } from '../../../ui/kit/elements/marks.ts';
import { card } from '../../../ui/kit/elements/surfaces.ts';
import { buildNode, type Element } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';

/** Width and height of a card in the list of free coins. */
export const CARD_SIZE = [156, 196] as const;

/** A card for one source of free coins. Its state is shown by a red dot or a text. */
export function coinCard(
  { name, icon }: Pick<ActivityKind, 'name' | 'icon'>,
  dotName = 'redPoint',
): Element<'Button' | 'UITransform'> {
  const size = CARD_SIZE;
  // Both texts share this place, so only one may be visible at a time. The card is 196 high, so
  // its lower edge is at -98, 20 below their centre.
  const stateStyle = { at: [0, -78], color: INK.second, hidden: true } as const;
  return element<'Button'>({ size }, (node) => {
    buildNode(card({ size }, {}), 'bg', node);
    const picture = buildNode(fittedImage(`art://${icon}`, { at: [0, 28], size: [96, 96] }), 'icon', node);
    buildNode(heading(name, { at: [0, -46], align: 'center' }), 'name', node);
    const claimed = buildNode(text('已领取', stateStyle), 'get', node);
    const over = buildNode(text('已结束', stateStyle), 'finish', node);
    // The centre of the dot lies 12 from the right and upper edges: 156 / 2 - 66 and 196 / 2 - 86.
    const redDot = buildNode(dot({ at: [66, 86], hidden: true }), dotName, node);
    // The dot serves twice, as `redDot` and as the mark for `CLAIMABLE`.
    const marks = { [CollectState.CLAIMABLE]: redDot, [CollectState.CLAIMED]: claimed, [CollectState.OVER]: over };
    node.addComponent(ActivityButton, { icon: picture.component(Sprite)!, redDot, marks });
    node.addComponent(Button);
  });
}
