import { randomInt } from 'node:crypto';
import { RED_DRAGON } from '../../src/battleroom/net/moves.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import type { Desk } from '../Desk.ts';
import { firstWall } from '../mahjong/firstHand.ts';
import { shuffled, type Wall } from '../mahjong/Wall.ts';
import { TILES } from './rules.ts';

/**
 * A player's first hand, by seat from the player on: the dealt tiles, then the drawn ones. Three tiles are exchanged
 * with the player opposite. The player makes a kong, wins with the dragon drawn for it, and then wins together with
 * another player on one discard, which takes a third player's last coins.
 */
const FIRST_HANDS = [
  ['123456条 2255筒 159万 9条 中', '13579条 179筒 13579万 5筒', '13579条 588筒 24689万 8筒', '123789条 1123筒 799万'],
];

/**
 * Players who chose a good hand start with these three dragons. The desk's rule options contain this choice: after the
 * room's id, there is one value for each seat.
 */
const GOOD_TILES = [RED_DRAGON, RED_DRAGON, RED_DRAGON];

const beginners = new WeakMap<Desk, Seat>();

/** The seat whose player has their first hand at this desk. */
export const beginnerAt = (desk: Desk): Seat | undefined => beginners.get(desk);

/**
 * Returns the shuffled tiles for a hand. Players who chose a good hand draw three dragons first. If nobody did, a new
 * player's first hand is arranged.
 */
export function wallFor(desk: Desk): Wall {
  const tiles = shuffled(TILES);
  const [, ...goodHandChoices] = desk.plan.rule;
  const hasGoodHands = goodHandChoices.some(Boolean);

  if (!hasGoodHands) {
    const firstHandWall = firstWall(desk, tiles, FIRST_HANDS);
    if (firstHandWall) {
      beginners.set(desk, firstHandWall.banker!);
      return firstHandWall;
    }
  }

  const draws: Record<number, number[]> = {};
  for (const [seat, isGood] of goodHandChoices.entries()) {
    if (isGood) draws[seat] = [...GOOD_TILES];
  }
  return { tiles, draws, banker: randomInt(desk.players.length) };
}
