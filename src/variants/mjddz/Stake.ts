/*
 * Shows a panel with the stake of the hand and makes it grow for a moment when the multiplier
 * rises. `align` takes all it shows from the board and the room. The only state it keeps is the
 * multiplier of the previous call, which tells a rise from a first value.
 */
import type { CardBoard } from '../../cards/board/CardBoard.ts';
import type { CardTableView, DeskPart } from '../../cards/view/CardTableView.ts';
import { dovTools } from '../../core/tools/DovTools.ts';
import type { Node } from '../../engine/Node.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { roomOf } from '../../table/client/roomOf.ts';
import { image, text } from '../../ui/kit/elements/basic.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { buildNode, type FieldsOf, fieldsOf } from '../../ui/kit/layout.ts';
import { GOLD } from '../../ui/kit/palette.ts';
import type { TileBoard } from './TileBoard.ts';

/** Highest amount that is written out in full. */
const MAX_PLAIN_SUM = 9_999_999;

const layout = darkPanel(
  { size: [134, 44], edge: { left: 24, top: 84 }, radius: 16, hidden: true },
  {
    'coin@': image('art://item-coin', { at: [-48, 0], size: [26, 26] }),
    'jbnum@Label': text('', { at: [12, 0], size: [92, 28], fontSize: 22, weight: 900, color: GOLD[1], fit: 'shrink' }),
    'fengding@': image('art://tiles/call-fengding', { at: [28, -32], size: [84, 40], hidden: true }),
  },
);

/** Shows the current stake: the room's stake times the multiplier of the hand. */
export class Stake implements DeskPart {
  private readonly parts: FieldsOf<typeof layout>;
  private multiple = 0;

  constructor({ node }: CardTableView) {
    this.parts = fieldsOf(buildNode(layout, 'uigamemjddzbeishu', node), layout);
  }

  align(board: CardBoard): void {
    const { coin, jbnum, fengding } = this.parts;
    const { multiple, cap, seats } = board as TileBoard;
    const panel = jbnum.node.parent!;
    const areTilesDealt = seats.some(({ count }) => count > 0);
    // A cap of 0 means that there is none, so a multiplier of 0 doesn't count as capped then.
    const isCapped = cap > 0 && multiple === cap;
    panel.active = areTilesDealt;
    fengding.active = isCapped;

    // Tournaments, which have no room, are played for points instead of coins.
    const room = roomOf();
    coin.active = !!room;
    // Before a multiplier is set, the stake counts once. With a stake of 2000 and a multiplier of
    // 8, the text is `× 16000`. Sums from 10,000,000 on are shortened.
    const sum = Math.max(1, multiple) * (room?.stake ?? 1);
    const isLong = sum > MAX_PLAIN_SUM;
    jbnum.text = `× ${isLong ? dovTools.format(sum) : sum}`;

    // Going from 0 to 1 only shows the starting value, but going from 1 to 2 makes the panel grow.
    // If the multiplier falls back to 0, the next value is a first one again. Both comparisons
    // need the old value, so it is replaced after them.
    const isFirstMultiple = this.multiple === 0;
    const isRaised = multiple > this.multiple;
    this.multiple = multiple;
    if (isRaised && !isFirstMultiple) growBriefly(panel);
  }
}

function growBriefly(panel: Node): void {
  // If the multiplier rises again within 0.4 seconds, the earlier tween would otherwise keep
  // changing the scale along with the new one.
  stopTweens(panel);
  panel.setScale(1.4);
  tween(panel).to(0.4, { scale: 1 }, { ease: 'backOut' }).start();
}
