import { EntryPart } from '../../core/tools/navigation.ts';
import type { Node } from '../../engine/Node.ts';
import { Button } from '../../engine/widgets/Button.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { image, rich, surface, text, withComponent } from '../../ui/kit/elements/basic.ts';
import { skeleton } from '../../ui/kit/elements/figures.ts';
import { flag } from '../../ui/kit/elements/marks.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { type Element, withOwnFields } from '../../ui/kit/layout.ts';
import { GOLD } from '../../ui/kit/palette.ts';
import { type CardColors, cardSkin, liveDot } from './cardSkin.ts';

interface Card {
  name: string;
  colors: CardColors;
  at: readonly [x: number, y: number];
  shape: Shape;
}

interface Shape {
  size: readonly [width: number, height: number];
  /** Height of the dark plate behind the game's name. */
  plateHeight: number;
  pictureScale: number;
  fontSize: number;
  /** Distance from the card's lower edge to the middle of the game's name. */
  nameHeight: number;
}

const BIG: Shape = { size: [246, 292], plateHeight: 82, pictureScale: 1.14, fontSize: 46, nameHeight: 55 };
const SMALL: Shape = { size: [178, 214], plateHeight: 70, pictureScale: 0.84, fontSize: 32, nameHeight: 46 };
const TINY: Shape = { size: [119, 137], plateHeight: 44, pictureScale: 0.54, fontSize: 26, nameHeight: 26 };

/** The games in the hall, by the id of their row in the configuration table `btnEntry`. */
const CARDS: Record<number, Card> = {
  1: { name: '麻将', colors: ['#FF9A62', '#DE3B30', '#9C1722', '#5E0B18'], at: [-77, 84], shape: BIG },
  2: { name: '卡五星', colors: ['#A8E4FF', '#3E9BEA', '#1B5FB8', '#0C2F6B'], at: [147, 122], shape: SMALL },
  3: { name: '斗地主', colors: ['#FFE08A', '#F59B2A', '#C9590F', '#6E2A04'], at: [337, 122], shape: SMALL },
  4: { name: '掼蛋', colors: ['#E9C2FF', '#A35BE0', '#6A2BB0', '#37105F'], at: [527, 122], shape: SMALL },
  5: { name: '凑十', colors: ['#FFC6DA', '#F0628F', '#B92A62', '#5E0C32'], at: [147, -104], shape: SMALL },
  6: { name: '象棋', colors: ['#BFE6DA', '#4FA08C', '#2B6E60', '#123B33'], at: [337, -104], shape: SMALL },
  7: { name: '好友房', colors: ['#A6F2C8', '#2BB583', '#0F7A5A', '#064534'], at: [-13, -142], shape: TINY },
  10: { name: '红中血流', colors: ['#FFB4A0', '#E5483C', '#8E1520', '#4E0712'], at: [-141, -142], shape: TINY },
  8: { name: '比赛', colors: ['#F7DFA8', '#D9A452', '#A06A22', '#4A2A08'], at: [527, -104], shape: SMALL },
};

/**
 * Creates the cards of all games. Each is named after the id of its row in `btnEntry`.
 */
export function gameCards(): Record<string, Element<'Button' | 'Sprite' | 'UITransform'>> {
  const cards: Record<string, Element<'Button' | 'Sprite' | 'UITransform'>> = {};
  for (const [id, card] of Object.entries(CARDS)) cards[`btn_game_${id}`] = gameCard(card);
  return cards;
}

/** Moves the visible cards of each size to the first places for that size, so that hidden ones leave no gaps. */
export function closeGaps(cards: readonly Node[]): void {
  for (const { size } of [BIG, SMALL, TINY]) {
    const cardsOfSize = cards.filter((card) => transformOf(card).width === size[0]);
    const inReadingOrder = cardsOfSize.toSorted((a, b) => b.y - a.y || a.x - b.x);
    const places = inReadingOrder.map(({ x, y }) => [x, y] as const);
    const visibleCards = inReadingOrder.filter(({ active }) => active);
    for (const [index, card] of visibleCards.entries()) card.setPosition(...places[index]!);
  }
}

export const gameCard = withOwnFields(({ name, colors, at, shape }: Card) => {
  const { size, plateHeight, pictureScale } = shape;
  const [width, height] = size;
  // Positions start in the middle of the card.
  const [left, top, bottom] = [-width / 2, height / 2, -height / 2];
  // The picture is in the middle of the area above the name plate.
  const pictureY = plateHeight / 2;

  const card = surface(
    cardSkin(colors, width, height, plateHeight),
    { at, size },
    {
      // The game's picture, with an animated effect in front of it
      [EntryPart.PICTURE]: image(null, { at: [0, pictureY + 4], size: [200 * pictureScale, 170 * pictureScale] }),
      [EntryPart.EFFECT]: skeleton(null, { at: [0, pictureY], hidden: true }),

      // The name, and below it how many people are playing
      name: nameText(name, colors, shape),
      playerCountBg: autoLayout(
        { at: [0, bottom + 19], hidden: true, layout: { spacingX: 7 } },
        { light: image(liveDot()), 'playerCount@Label': text('', { fontSize: 20, color: '#FFF6DE' }) },
      ),

      // Hints that are only shown at times
      'newNode@': flag('新', 'red', { at: [left + 18, top - 25], hidden: true }),
      'tips@': darkPanel(
        { at: [0, pictureY], size: [width - 8, 64], hidden: true },
        { 'tip@RichText': tipText(width) },
      ),
    },
  );
  return withComponent(card, 'Button', Button);
});

function nameText(name: string, colors: CardColors, { size, fontSize, nameHeight }: Shape) {
  const [, height] = size;
  const plateColor = colors[3];
  return text(name, {
    at: [0, nameHeight - height / 2],
    font: 'title',
    fontSize,
    colors: ['#FFFFFF', '#FFF3C0', '#FFCF5C'],
    outline: plateColor,
    outlineWidth: fontSize * 0.19,
    shadow: plateColor,
  });
}

/** Text over a game's picture that says what the player's new level has unlocked. */
function tipText(cardWidth: number) {
  return rich('', { fontSize: 20, color: GOLD[0], size: [cardWidth - 16, 64], fit: 'wrap' });
}
