import { randomInt } from '../../core/tools/random.ts';
import type { Node } from '../../engine/Node.ts';
import { bezier, type Tween, tween } from '../../engine/tween.ts';
import type { View } from '../../table/protocol/seats.ts';
import { isPlane, pokerHandType as t } from '../rules/patterns.ts';

/** Makes a node that has just been added pop: it grows for a moment. */
export const jump = (node: Node): void => void tween(node).to(0.1, { scale: 1.2 }).to(0.1, { scale: 1 }).start();

/** Moves the cards of a play to their places, with an animation that depends on the pattern. */
export function PokerPaiXingAction(cards: readonly Node[], code: number, view: View): void {
  if (code === t._1n0) spreadOut(cards);
  else if (code === t._2n0) cards.forEach(dropIn);
  else if (isPlane(code)) cards.forEach(view === 0 ? flyUp : swoopFrom(view === 1 ? -1 : 1));
  else cards.forEach(jump);
}

/** Varies a value at random, so that no two cards fly the same way. */
const vary = (value: number, by = 10): number => value + randomInt(-by, by);

/** A straight starts as a stack and is spread out from there. */
function spreadOut(cards: readonly Node[]): void {
  const stackX = (cards[0]?.x ?? 0) + 20;
  for (const [at, card] of cards.entries()) {
    const { x, y } = card;
    card.x = stackX;
    card.opacity = 0;
    const movement = tween(card).by(0.1, { x: -20 * (1 + (at % 10)) });
    tween(card)
      .delay(0.3)
      .play(movement.to(0.2, { x, y, angle: -20 }).to(0.05, { angle: 0 }), tween(card).to(0.1, { opacity: 255 }))
      .start();
  }
}

/** Drops the cards on the table, pair by pair. */
function dropIn(card: Node, at: number): void {
  const { x, y } = card;
  const from = { x: x + 20, y: y - 80 };
  card.setPosition(x + 100, y - 100).setScale(1.5);
  card.opacity = 0;
  tween(card)
    .delay(0.1 * Math.floor(at / 2))
    .play(tween(card).path(0.2, bezier(from, from, { x, y })), tween(card).to(0.2, { scale: 1, opacity: 255 }))
    .start();
}

function flight(card: Node, path: ReturnType<typeof bezier>, angle: number): Tween<Node> {
  card.opacity = 0;
  const fly = [tween(card).path(0.4, path), tween(card).to(0.4, { angle }), tween(card).to(0.1, { opacity: 255 })];
  return tween(card)
    .delay(0.2)
    .set({ opacity: 100 })
    .play(...fly);
}

/** The cards of the player's own plane rise in an arc. */
function flyUp(card: Node, at: number, { length }: readonly Node[]): void {
  const { x, y } = card;
  const [fromX, fromY] = [vary(50), -200 - 80 * at];
  const top = { x: vary(x), y: y + 50 + 10 * (at <= length / 2 ? at : length - 1 - at) };
  const third = { x: (fromX + top.x) / 3, y: (fromY + top.y) / 3 };
  const path = bezier({ x: third.x + 50, y: third.y }, { x: 2 * third.x + 100, y: 2 * third.y }, top);
  card.setPosition(fromX, fromY);
  card.angle = vary(30, 5);
  flight(card, path, vary(-15, 5)).to(0.2, { x, y, angle: 0 }).start();
}

/**
 * The cards of other players' planes come in from above. `side` is -1 for the player on the right and 1 for the others.
 */
const swoopFrom = (side: -1 | 1) => (card: Node, at: number) => {
  const { x, y } = card;
  const row = at % 10;
  const from = { x: vary(x - 200 * side), y: vary(y + 150 - 20 * row) };
  const low = { x: vary(x + 50 * side), y: vary(y - 50 - 5 * row) };
  const middle = { x: (from.x + low.x) / 2, y: (from.y + low.y) / 2 - 50 };
  card.setPosition(from.x, from.y);
  card.angle = vary(45 * side, 5);
  flight(card, bezier(middle, middle, low), 20 * side)
    .to(0.2, { x: vary(x), y: vary(y), angle: -10 * side })
    .to(0.05, { x, y, angle: 0 })
    .start();
};
