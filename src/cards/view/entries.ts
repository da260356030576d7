import { randomInt } from '../../core/tools/random.ts';
import type { Node } from '../../engine/Node.ts';
import { bezier, type Tween, tween } from '../../engine/tween.ts';
import type { View } from '../../table/protocol/seats.ts';
import { isPlane, pokerHandType as t } from '../rules/patterns.ts';

/** Makes a node that has just been added pop: it grows for a moment. */
export const animatePop = (node: Node): void => void tween(node).to(0.1, { scale: 1.2 }).to(0.1, { scale: 1 }).start();

/** Moves the cards of a play to their places, with an animation that depends on the pattern. */
export function PokerPaiXingAction(cards: readonly Node[], code: number, view: View): void {
  if (code === t._1n0) spreadOut(cards);
  else if (code === t._2n0) cards.forEach(dropIn);
  else if (isPlane(code)) cards.forEach(view === 0 ? flyUp : swoopFrom(view === 1 ? -1 : 1));
  else cards.forEach(animatePop);
}

/** Varies a value at random, so that no two cards fly the same way. */
const randomize = (value: number, range = 10): number => value + randomInt(-range, range);

/** A straight starts as a stack and is spread out from there. */
function spreadOut(cards: readonly Node[]): void {
  const stackX = (cards[0]?.x ?? 0) + 20;
  for (const [index, card] of cards.entries()) {
    const { x, y } = card;
    card.x = stackX;
    card.opacity = 0;

    // Each card first swings out to the left, then moves to its place.
    const swing = { x: -20 * (1 + (index % 10)) };
    const movement = tween(card).by(0.1, swing).to(0.2, { x, y, angle: -20 }).to(0.05, { angle: 0 });
    const fadeIn = tween(card).to(0.1, { opacity: 255 });
    tween(card).delay(0.3).play(movement, fadeIn).start();
  }
}

/** Drops the cards on the table, pair by pair. */
function dropIn(card: Node, index: number): void {
  const { x, y } = card;
  card.setPosition(x + 100, y - 100).setScale(1.5);
  card.opacity = 0;

  // The path is straight, and the card moves faster and faster: the control point is the start.
  const start = { x: x + 20, y: y - 80 };
  const fall = tween(card).path(0.2, bezier(start, start, { x, y }));
  const appear = tween(card).to(0.2, { scale: 1, opacity: 255 });

  const pairIndex = Math.floor(index / 2);
  tween(card)
    .delay(0.1 * pairIndex)
    .play(fall, appear)
    .start();
}

/** Returns a tween that moves a card along a path and turns it to this angle. The caller adds the last steps. */
function flyAlong(card: Node, path: ReturnType<typeof bezier>, angle: number): Tween<Node> {
  card.opacity = 0;

  const movement = tween(card).path(0.4, path);
  const rotation = tween(card).to(0.4, { angle });
  const fadeIn = tween(card).to(0.1, { opacity: 255 });
  return tween(card).delay(0.2).set({ opacity: 100 }).play(movement, rotation, fadeIn);
}

/** The cards of the player's own plane (a run of triples) rise in an arc. */
function flyUp(card: Node, index: number, { length }: readonly Node[]): void {
  const { x, y } = card;
  const fromX = randomize(50);
  const fromY = -200 - 80 * index;

  // The cards in the middle of the play rise highest.
  const distanceFromEnd = index <= length / 2 ? index : length - 1 - index;
  const top = { x: randomize(x), y: y + 50 + 10 * distanceFromEnd };

  // The curve begins with a swing away from the middle of the play, which is at 0.
  const start = { x: (fromX + top.x) / 3 + 50, y: (fromY + top.y) / 3 };
  const control = { x: 2 * start.x, y: 2 * start.y };
  const path = bezier(start, control, top);

  card.setPosition(fromX, fromY);
  card.angle = randomize(30, 5);
  flyAlong(card, path, randomize(-15, 5)).to(0.2, { x, y, angle: 0 }).start();
}

/**
 * The cards of other players' planes (runs of triples) come in from above. `side` is -1 for the player on the right and
 * 1 for the others.
 */
const swoopFrom = (side: -1 | 1) => (card: Node, index: number) => {
  const { x, y } = card;
  // Each card flies a bit lower than the one before.
  const row = index % 10;
  const from = { x: randomize(x - 200 * side), y: randomize(y + 150 - 20 * row) };
  const low = { x: randomize(x + 50 * side), y: randomize(y - 50 - 5 * row) };
  const middle = { x: (from.x + low.x) / 2, y: (from.y + low.y) / 2 - 50 };

  card.setPosition(from.x, from.y);
  card.angle = randomize(45 * side, 5);
  flyAlong(card, bezier(middle, middle, low), 20 * side)
    .to(0.2, { x: randomize(x), y: randomize(y), angle: -10 * side })
    .to(0.05, { x, y, angle: 0 })
    .start();
};
