/*
 * Shows a panel with tile counts for as long as a button is held. Pressing clears the old counts
 * on the shared board and asks the server for new ones. The panel appears only when `align` later
 * finds a counter on the board while the button is still down, so an answer that arrives after the
 * release shows nothing. Releasing clears the counts again, which removes the panel.
 */
import type { CardBoard } from '../../cards/board/CardBoard.ts';
import type { CardClient } from '../../cards/client/CardClient.ts';
import type { CardTableView, DeskPart } from '../../cards/view/CardTableView.ts';
import type { Node } from '../../engine/Node.ts';
import { showFlatTile } from '../../table/screens/flatTiles.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { group, text } from '../../ui/kit/elements/basic.ts';
import { roundBtn } from '../../ui/kit/elements/buttons.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { flatTile } from '../../ui/kit/elements/tiles.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { GOLD } from '../../ui/kit/palette.ts';
import type { TileClient } from './TileClient.ts';
import { faceOfTile, isFlower } from './tileGame.ts';

const MAX_COLUMNS = 9;
const [CELL_WIDTH, CELL_HEIGHT, MARGIN] = [80, 96, 36];
const COUNT_STYLE = {
  at: [28, -22],
  fontSize: 28,
  weight: 900,
  color: GOLD[1],
  outline: '#3A1020',
  outlineWidth: 7,
} as const;

function addCell(panel: Node, at: readonly [x: number, y: number], value: number, count: number): void {
  const cell = buildNode(group({ at }, {}), String(value), panel);
  const tileNode = buildNode(flatTile(52, { at: [-10, 0] }), 'pai', cell);
  showFlatTile(tileNode, faceOfTile(value), isFlower(value) ? 'lai' : null);
  buildNode(text(String(count), COUNT_STYLE), 'num', cell);
}

/** While its button is held, shows how many of each tile the other players still hold. The server counts them. */
export class TileCounter implements DeskPart {
  private readonly button: Node;
  private panel: Node | null = null;
  /**
   * The counts from which the current panel was built, or null without a panel. `align` compares
   * them by identity, so new counts have to arrive as a new object to be displayed.
   */
  private counter: CardBoard['counter'] = null;
  private isHeld = false;

  constructor(
    private readonly desk: CardTableView,
    private readonly client: CardClient,
  ) {
    const place = { size: [48, 48], iconSize: 36, edge: { left: 164, top: 82 } } as const;
    this.button = buildNode(roundBtn('art://item-counter', place), 'btnjipaiqi', desk.node);
    UIEventListener.forQuickTaps(this.button).Press((isHeld) => this.setHeld(isHeld));
  }

  private setHeld(isHeld: boolean): void {
    this.isHeld = isHeld;
    // Removes the counts of an earlier press, which are outdated, until the server responds to this one.
    this.client.board.counter = null;
    if (isHeld) (this.client as TileClient).askForCounter();
    this.align(this.client.board);
  }

  align({ counter, isOver, seats }: CardBoard): void {
    // Before the deal all seats have a count of 0, which keeps the button hidden.
    const areTilesDealt = seats.some(({ count }) => count > 0);
    const isAvailable = !isOver && areTilesDealt;
    this.button.active = isAvailable;

    // The end of the hand also removes the panel, even if the button is still held.
    const shownCounter = isAvailable && this.isHeld ? counter : null;
    if (shownCounter === this.counter) return;

    this.counter = shownCounter;
    this.panel?.destroy();
    this.panel = shownCounter && this.buildPanel(shownCounter.left);
  }

  /** Creates a panel with a cell for each tile value. */
  private buildPanel(countsByValue: Readonly<Record<number, number>>): Node {
    // Object keys are strings, and integer keys are listed in ascending order, so the cells are
    // sorted by tile value.
    const entries = Object.entries(countsByValue);
    const columns = Math.min(MAX_COLUMNS, entries.length);
    // For example, 12 values take 9 columns and 2 lines, so the panel measures 756 by 228.
    const lines = Math.ceil(entries.length / MAX_COLUMNS);
    const size = [CELL_WIDTH * columns + MARGIN, CELL_HEIGHT * lines + MARGIN] as const;
    const panel = buildNode(darkPanel({ at: [0, 40], size }, {}), 'uigamemjddzjipaiqi', this.desk.node);

    for (const [index, [value, count]] of entries.entries()) {
      const column = index % MAX_COLUMNS;
      const line = Math.floor(index / MAX_COLUMNS);
      // The cells are centered in the panel.
      const x = (column - (columns - 1) / 2) * CELL_WIDTH;
      // Larger `y` is higher up, so the first line is on top: with two lines, they are at 48 and
      // -48. An incomplete last line starts at the left edge instead of being centered.
      const y = ((lines - 1) / 2 - line) * CELL_HEIGHT;
      addCell(panel, [x, y], Number(value), count);
    }

    return panel;
  }
}
