import { currencyOfType } from '../../../core/config/currencies.ts';
import { format } from '../../../core/tools/numbers.ts';
import { pictureAt } from '../../../engine/assets/pictures.ts';
import type { Node } from '../../../engine/Node.ts';
import { Button } from '../../../engine/widgets/Button.ts';
import { transformOf } from '../../../engine/widgets/UITransform.ts';
import type { PrizePool } from '../../../services/rooms/prizePools.ts';
import type { RoomRow } from '../../../services/rooms/roomRows.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { showAndSetUp } from '../../../ui/forms/showForm.ts';
import { group, image, text } from '../../../ui/kit/elements/basic.ts';
import { badge, setBadge } from '../../../ui/kit/elements/marks.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { buildNode, type FieldsOf, fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { litPanel } from '../../../ui/kit/skins/litPanel.ts';
import { type CardColors, cardSkin } from '../../main/cardSkin.ts';
import { showFittedPicture } from '../../widgets/showFittedPicture.ts';
import { hoursText, rangeText } from './lobbyRules.ts';

/** Size of a coin room's card, height of the plate at its bottom, and vertical positions of its texts. */
interface Shape {
  size: readonly [width: number, height: number];
  plate: number;
  name: number;
  stake: number;
  range: number;
  people: number;
}

export const CARD_SHAPES = {
  wide: { size: [296, 196], plate: 76, name: 62, stake: 10, range: -44, people: -76 },
  /** Tall cards also have a picture. */
  tall: { size: [296, 416], plate: 150, name: 164, stake: -82, range: -140, people: -178 },
} as const satisfies Record<string, Shape>;
export type ShapeName = keyof typeof CARD_SHAPES;

/** Colors of the cards, from the lowest room to the highest. Event rooms always use the last ones. */
export const CARD_COLORS: readonly CardColors[] = [
  ['#8DE8B4', '#2FB488', '#0E7A5E', '#07453A'],
  ['#8FD6FF', '#3E9CE6', '#1B62B4', '#0C356E'],
  ['#D9B4FF', '#9A5CE0', '#5A2CA6', '#341566'],
  ['#FFC08A', '#EE6A3A', '#B0291E', '#5E0B18'],
  ['#FFE79A', '#F2A830', '#B4600E', '#5E2A06'],
  ['#C9C2E8', '#5E5690', '#2C2650', '#141026'],
];

const textStyle = { color: '#ffffff', outline: '#2A1440', outlineWidth: 6, weight: 900 } as const;
/** Texts on a card about the stake and the balance that the room accepts. */
interface RoomWords {
  stake: string;
  /** Address of the currency's icon. */
  sign: string;
  range: string;
}

const wordsOf = (row: RoomRow): RoomWords => ({
  stake: `底分 ${format(row.golddeposit, -1, 1, 2)}`,
  sign: currencyOfType(row.ruletype).icon,
  range: rangeText(row),
});

const skinOf = (colorIndex: number, { size, plate }: Shape) =>
  cardSkin(CARD_COLORS[colorIndex] ?? CARD_COLORS[0]!, ...size, plate);

const layoutOf = (shape: Shape) =>
  group(
    { size: shape.size },
    {
      'itemBg@Sprite': image(skinOf(0, shape), { size: shape.size }),
      'picture@Sprite': image(null, { at: [0, 48], size: [170, 170], hidden: shape !== CARD_SHAPES.tall }),
      'lb_name@Label': text('', { at: [0, shape.name], font: 'title', fontSize: 32, ...textStyle }),
      'lb_stake@Label': text('', { at: [0, shape.stake], fontSize: 40, ...textStyle, color: '#FFF1B0' }),
      'range@Layout': autoLayout(
        { at: [0, shape.range], layout: { spacingX: 6 } },
        {
          'goldSign@Sprite': image('art://item-coin', { size: [28, 28] }),
          'enterDesc@Label': text('', { fontSize: 24, weight: 700, color: INK.cream }),
        },
      ),
      people: autoLayout(
        { at: [0, shape.people], layout: { spacingX: 6 } },
        {
          'countIcon@': image('art://glyph-user', { size: [20, 20], color: '#CFE8DC', hidden: true }),
          'playerCount@Label': text('', { fontSize: 20, color: '#CFE8DC' }),
        },
      ),
      'logo1@Sprite': image(null, { at: [-108, shape.size[1] / 2 - 46] }),
      'logo2@Sprite': image(null, { at: [108, shape.size[1] / 2 - 46] }),
      'tag1@': badge('推荐', 'red', { at: [-112, shape.size[1] / 2 - 14], hidden: true }),
      'tag2@': badge('', 'violet', { at: [0, shape.size[1] / 2 - 14], hidden: true }),
      'jackPot_img@': group(
        { at: [112, 36 - shape.size[1] / 2], size: [76, 76], hidden: true },
        {
          pot: image('art://item-coin-pile', { at: [0, 8], size: [62, 62] }),
          word: badge('大奖', 'red', { at: [0, -24] }),
        },
      ),
      'sp_select@': image(litPanel(), { size: shape.size, hidden: true }),
    },
  );

/** Right edge of the text next to the jackpot. */
const RANGE_EDGE = 78;
/** Right edge of the tag on the right. */
const TAG_EDGE = 148;

/** Maximum size of a picture in a corner. */
const LOGO_SIZE = [66, 56] as const;

/** The level of rooms that belong to an event. */
export const EVENT_LEVEL = 8;
const EVENT_COLOR_INDEX = 5;

const isEventRoom = ({ roomlve }: RoomRow): boolean => roomlve === EVENT_LEVEL;

/** Returns the index of the card's colors: 0 for the lowest room. */
function colorIndexOf(row: RoomRow): number {
  if (isEventRoom(row)) return EVENT_COLOR_INDEX;
  return (row.icon_url ?? row.roomlve) - 1;
}

/** Returns the address of a room's picture. The higher the room, the larger the pile of coins or another currency. */
function pictureOf(row: RoomRow): string {
  if (isEventRoom(row)) return 'art://item-festival';
  const { icon: singlePiece } = currencyOfType(row.ruletype);
  const level = colorIndexOf(row);
  if (level === 1) return `${singlePiece}-some`;
  return level > 1 ? `${singlePiece}-pile` : singlePiece;
}

/** Card for a coin room in the lobby. */
export class RoomCard {
  readonly node: Node;
  row: RoomRow | null = null;
  private readonly parts: FieldsOf<typeof layoutOf>;

  /** The jackpot of the room, if it has one. */
  private pool: PrizePool | null = null;

  constructor(
    parent: Node,
    readonly shape: ShapeName = 'wide',
  ) {
    const layout = layoutOf(CARD_SHAPES[shape]);
    this.node = buildNode(layout, 'room', parent);
    this.parts = fieldsOf(this.node, layout);
    this.node.addComponent(Button);
    UIEventListener.Get(this.parts.jackPot_img).Click(() => this.onClickJackPot());
  }

  /** Shows a room. Its stake and the balance that it accepts are described by the second parameter. */
  setData(row: RoomRow, { stake, sign, range } = wordsOf(row)): void {
    this.row = row;
    this.showPool(null);
    const { parts } = this;

    parts.itemBg.picture = skinOf(colorIndexOf(row), CARD_SHAPES[this.shape]);
    if (parts.picture.node.active) parts.picture.picture = pictureAt(pictureOf(row));
    void showFittedPicture(parts.logo1, row.logoleft_url ?? '', LOGO_SIZE);
    void showFittedPicture(parts.logo2, row.logoright_url ?? '', LOGO_SIZE);

    parts.lb_name.text = row.roomname ?? '';
    parts.lb_stake.text = stake;
    parts.goldSign.picture = pictureAt(sign);
    parts.enterDesc.text = range;

    // The tag is as wide as its text, and ends at the right edge of the card.
    const defaultTag = isEventRoom(row) ? '活动' : '';
    setBadge(parts.tag2, row.logo_des || defaultTag);
    parts.tag2.x = TAG_EDGE - transformOf(parts.tag2).width / 2;

    // A room with opening hours shows them in place of the number of players.
    parts.countIcon.active = false;
    parts.playerCount.text = hoursText(row) ?? '';
  }

  setPlayerCount(count = 0): void {
    if (!this.row || hoursText(this.row) || count <= 0) return;
    this.parts.countIcon.active = true;
    this.parts.playerCount.text = `${count}人`;
  }

  showPool(pool: PrizePool | null): void {
    const { jackPot_img, range } = this.parts;
    this.pool = pool;
    jackPot_img.active = !!pool;

    // The text is centered. If there is a jackpot, a long text moves to the left so that it doesn't run under it.
    range.arrange();
    const leftOfJackpot = RANGE_EDGE - transformOf(range.node).width / 2;
    range.node.x = pool ? Math.min(0, leftOfJackpot) : 0;
  }

  private onClickJackPot(): void {
    const { pool, node } = this;
    if (!pool) return;
    showAndSetUp('uijackpot', (form) => form.setRootInfo(node.worldPosition, pool));
  }

  setSelect(isSelected: boolean): void {
    this.parts.sp_select.active = isSelected;
    this.parts.tag1.active = isSelected;
  }

  get isSelected(): boolean {
    return this.parts.sp_select.active;
  }
}
