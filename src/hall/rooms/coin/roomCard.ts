import { pictureAt } from '../../../engine/assets/pictures.ts';
import type { Node } from '../../../engine/Node.ts';
import { Button } from '../../../engine/widgets/Button.ts';
import { hub } from '../../../hub.ts';
import type { PrizePool } from '../../../services/rooms/prizePools.ts';
import type { RoomRow } from '../../../services/rooms/roomRows.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { group, image, text } from '../../../ui/kit/elements/basic.ts';
import { badge } from '../../../ui/kit/elements/rewards.ts';
import { live } from '../../../ui/kit/elements/rows.ts';
import { type FieldsOf, fieldsOf, make } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { litPanel } from '../../../ui/kit/skins/litPanel.ts';
import { type CardColors, cardSkin } from '../../main/cardSkin.ts';
import { hoursText, isSecondCurrency, rangeText } from './lobbyRules.ts';

export const CARD = [296, 196] as const;
const PLATE = 76;

/** From the lowest room to the highest. */
export const CARD_COLORS: readonly CardColors[] = [
  ['#8DE8B4', '#2FB488', '#0E7A5E', '#07453A'],
  ['#8FD6FF', '#3E9CE6', '#1B62B4', '#0C356E'],
  ['#D9B4FF', '#9A5CE0', '#5A2CA6', '#341566'],
  ['#FFC08A', '#EE6A3A', '#B0291E', '#5E0B18'],
  ['#FFE79A', '#F2A830', '#B4600E', '#5E2A06'],
  ['#C9C2E8', '#5E5690', '#2C2650', '#141026'],
];

const strong = { color: '#ffffff', outline: '#2A1440', outlineWidth: 6, weight: 900 } as const;
/** What a card says of the stake and of who may come in. */
export interface RoomWords {
  stake: string;
  sign: string;
  range: string;
  /** Where nobody counts the players. */
  isUncounted?: boolean;
}

const wordsOf = (row: RoomRow): RoomWords => ({
  stake: `底分 ${row.golddeposit}`,
  sign: isSecondCurrency(row) ? 'art://item-crystal' : 'art://item-coin',
  range: rangeText(row),
});

const skinOf = (level: number) => cardSkin(CARD_COLORS[level] ?? CARD_COLORS[0]!, ...CARD, PLATE);

const layout = group(
  { size: CARD },
  {
    'itemBg@Sprite': image(skinOf(0), { size: CARD }),
    'lb_name@Label': text('', { at: [0, 62], font: 'title', fontSize: 32, ...strong }),
    'lb_stake@Label': text('', { at: [0, 10], fontSize: 40, ...strong, color: '#FFF1B0' }),
    range: live(
      { at: [0, -44], layout: { spacingX: 6 } },
      {
        'goldSign@Sprite': image('art://item-coin', { size: [28, 28] }),
        'enterDesc@Label': text('', { fontSize: 24, weight: 700, color: INK.cream }),
      },
    ),
    people: live(
      { at: [0, -76], layout: { spacingX: 6 } },
      {
        'countIcon@': image('art://glyph-user', { size: [20, 20], color: '#CFE8DC' }),
        'playerCount@Label': text('', { fontSize: 20, color: '#CFE8DC' }),
      },
    ),
    'tag1@': badge('推荐', 'red', { at: [-112, 84], hidden: true }),
    'tag2@Label': text('', { at: [104, 84], fontSize: 20, weight: 700, color: '#FFF1B0' }),
    'jackPot_img@': group(
      { at: [112, -62], size: [76, 76], hidden: true },
      {
        pot: image('art://item-coin-pile', { at: [0, 8], size: [62, 62] }),
        word: badge('大奖', 'red', { at: [0, -24] }),
      },
    ),
    'sp_select@': image(litPanel(), { size: [CARD[0], CARD[1]], hidden: true }),
  },
);

/** One room of the lobby. */
export class RoomCard {
  readonly node: Node;
  row: RoomRow | null = null;
  private readonly parts: FieldsOf<typeof layout>;

  /** The jackpot of the room, if it has one. */
  private pool: PrizePool | null = null;

  constructor(parent: Node) {
    this.node = make(layout, 'room', parent);
    this.parts = fieldsOf(this.node, layout);
    this.node.addComponent(Button);
    UIEventListener.Get(this.parts.jackPot_img).Click(() => this.onClickJackPot());
  }

  setData(row: RoomRow, { stake, sign, range, isUncounted = false } = wordsOf(row)): void {
    this.row = row;
    this.node.active = true;
    this.showPool(null);
    const { itemBg, lb_name, lb_stake, goldSign, enterDesc, tag2, countIcon, playerCount } = this.parts;
    const hours = hoursText(row);
    itemBg.picture = skinOf((row.icon_url ?? row.roomlve) - 1);
    lb_name.text = row.roomname ?? '';
    lb_stake.text = stake;
    goldSign.picture = pictureAt(sign);
    enterDesc.text = range;
    tag2.text = row.logo_des ?? '';
    countIcon.active = !hours && !isUncounted;
    playerCount.text = hours ?? '';
  }

  setPlayerCount(count = 0): void {
    if (this.row && !hoursText(this.row) && count > 0) this.parts.playerCount.text = `${count}人`;
  }

  showPool(pool: PrizePool | null): void {
    this.pool = pool;
    this.parts.jackPot_img.active = !!pool;
  }

  private onClickJackPot(): void {
    const { pool, node } = this;
    if (!pool) return;
    hub.uiManager.getUiFrm('uijackpot', (form) => {
      form.show();
      form.setRootInfo(node.worldPosition, pool);
    });
  }

  setSelect(on: boolean): void {
    this.parts.sp_select.active = this.parts.tag1.active = on;
  }

  get isSelected(): boolean {
    return this.parts.sp_select.active;
  }

  hide(): void {
    this.row = null;
    this.node.active = false;
  }
}
