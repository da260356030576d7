import { globalData } from '../../../core/state/GlobalData.ts';
import { tableData } from '../../../core/state/openTable.ts';
import type { HandResult } from '../../../core/wire/hall/coinRooms.ts';
import type { Node } from '../../../engine/Node.ts';
import { handResult } from '../../../table/families/handResult.ts';
import { showFlatTile } from '../../../table/screens/flatTiles.ts';
import { uiGamediss } from '../../../table/screens/uiGamediss.ts';
import { text } from '../../../ui/kit/elements/basic.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { tray } from '../../../ui/kit/elements/surfaces.ts';
import { flatTile } from '../../../ui/kit/elements/tiles.ts';
import { buildNode } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { resultOf } from '../resultOf.ts';
import { bountyData } from './bountyData.ts';

const TILE_WIDTH = 38;
/** Name of the node that `addBounties` adds. */
const BOUNTIES = 'bounties';

/** Positions in the settlement. With only three players, the list of bounty tiles fits in place of a fourth row. */
const [ROWS_Y, BOUNTIES_Y] = [170, -158];

/**
 * Lists the tiles that had a bounty (which doubles a win) in this hand. Those added by the win are listed separately.
 */
function addBounties(parent: Node, y: number): void {
  const { xuanshangl_pai: bounties, ewPaiNum: addedCount } = tableData(bountyData);
  parent.child(BOUNTIES)?.destroy();
  if (!bounties.length) return;

  const box = buildNode(tray({ at: [0, y], size: [1054, 68] }, {}), BOUNTIES, parent);
  const rowLayout = autoLayout({ at: [-500, 0], anchor: [0, 0.5], layout: { spacingX: 6, align: 'middle' } }, {});
  const row = buildNode(rowLayout, 'row', box);

  const initialCount = bounties.length - addedCount;
  addTiles(row, '悬赏牌 ', bounties.slice(0, initialCount));
  addTiles(row, '   额外悬赏 ', bounties.slice(initialCount));
}

/** Adds tiles with a title to the row. Adds nothing if there are no tiles. */
function addTiles(row: Node, title: string, tiles: readonly { paiVal: number }[]): void {
  if (!tiles.length) return;
  buildNode(text(title, { fontSize: 22, weight: 700, color: INK.second }), title, row);
  for (const { paiVal } of tiles) showFlatTile(buildNode(flatTile(TILE_WIDTH), 'tile', row), paiVal, 'bounty');
}

/** Settlement of this game. Players who haven't lost also see the bounty tiles of the hand. */
export class BountySettlement extends uiGamediss {
  override reload(done: () => void, result: HandResult): void {
    super.reload(done, result);

    const ownResult = result.players.find(({ user_id }) => user_id === globalData.myUid);
    const hasLost = !ownResult || ownResult.real_score < 0;
    if (hasLost) {
      // The window may still show the list of an earlier hand.
      this.root.child(BOUNTIES)?.destroy();
      return;
    }

    this.rows.y = ROWS_Y;
    addBounties(this.root, BOUNTIES_Y);
  }
}

/** Details of the hand. They list the bounty tiles even if the player has lost. */
export class BountyResult extends handResult({ wordsOf: resultOf, highlightsWinners: true }) {
  override reload(): void {
    super.reload();
    addBounties(this.root, -196);
  }
}
