import { globalData } from '../../core/state/GlobalData.ts';
import type { Node } from '../../engine/Node.ts';
import type { mjDataBase } from '../../table/client/mjDataBase.ts';
import { ofOneHand } from '../../table/families/ofOneHand.ts';
import { mjTools } from '../../table/mjTools.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { showFlatTile } from '../../table/screens/flatTiles.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { group, screen, text } from '../../ui/kit/elements/basic.ts';
import { live } from '../../ui/kit/elements/rows.ts';
import { night } from '../../ui/kit/elements/surfaces.ts';
import { flatTile } from '../../ui/kit/elements/tiles.ts';
import { fieldsOf, make } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { nameOf } from './chickens.ts';
import type { messages } from './messages.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigamefanji: ChickenCount;
  }
}

type Result = MessageOf<typeof messages, 310>;
type Chicken = Result['otherData'][number]['jipaiData'][number];

/** By view. */
const PLACES = [
  [0, -190],
  [400, 20],
  [0, 226],
  [-400, 20],
] as const;
/** By `isTing`. */
const STATES = ['未叫嘴', '已叫嘴', '胡牌'];
const WON = 2;
const MOST = 10;
/** Seconds. */
const SEEN = { friends: 7, won: 5, drawn: 3 };

const plate = night(
  { size: [460, 116] },
  {
    'state@Label': text('', { at: [0, 42], fontSize: 20, weight: 700, color: INK.sum }),
    'row@': live({ at: [0, -14], layout: { spacingX: 2 } }, {}),
  },
);
const cell = group(
  { size: [44, 76] },
  {
    tile: flatTile(34, { at: [0, 10] }),
    'name@Label': text('', { at: [0, -26], size: [44, 18], fontSize: 14, fit: 'shrink', color: INK.cream }),
  },
);
const layout = screen({ 'plates@': group({}, {}) });

/** Says when all hands lie open who was ready, and what chickens everybody has. */
@window('ui_gyzj://uigamefanji', layout)
export class ChickenCount extends ofOneHand(formOf(layout)) {
  async fill({ playerArr, otherData, siteid, isHu }: Result): Promise<void> {
    (this as ChickenCount).show();
    this.plates.removeChildren();
    const hasSeveral = playerArr.filter(({ isTing }) => isTing === WON).length > 1;
    for (const { pSite, isTing } of playerArr) {
      const place = PLACES[mjTools.site_2_index(pSite)];
      if (!place) continue;
      const node = make(plate, String(pSite), this.plates);
      node.setPosition(place[0], place[1]);
      const { state, row } = fieldsOf(node, plate);
      // Who has given several their win is one of them only by number.
      state.text = isTing === WON && hasSeveral && pSite === siteid ? '' : (STATES[isTing] ?? '');
      for (const chicken of otherData[pSite]?.jipaiData.slice(0, MOST) ?? []) addChicken(row, chicken);
    }
    await this.wait(globalData.bfID > 0 ? SEEN.friends : isHu ? SEEN.won : SEEN.drawn);
    this.hide();
  }
}

function addChicken(row: Node, chicken: Chicken): void {
  const node = make(cell, 'chicken', row);
  showFlatTile(node.child('tile')!, chicken.paiVal);
  const { wild } = (globalData.gameData as mjDataBase).board;
  fieldsOf(node, cell).name.text = `${nameOf(chicken, wild)}${chicken.paiNum > 1 ? `×${chicken.paiNum}` : ''}`;
}
