/*
 * Shows a line of text on the table while the others wait for the landlord to start. `align` works
 * everything out from the board each time and keeps no state of its own, so it gives the right
 * result after a restore too.
 */
import type { CardBoard } from '../../cards/board/CardBoard.ts';
import type { CardTableView, DeskPart } from '../../cards/view/CardTableView.ts';
import { escapeRich } from '../../engine/text/richText.ts';
import type { RichText } from '../../engine/widgets/RichText.ts';
import { nameAt } from '../../services/player/showPlayer.ts';
import { rich } from '../../ui/kit/elements/basic.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { buildNode, fieldsOf } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { tileGame } from './tileGame.ts';

const layout = darkPanel(
  { at: [0, 171], size: [420, 48], hidden: true },
  { 'txt@RichText': rich('', { fontSize: 24, color: INK.cream }) },
);

/** Until the landlord has made the first play, shows the other players that they are waiting for the landlord. */
export class HouNote implements DeskPart {
  private readonly label: RichText;

  constructor({ node }: CardTableView) {
    this.label = fieldsOf(buildNode(layout, 'uigamehouwait', node), layout).txt;
  }

  align({ landlord, own, seats, isOver }: CardBoard): void {
    // A seat with fewer tiles than were dealt has already played. Seats that are still empty count
    // as well, so the note stays hidden before the deal.
    const hasBegun = isOver || seats.some(({ count }) => count < tileGame.deal);
    const isShown = landlord >= 0 && landlord !== own && !hasBegun;
    this.label.node.parent!.active = isShown;
    if (!isShown) return;
    // The name is put into rich text, so characters that look like markup must be escaped.
    this.label.text = `等待<color=#ffd964>${escapeRich(nameAt(landlord))}</color>出牌...`;
  }
}
