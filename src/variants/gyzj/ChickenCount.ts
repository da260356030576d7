import { globalData } from '../../core/state/GlobalData.ts';
import type { Node } from '../../engine/Node.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { ruleValue } from '../../table/client/roomOf.ts';
import { closesAfterHand } from '../../table/families/closesAfterHand.ts';
import { mjTools } from '../../table/mjTools.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { showFlatTile } from '../../table/screens/flatTiles.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { group, screen, text } from '../../ui/kit/elements/basic.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { flatTile } from '../../ui/kit/elements/tiles.ts';
import { buildNode, fieldsOf } from '../../ui/kit/layout.ts';
import { GOLD, INK } from '../../ui/kit/palette.ts';
import { chickenName } from './chickens.ts';
import type { messages } from './messages.ts';
import { RULE } from './rule.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigamefanji: ChickenCount;
  }
}

type Result = MessageOf<typeof messages.CHICKEN_RESULT>;
type Chicken = Result['otherData'][number]['jipaiData'][number];

/**
 * Positions of the plates, by view. They cover the discards, but not the open hands, nor the opposite player's badges
 * to the left of the upper plate.
 */
const PLATE_POSITIONS = [
  [0, -104],
  [306, 40],
  [184, 200],
  [-306, 40],
] as const;
/**
 * Plates at the sides extend from their position towards the middle. Wide ones start at this distance from the middle
 * instead, to leave room for the plates there.
 */
const [SIDE_VIEWS, MIN_DISTANCE] = [[1, 3], 116];
/** Text for each value of `isTing`. */
const STATE_TEXTS = ['未叫嘴', '已叫嘴', '胡牌'];
const WON = 2;
const MAX_CHICKENS = 10;
/** How long the count is shown, in seconds: in friend rooms, after a win, and after a drawn hand. */
const DISPLAY_TIME = { friends: 7, won: 5, drawn: 3 };

const CHICKENS_PER_LINE = 5;
const CELL_SIZE = { width: 64, height: 112 };
const [STATE_HEIGHT, MARGIN] = [38, 8];
/** Scale of plates with more than one line of chickens, so that the plates don't overlap. */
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
    tile: flatTile(46, { at: [0, 22] }),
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
 * Shown once all hands are revealed: which players had a ready hand, and which chickens (bonus tiles) each player has.
 */
@window('ui_gyzj://uigamefanji', layout)
export class ChickenCount extends closesAfterHand(formOf(layout)) {
  async fill({ playerArr, otherData, siteid, isHu }: Result): Promise<void> {
    (this as ChickenCount).show();
    this.plates.removeChildren();
    const hasSeveralWinners = playerArr.filter(({ isTing }) => isTing === WON).length > 1;
    for (const { pSite, isTing } of playerArr) {
      const view = mjTools.site_2_index(pSite);
      const position = PLATE_POSITIONS[view];
      if (!position) continue;
      const node = buildNode(plate, String(pSite), this.plates);
      const { state, row } = fieldsOf(node, plate);
      const chickens = otherData[pSite]?.jipaiData.slice(0, MAX_CHICKENS) ?? [];
      const rowWidth = Math.min(CHICKENS_PER_LINE, chickens.length) * CELL_SIZE.width;
      const width = Math.max(2 * CELL_SIZE.width, rowWidth) + 2 * MARGIN;
      const height = Math.ceil(chickens.length / CHICKENS_PER_LINE) * CELL_SIZE.height;
      const scale = chickens.length > CHICKENS_PER_LINE ? CROWDED_SCALE : 1;
      const halfWidth = (scale * width) / 2;
      const [x, y] = position;
      node.setPosition(
        SIDE_VIEWS.includes(view) ? Math.sign(x) * Math.max(Math.abs(x) - halfWidth, MIN_DISTANCE + halfWidth) : x,
        y,
      );
      node.setScale(scale);
      transformOf(row).setSize(rowWidth, height);
      transformOf(node).setSize(width, height + STATE_HEIGHT + MARGIN);
      state.node.y = height / 2 + MARGIN / 2;
      // If several players have won on the same discard, the message also marks the player who discarded it as a
      // winner.
      state.text = isTing === WON && hasSeveralWinners && pSite === siteid ? '' : (STATE_TEXTS[isTing] ?? '');
      for (const chicken of chickens) addChicken(row, chicken);
    }
    await this.wait(globalData.isAmongFriends() ? DISPLAY_TIME.friends : isHu ? DISPLAY_TIME.won : DISPLAY_TIME.drawn);
    this.hide();
  }
}

function addChicken(row: Node, chicken: Chicken): void {
  const node = buildNode(cell, 'chicken', row);
  showFlatTile(node.child('tile')!, chicken.paiVal);
  const { name, times } = fieldsOf(node, cell);
  // Breaks long names into two lines.
  name.text = chickenName(chicken, ruleValue(RULE.wild) === 1).replace(/(?<=.)(?=.{3}$)/, '\n');
  times.text = chicken.paiNum > 1 ? `×${chicken.paiNum}` : '';
}
