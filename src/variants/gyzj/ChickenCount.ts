import { globalData } from '../../core/state/GlobalData.ts';
import type { Node } from '../../engine/Node.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { currentOptions } from '../../table/client/roomOf.ts';
import { closesAfterHand } from '../../table/families/closesAfterHand.ts';
import { mjTools } from '../../table/mjTools.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { showFlatTile } from '../../table/screens/flatTiles.ts';
import { isOnPhone } from '../../table/screens/SeatPlace.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { group, screen, text } from '../../ui/kit/elements/basic.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { flatTile } from '../../ui/kit/elements/tiles.ts';
import { buildNode, fieldsOf } from '../../ui/kit/layout.ts';
import { GOLD, INK } from '../../ui/kit/palette.ts';
import { type CountedChicken, chickenName } from './chickens.ts';
import type { messages } from './messages.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigamefanji: ChickenCount;
  }
}

type Result = MessageOf<typeof messages.CHICKEN_RESULT>;

/**
 * Positions of the plates that list each player's chickens (bonus tiles), by view. The plates may cover discards, but
 * not revealed hands or the opposite player's badges.
 */
const PLATE_POSITIONS = [
  [0, -104],
  [306, 40],
  [184, 200],
  [-306, 40],
] as const;
/** How much lower the other players' plates are on phones, where the opposite player's badges are larger. */
const OFFSET_ON_PHONE = 47;
/**
 * Minimum distance between the plate of a player at the side and the middle of the screen. It leaves room for the
 * plates at the top and the bottom.
 */
const MIN_DISTANCE = 116;
const SIDE_VIEWS = [1, 3];
/** Value of `isTing` for a winner. */
const WON = 2;
/** Text for each value of `isTing`, which says whether a player had a ready hand or has won. */
const STATE_TEXTS = ['未叫嘴', '已叫嘴', '胡牌'];
/** How many chickens (bonus tiles) a plate shows at most. */
const MAX_CHICKENS = 10;
/** How long the window is shown, in seconds: in friend rooms, and in other rooms after a win or a draw. */
const DISPLAY_TIME = { friends: 7, won: 5, drawn: 3 };

const CHICKENS_PER_LINE = 5;
const CELL_SIZE = { width: 64, height: 112 };
const [STATE_HEIGHT, MARGIN] = [38, 8];
/** Scale of plates with more than one line of chickens (bonus tiles), so that the plates don't overlap. */
const CROWDED_SCALE = 0.76;

const plate = darkPanel(
  {},
  {
    'state@Label': text('', { fontSize: 24, weight: 700, color: INK.sum }),
    'row@': autoLayout({ at: [0, -STATE_HEIGHT / 2], layout: { kind: 'grid' } }, {}),
  },
);
const cell = group(
  { size: [CELL_SIZE.width, CELL_SIZE.height] },
  {
    'tile@': flatTile(46, { at: [0, 22] }),
    'times@Label': text('', {
      at: [14, 4],
      fontSize: 24,
      weight: 900,
      color: GOLD[1],
      outline: '#2A1440',
      outlineWidth: 4,
    }),
    'name@Label': text('', { at: [0, -32], fontSize: 18, lineHeight: 1.05, color: INK.cream }),
  },
);
const layout = screen({ 'plates@': group({}, {}) });

/**
 * Window shown once all hands are revealed. It lists which players had a ready hand, and which chickens (bonus tiles)
 * each player has.
 */
@window('ui_gyzj://uigamefanji', layout)
export class ChickenCount extends closesAfterHand(formOf(layout)) {
  async fill(result: Result): Promise<void> {
    (this as ChickenCount).show();
    this.plates.removeChildren();

    for (const { pSite } of result.playerArr) {
      const chickens = result.otherData[pSite]?.jipaiData.slice(0, MAX_CHICKENS) ?? [];
      addPlate(this.plates, pSite, stateText(result, pSite), chickens);
    }

    await this.wait(displayTime(result));
    this.hide();
  }
}

function displayTime({ isHu }: Result): number {
  if (globalData.isAmongFriends()) return DISPLAY_TIME.friends;
  return isHu ? DISPLAY_TIME.won : DISPLAY_TIME.drawn;
}

/** Says whether a player has won or had a ready hand. */
function stateText({ playerArr, siteid: discarder }: Result, seat: Seat): string {
  const state = playerArr.find(({ pSite }) => pSite === seat)!.isTing;
  const winnerCount = playerArr.filter(({ isTing }) => isTing === WON).length;

  // If several players have won on the same discard, the message also marks the player who discarded it as a winner.
  const isWrongWinner = state === WON && winnerCount > 1 && seat === discarder;
  return isWrongWinner ? '' : (STATE_TEXTS[state] ?? '');
}

/** Adds the plate of a player. Its size depends on the number of chickens (bonus tiles). */
function addPlate(plates: Node, seat: Seat, playerState: string, chickens: readonly CountedChicken[]): void {
  const view = mjTools.site_2_index(seat);
  if (!PLATE_POSITIONS[view]) return;

  const node = buildNode(plate, String(seat), plates);
  const { state, row } = fieldsOf(node, plate);

  // The chickens are shown in lines.
  const columnCount = Math.min(CHICKENS_PER_LINE, chickens.length);
  const lineCount = Math.ceil(chickens.length / CHICKENS_PER_LINE);
  const rowWidth = columnCount * CELL_SIZE.width;
  const rowHeight = lineCount * CELL_SIZE.height;
  transformOf(row).setSize(rowWidth, rowHeight);

  // The plate surrounds them, and has room for the player's state above. Even without chickens, the state must fit.
  const plateWidth = Math.max(2 * CELL_SIZE.width, rowWidth) + 2 * MARGIN;
  const plateHeight = rowHeight + STATE_HEIGHT + MARGIN;
  const scale = lineCount > 1 ? CROWDED_SCALE : 1;
  transformOf(node).setSize(plateWidth, plateHeight);
  node.setScale(scale);
  node.setPosition(...platePosition(view, scale * plateWidth));

  state.node.y = rowHeight / 2 + MARGIN / 2;
  state.text = playerState;
  for (const chicken of chickens) addChicken(row, chicken);
}

/** Returns the position of the middle of a plate. The middle of the screen is at (0, 0). */
function platePosition(view: number, width: number): [x: number, y: number] {
  const [x, usualY] = PLATE_POSITIONS[view]!;
  const isLower = isOnPhone() && view !== 0;
  const y = isLower ? usualY - OFFSET_ON_PHONE : usualY;

  const isAtSide = SIDE_VIEWS.includes(view);
  if (!isAtSide) return [x, y];

  // At the left and right side, `x` is the plate's outer edge. A plate so wide that it would come too close to the
  // middle of the screen is moved outwards.
  const usualDistance = Math.abs(x) - width / 2;
  const minDistance = MIN_DISTANCE + width / 2;
  const distance = Math.max(usualDistance, minDistance);

  return [Math.sign(x) * distance, y];
}

function addChicken(row: Node, chicken: CountedChicken): void {
  const node = buildNode(cell, 'chicken', row);
  const { tile, name, times } = fieldsOf(node, cell);
  const hasWildTile = currentOptions(4133).wild === 1;

  showFlatTile(tile, chicken.paiVal);
  name.text = breakLongName(chickenName(chicken, hasWildTile));
  times.text = chicken.paiNum > 1 ? `×${chicken.paiNum}` : '';
}

/** If a name has more than three characters, moves the last three to a second line. */
const breakLongName = (name: string) => (name.length > 3 ? `${name.slice(0, -3)}\n${name.slice(-3)}` : name);
