import { randomInt } from 'node:crypto';
import { RED } from '../../src/battleroom/net/moves.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import type { Desk } from '../Desk.ts';
import { firstWall } from '../mahjong/firstHand.ts';
import { shuffled, type Wall } from '../mahjong/Wall.ts';
import { TILES } from './rules.ts';

/**
 * A player's first hand, by seat from him on: the deal, then what is drawn. Three tiles go across. He makes a kong, wins
 * on the dragon that comes for it, and then together with another on one discard, which ruins a third.
 */
const FIRST_HANDS = [
  ['123456条 2255筒 159万 9条 中', '13579条 179筒 13579万 5筒', '13579条 588筒 24689万 8筒', '123789条 1123筒 799万'],
];

/** Three dragons open a good hand; the rule says whose it is, behind the room. */
const GOOD = [RED, RED, RED];

const beginners = new WeakMap<Desk, Seat>();

/** Who has his first hand at a desk. */
export const beginnerAt = (desk: Desk): Seat | undefined => beginners.get(desk);

export function wallFor(desk: Desk): Wall {
  const tiles = shuffled(TILES);
  const [, ...good] = desk.plan.rule;
  const draws = Object.fromEntries(good.flatMap((isGood, seat) => (isGood ? [[seat, [...GOOD]]] : [])));
  const first = good.some(Boolean) ? null : firstWall(desk, tiles, FIRST_HANDS);
  if (first) beginners.set(desk, first.banker!);
  return first ?? { tiles, draws, banker: randomInt(desk.players.length) };
}
