import { tileValues } from '../../src/table/board/notation.ts';
import type { Desk } from '../Desk.ts';
import { perHall } from '../perHall.ts';
import { TABLE, type Wall } from './Hand.ts';

/** How many hands somebody has begun at a game, by player and game. */
const begunIn = perHall(() => new Map<string, number>());

/**
 * The wall of a player's next first hand at a game, in which he is the banker; null when he has had them all. `hands` are
 * texts by seat from him on: what is dealt, then what is drawn. "?" comes by chance, and a text more than there are seats
 * says what is turned up for all.
 */
export function firstWall(desk: Desk, tiles: number[], hands: readonly (readonly string[])[] = []): Wall | null {
  const person = desk.players.findIndex((_, seat) => !desk.isComputer(seat));
  if (!hands.length || person < 0 || desk.plan.areFriends) return null;
  const begun = begunIn(desk.hall);
  const key = `${desk.players[person]} ${desk.plan.gameId}`;
  const count = begun.get(key) ?? 0;
  begun.set(key, count + 1);
  return hands[count] ? presetWall(tiles, hands[count], person, desk.players.length) : null;
}

export function presetWall(tiles: number[], texts: readonly string[], person: number, seats: number): Wall {
  const seatOf = (at: number) => (at < seats ? (person + at) % seats : TABLE);
  return {
    tiles,
    draws: Object.fromEntries(texts.map((text, at) => [seatOf(at), tileValues(text)])),
    banker: person,
  };
}
