import type { Desk } from '../../localhall/Desk.ts';
import type { Hand } from '../../localhall/mahjong/Hand.ts';
import { MahjongDesk } from '../../localhall/mahjong/MahjongDesk.ts';
import { sum } from '../../src/core/tools/sum.ts';
import { app } from '../../src/engine/app.ts';
import type { Node } from '../../src/engine/Node.ts';
import { amountPosition } from '../../src/table/screens/SeatPlace.ts';
import { serverGame } from '../serverGame.ts';
import { type KnownSeat, knownSeats, ordinaryTiles } from './KnownSeat.ts';
import { amountIn, canvas, difference, looksIn } from './looks.ts';

/** Names of windows that show the amounts of a payment next to the players. */
const SCORE_WINDOW = /goldscore$|HuType$/;

/** Remembers what players only see for a moment: payments, and the tiles that are turned up after a win. */
export class ShownEvents {
  private readonly hand: Hand;
  private readonly seats: KnownSeat[];
  /** How many tiles had been turned up when the hand began, such as the wild tile. */
  private readonly turnedUpBefore: number;
  private readonly tilesSeenAtEnd = new Set<number>();
  /** The payments, by the node that shows the amount, with the position of the player next to whom it appears. */
  private readonly payments = new Map<Node, { position: number; amount: number }>();
  /** Whether the arrow at the last discard has been seen. */
  private hasSeenArrow = false;
  /** Must be called when the hand is over. */
  readonly stop = app.frameEnd.on(() => this.watch());

  constructor(desk: Desk, viewerUid: number) {
    this.hand = serverGame(desk, MahjongDesk)!.hand;
    this.seats = knownSeats(desk, this.hand, viewerUid);
    this.turnedUpBefore = this.hand.turnedUpValues.length;
  }

  private watch(): void {
    const scoreWindows = canvas().children.filter(({ name }) => SCORE_WINDOW.test(name));
    for (const node of scoreWindows.flatMap((window) => window.child('root@')?.children ?? [])) {
      const amount = amountIn(looksIn(node).texts[0]);
      if (amount !== null) this.payments.set(node, { position: this.positionOf(node), amount });
      // A golden bell (an item) replaces a loss with a gain.
      else if (!node.active) this.payments.delete(node);
    }

    this.hasSeenArrow ||= canvas().children.some(({ name, active }) => name === 'latest' && active);
    if (this.hand.outcome) for (const value of looksIn(canvas()).tiles) this.tilesSeenAtEnd.add(value);
  }

  /** Returns the position on the screen of the player next to whom an amount is shown. */
  private positionOf(node: Node): number {
    const { x, y } = node.worldPosition;
    const distanceTo = (position: number) => {
      const [placeX, placeY] = amountPosition(canvas(), position);
      return Math.hypot(placeX - x, placeY - y);
    };
    const positions = this.seats.map(({ position }) => position);
    return positions.sort((a, b) => distanceTo(a) - distanceTo(b))[0]!;
  }

  /** Lists what players have seen wrongly until the end of the hand. Each result must be the sum of the payments. */
  findDifferences(): string[] {
    const sumOfPayments = (position: number) => {
      const payments = [...this.payments.values()].filter((payment) => payment.position === position);
      return sum(payments.map(({ amount }) => amount));
    };
    const turnedUpTiles = ordinaryTiles(this.hand.turnedUpValues.slice(this.turnedUpBefore));
    const seenTiles = turnedUpTiles.filter((value) => this.tilesSeenAtEnd.has(value));
    const hasDiscards = this.hand.board.seats.some(({ discards }) => discards.length > 0);

    return [
      ...this.seats.flatMap(({ position, label, result }) =>
        difference(`payments of ${label}`, sumOfPayments(position), result),
      ),
      ...difference('tiles turned up', seenTiles, turnedUpTiles),
      ...difference('arrow at the last discard', this.hasSeenArrow || !hasDiscards, true),
    ];
  }
}
