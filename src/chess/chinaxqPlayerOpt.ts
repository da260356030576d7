import { globalData } from '../core/state/GlobalData.ts';
import type { Node } from '../engine/Node.ts';
import { hub } from '../hub.ts';
import { mjTools } from '../table/mjTools.ts';
import type { Seat, View } from '../table/protocol/seats.ts';
import { window } from '../ui/forms/UI_CONFIG.ts';
import { formOf } from '../ui/forms/UiFrmBase.ts';
import { group, screen, text } from '../ui/kit/elements/basic.ts';
import { night } from '../ui/kit/elements/surfaces.ts';
import { INK } from '../ui/kit/palette.ts';
import type { chinaxqData } from './chinaxqData.ts';
import { formatTime, secondsLeft } from './clocks.ts';
import { makePiece } from './PiecePictures.ts';
import { KIND, RED } from './position.ts';

declare module '../ui/forms/Forms.ts' {
  interface Forms {
    chinaxqPlayerOpt: chinaxqPlayerOpt;
  }
}

const nameText = () => text('', { at: [0, 22], size: [160, 26], fontSize: 20, color: INK.cream, fit: 'cut' });
const timeText = () =>
  text('0', { at: [22, -14], size: [114, 38], fontSize: 30, weight: 900, color: INK.sum, fit: 'shrink' });
/** The king of the player's colour. */
const side = () => group({ at: [-62, -16], scale: 0.55 }, {});
/** Seconds that are shown as the last ones. */
const HURRY = 10;
const SIZE = [176, 84] as const;

const layout = screen({
  own: night(
    { at: [490, -264], size: SIZE },
    { 'name0@Label': nameText(), 'side0@': side(), 'waitTime0@Label': timeText() },
  ),
  other: night(
    { at: [-515, 16], size: SIZE },
    { 'name1@Label': nameText(), 'side1@': side(), 'waitTime1@Label': timeText() },
  ),
});

/** Who plays, and what time he has left. */
@window('ui_chinaxq://chinaxqPlayerOpt', layout)
export class chinaxqPlayerOpt extends formOf(layout) {
  override reload(): void {
    this.align();
    this.schedule(() => this.showTimes(), 0.2);
  }

  align(): void {
    this.showTimes();
    this.showSide(this.side0, 0);
    this.showSide(this.side1, 2);
    for (const { uid, nick } of globalData.deskPlayers) {
      const label = uid === globalData.myUid ? this.name0 : this.name1;
      label.text = nick || hub.userManager.getLocalUserData(uid).name || '';
    }
  }

  private showSide(node: Node, view: View): void {
    const king = 10 * (mjTools.index_2_site(view) + RED) + KIND.king;
    if (node.child(String(king))) return;
    node.removeChildren();
    makePiece(king, node);
  }

  private showTimes(): void {
    const { clocks } = (globalData.gameData as chinaxqData).board;
    for (const [view, label] of [this.waitTime0, this.waitTime1].entries()) {
      const site: Seat = mjTools.index_2_site(2 * view);
      const left = Math.ceil(secondsLeft(clocks, site));
      label.color = site === clocks.running && left <= HURRY ? '#FF8A70' : INK.sum;
      label.text = left > 0 || clocks.mode ? formatTime(left, clocks.mode) : '0';
    }
  }
}
