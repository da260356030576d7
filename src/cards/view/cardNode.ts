import { pictureAt } from '../../engine/assets/pictures.ts';
import type { Node } from '../../engine/Node.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { image } from '../../ui/kit/elements/basic.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import type { CardId } from '../rules/cardIds.ts';
import { CARD_SIZES, type CardSize, cardAddress } from './cardPictures.ts';

/** Marks on a card: for the landlord, for an open hand, and for a wild card. */
export type pokerCardFlag = 'dz' | 'mp' | 'lai';
const FLAGS: Record<pokerCardFlag, string> = {
  dz: 'art://cards/corner-dizhu',
  mp: 'art://cards/corner-ming',
  lai: 'art://tiles/mark-lai',
};

const SHADED_TINT = '#8d8798';
const NORMAL_TINT = '#ffffff';

/** Creates a card in one of the sizes; `COVERED` shows its back. */
export function cardNode(parent: Node, size: CardSize, id: CardId, at: readonly [number, number] = [0, 0]): Node {
  return buildNode(image(cardAddress(size, id), { at, size: CARD_SIZES[size] }), String(id), parent);
}

export function setCardPicture(card: Node, size: CardSize, id: CardId): void {
  card.component(Sprite)!.picture = pictureAt(cardAddress(size, id));
}

/** Updates the marks on a card: adds those in `flags` and removes all others. */
export function setPokerFlags(card: Node, size: CardSize, flags: readonly pokerCardFlag[]): void {
  for (const markNode of [...card.children]) {
    const isStillSet = flags.includes(markNode.name as pokerCardFlag);
    if (!isStillSet) markNode.destroy();
  }

  for (const flag of flags) {
    const isShown = !!card.child(flag);
    if (!isShown) addMark(card, size, flag);
  }
}

/** Adds a mark to a card: at the bottom left for a wild card, otherwise at the top right. */
export function addMark(card: Node, size: CardSize, flag: pokerCardFlag): void {
  const [width, height] = CARD_SIZES[size];
  const side = width * 0.46;

  if (flag === 'lai') {
    // This mark must be in the strip that stays visible under the next card.
    const bottomLeft = [-width / 2 + side * 0.4, -height / 2 + side * 0.46] as const;
    buildNode(image(FLAGS[flag], { at: bottomLeft, size: [side * 0.78, side * 0.78] }), flag, card);
    return;
  }

  const topRight = [(width - side) / 2, (height - side) / 2] as const;
  buildNode(image(FLAGS[flag], { at: topRight, size: [side, side] }), flag, card);
}

/** Darkens a card, for example because it is touched or can't be chosen, or shows it normally again. */
export function setMask(card: Node, isShaded: boolean): void {
  card.tint = isShaded ? SHADED_TINT : NORMAL_TINT;
}
