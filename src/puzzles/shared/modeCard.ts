/*
 * Builds the card on which a player picks a mode, and fills in its price later. `modeCard` lays
 * out the parts and makes the whole card a button, with the price hidden. `showPrice` finds the
 * price's fields through the same layout, so it needs a node that was built from `modeCard`.
 */
import type { Node } from '../../engine/Node.ts';
import { Button } from '../../engine/widgets/Button.ts';
import { type CardColors, cardSkin } from '../../hall/main/cardSkin.ts';
import { group, image, text, title, withComponent } from '../../ui/kit/elements/basic.ts';
import { fieldsOf, type NodeProps, withOwnFields } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';

interface Card {
  name: string;
  words: string;
  icon: string;
  colors: CardColors;
}

const CARD_SIZE = [216, 288] as const;

const descriptionStyle = { at: [0, -106], size: [196, 28], fit: 'shrink', fontSize: 20, color: INK.cream } as const;

/**
 * The card's lower edge is at y = -144, so the price at -166 hangs below it.
 */
const priceLayout = group(
  { at: [0, -166], hidden: true },
  {
    icon: image('art://item-energy', { at: [-22, 0], size: [34, 34] }),
    'cost@Label': text('', { at: [18, 0], fontSize: 24, weight: 900, color: INK.second }),
  },
);

/** The card of a mode: its picture, its description and its price, which `showPrice` sets. */
export function modeCard({ name, words, icon, colors }: Card, place: NodeProps = {}) {
  const parts = {
    skin: image(cardSkin(colors, ...CARD_SIZE, 96), { size: CARD_SIZE }),
    icon: image(icon, { at: [0, 46], size: [140, 140] }),
    name: title(name, { at: [0, -66], fontSize: 36 }),
    'words@Label': text(words, descriptionStyle),
    'price@': priceLayout,
  };
  // `size` comes after `place`, so a caller can't change it: the skin is painted for exactly this
  // size.
  return withOwnFields(withComponent(group({ ...place, size: CARD_SIZE }, parts), 'Button', Button));
}

/** Shows the price of a game. Nothing is shown if it is free. */
export function showPrice(card: Node, cost: number, color: string = INK.second): void {
  // A cost of 0 still writes `x0`, but into a hidden group.
  const { price, cost: costLabel } = fieldsOf(card, modeCard);
  price.active = cost > 0;
  costLabel.assign({ text: `x${cost}`, color });
}

export const COLORS = {
  red: ['#FF9A62', '#DE3B30', '#9C1722', '#5E0B18'],
  blue: ['#A8E4FF', '#3E9BEA', '#1B5FB8', '#0C2F6B'],
  gold: ['#FFE08A', '#F59B2A', '#C9590F', '#6E2A04'],
  violet: ['#E9C2FF', '#A35BE0', '#6A2BB0', '#37105F'],
  jade: ['#A6F2C8', '#2BB583', '#0F7A5A', '#064534'],
} as const satisfies Record<string, CardColors>;
