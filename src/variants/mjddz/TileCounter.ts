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

const ROW = 9;
const [STEP, HEIGHT, MARGIN] = [80, 96, 36];

/** While its button is held, shows how many of each tile the others still hold, as counted by the server. */
export class TileCounter implements DeskPart {
  private readonly button: Node;
  private panel: Node | null = null;
  private counter: CardBoard['counter'] = null;
  private isHeld = false;

  constructor(
    private readonly desk: CardTableView,
    private readonly client: CardClient,
  ) {
    const place = { size: [48, 48], iconSize: 36, edge: { left: 164, top: 82 } } as const;
    this.button = buildNode(roundBtn('art://item-counter', place), 'btnjipaiqi', desk.node);
    UIEventListener.Get(this.button, false).Press((isHeld) => this.hold(isHeld));
  }

  private hold(isHeld: boolean): void {
    this.isHeld = isHeld;
    // Earlier counts are outdated, so only a response to this press is shown.
    this.client.board.counter = null;
    if (isHeld) (this.client as TileClient).askForCounter();
    this.align(this.client.board);
  }

  align({ counter, isOver, seats }: CardBoard): void {
    this.button.active = !isOver && seats.some(({ count }) => count > 0);
    const shown = this.isHeld && this.button.active ? counter : null;
    if (shown === this.counter) return;
    this.counter = shown;
    this.panel?.destroy();
    this.panel = shown && this.lay(Object.entries(shown.left).map(([value, count]) => [Number(value), count]));
  }

  private lay(left: [value: number, count: number][]): Node {
    const lines = Math.ceil(left.length / ROW);
    const size = [STEP * Math.min(ROW, left.length) + MARGIN, HEIGHT * lines + MARGIN] as const;
    const panel = buildNode(darkPanel({ at: [0, 40], size }, {}), 'uigamemjddzjipaiqi', this.desk.node);
    for (const [at, [value, count]] of left.entries()) {
      const [column, line] = [at % ROW, Math.floor(at / ROW)];
      const x = (column - (Math.min(ROW, left.length) - 1) / 2) * STEP;
      const cell = buildNode(group({ at: [x, ((lines - 1) / 2 - line) * HEIGHT] }, {}), String(value), panel);
      const tile = buildNode(flatTile(52, { at: [-10, 0] }), 'pai', cell);
      showFlatTile(tile, faceOfTile(value), isFlower(value) ? 'lai' : null);
      const look = { at: [28, -22], fontSize: 28, weight: 900, color: GOLD[1], outline: '#3A1020', outlineWidth: 7 };
      buildNode(text(String(count), look as object), 'num', cell);
    }
    return panel;
  }
}
