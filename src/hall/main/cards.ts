import { Button } from '../../engine/widgets/Button.ts';
import { element, image, rich, text } from '../../ui/kit/elements/basic.ts';
import { skeleton } from '../../ui/kit/elements/figures.ts';
import { flag } from '../../ui/kit/elements/rewards.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { buildNode, type Element } from '../../ui/kit/layout.ts';
import { GOLD } from '../../ui/kit/palette.ts';
import { type CardColors, cardSkin, liveDot } from './cardSkin.ts';

interface Card {
  name: string;
  colors: CardColors;
  at: readonly [x: number, y: number];
  shape: Shape;
}

/** Size of a card, height of its name plate, scale of its picture, and font size. */
interface Shape {
  size: readonly [width: number, height: number];
  plate: number;
  picture: number;
  fontSize: number;
  /** Height of the name above the lower edge. */
  name: number;
}

const BIG: Shape = { size: [246, 292], plate: 82, picture: 1.14, fontSize: 46, name: 55 };
const SMALL: Shape = { size: [178, 214], plate: 70, picture: 0.84, fontSize: 32, name: 46 };
const TINY: Shape = { size: [119, 137], plate: 44, picture: 0.54, fontSize: 26, name: 26 };

/** The games by their row in the table of hall buttons. */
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
 * Creates all game cards. Each is named after its table row and has the children that the hall fills from the table.
 */
export function gameCards(): Record<string, Element<'Button' | 'Sprite' | 'UITransform'>> {
  return Object.fromEntries(Object.entries(CARDS).map(([id, card]) => [`btn_game_${id}`, gameCard(card)]));
}

function gameCard({ name, colors, at, shape }: Card): Element<'Button' | 'Sprite' | 'UITransform'> {
  const { size, plate, picture, fontSize } = shape;
  const [width, height] = size;
  return element<'Button' | 'Sprite'>({ at, size }, (node) => {
    image(cardSkin(colors, width, height, plate), { size }).build(node);
    buildNode(image(null, { at: [0, plate / 2 + 4], size: [200 * picture, 170 * picture] }), 'bg', node);
    buildNode(skeleton(null, { at: [0, plate / 2], hidden: true }), 'eff', node);
    const nameStyle = {
      font: 'title',
      fontSize,
      outline: colors[3],
      outlineWidth: fontSize * 0.19,
      shadow: colors[3],
    } as const;
    buildNode(
      text(name, {
        ...nameStyle,
        colors: ['#FFFFFF', '#FFF3C0', '#FFCF5C'],
        at: [0, shape.name - height / 2],
      }),
      'name',
      node,
    );
    buildNode(
      autoLayout(
        { at: [0, 19 - height / 2], hidden: true, layout: { spacingX: 7 } },
        { light: image(liveDot()), playerCount: text('', { fontSize: 20, color: '#FFF6DE' }) },
      ),
      'playerCountBg',
      node,
    );
    const newFlag = buildNode(
      flag('新', 'red', { at: [26 - width / 2, height / 2 - 25], hidden: true }),
      'newNode',
      node,
    );
    newFlag.child('text')!.name = 'Label';
    const tips = buildNode(
      element({ at: [0, plate / 2], hidden: true }, () => {}),
      'tips',
      node,
    );
    const tipStyle = { fontSize: 20, color: GOLD[0], outline: colors[3], outlineWidth: 5 } as const;
    buildNode(rich('', { ...tipStyle, size: [width - 12, 80], fit: 'wrap' }), 'label', tips);
    node.addComponent(Button);
  });
}
