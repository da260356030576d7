import { tableData } from '../core/state/openTable.ts';
import type { Node } from '../engine/Node.ts';
import type { Label } from '../engine/widgets/Label.ts';
import { mjTools } from '../table/mjTools.ts';
import type { Seat, View } from '../table/protocol/seats.ts';
import { window } from '../ui/forms/UI_CONFIG.ts';
import { formOf } from '../ui/forms/UiFrmBase.ts';
import { group, screen, text } from '../ui/kit/elements/basic.ts';
import { darkPanel } from '../ui/kit/elements/surfaces.ts';
import { INK } from '../ui/kit/palette.ts';
import { chinaxqData } from './chinaxqData.ts';
import { CLOCK_MODE, formatTime, secondsLeft } from './clocks.ts';
import { makePiece } from './PiecePictures.ts';
import { codeOf, colorOfSeat, KIND } from './position.ts';

declare module '../ui/forms/Forms.ts' {
  interface Forms {
    chinaxqPlayerOpt: chinaxqPlayerOpt;
  }
}

const timeText = () =>
  text('0', { at: [22, 0], size: [114, 38], fontSize: 30, weight: 900, color: INK.sum, fit: 'shrink' });
/** Place for the king in the player's color. */
const kingPlace = () => group({ at: [-62, -2], scale: 0.55 }, {});
/** If this many seconds or fewer are left, the time is shown as running out. */
const URGENT_SECONDS = 10;
const URGENT_COLOR = '#FF8A70';
const [OWN_VIEW, OPPONENT_VIEW] = [0, 2];
const PANEL_SIZE = [176, 54] as const;

// Leaves space for badges between the players' panels and the clocks.
const layout = screen({
  own: darkPanel({ at: [490, -266], size: PANEL_SIZE }, { 'side0@': kingPlace(), 'waitTime0@Label': timeText() }),
  other: darkPanel({ at: [-515, 14], size: PANEL_SIZE }, { 'side1@': kingPlace(), 'waitTime1@Label': timeText() }),
});

/** Shows each player's color and the time they have left. Their names are in the panels above. */
@window('ui_chinaxq://chinaxqPlayerOpt', layout)
export class chinaxqPlayerOpt extends formOf(layout) {
  override reload(): void {
    this.align();
    this.schedule(() => this.showTimes(), 0.2);
  }

  align(): void {
    this.showTimes();
    this.showKing(this.side0, OWN_VIEW);
    this.showKing(this.side1, OPPONENT_VIEW);
  }

  /** Shows a player's color as a small king of that color. */
  private showKing(node: Node, view: View): void {
    const color = colorOfSeat(mjTools.index_2_site(view));
    const king = codeOf({ Color: color, Val: KIND.king });
    if (node.child(String(king))) return;
    node.removeChildren();
    makePiece(king, node);
  }

  private showTimes(): void {
    this.showTime(this.waitTime0, OWN_VIEW);
    this.showTime(this.waitTime1, OPPONENT_VIEW);
  }

  private showTime(label: Label, view: View): void {
    const { clocks } = tableData(chinaxqData).board;
    const site: Seat = mjTools.index_2_site(view);
    const remaining = Math.ceil(secondsLeft(clocks, site));

    const isUrgent = site === clocks.running && remaining <= URGENT_SECONDS;
    label.color = isUrgent ? URGENT_COLOR : INK.sum;

    // If each move has its own time limit, a player who has to wait has no time to show.
    const hasTime = remaining > 0 || clocks.mode === CLOCK_MODE.perGame;
    label.text = hasTime ? formatTime(remaining, clocks.mode) : '0';
  }
}
