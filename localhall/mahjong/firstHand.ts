import { tileValues } from '../../src/table/board/notation.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import type { Desk } from '../Desk.ts';
import { own, type Player } from '../Players.ts';
import type { Choice, Hand } from './Hand.ts';
import { TABLE, type Wall } from './Wall.ts';

/** How many hands somebody has begun at a game, by its id. */
const begunBy = (player: Player) => own(player, 'firstHands', (): Record<number, number> => ({}));

/** How many hands the player at a desk has begun at its game before this one; null where friends play. */
export function handsBefore({ hall, plan, players }: Desk): number | null {
  const [player] = players.flatMap((uid) => hall.players.find(uid) ?? []);
  if (!player || plan.areFriends) return null;
  const begun = begunBy(player);
  const count = begun[plan.gameId] ?? 0;
  begun[plan.gameId] = count + 1;
  return count;
}

/**
 * The wall of a player's next first hand at a game, in which he is the banker; null when he has had them all. `hands` are
 * texts by seat from him on: what is dealt, then what is drawn. "?" comes by chance, and a text more than there are seats
 * says what is turned up for all. With one more the wall is short: that is all it has beside them.
 */
export function firstWall(desk: Desk, tiles: number[], hands: readonly (readonly string[])[] = []): Wall | null {
  const hand = hands.length ? hands[handsBefore(desk) ?? -1] : undefined;
  const person = desk.players.findIndex((_, seat) => !desk.isComputer(seat));
  return hand ? presetWall(tiles, hand, person, desk.players.length) : null;
}

export function presetWall(tiles: number[], texts: readonly string[], person: number, seats: number): Wall {
  const seatOf = (at: number) => (at < seats ? (person + at) % seats : TABLE);
  const draws = texts.slice(0, seats + 1).map(tileValues);
  const rest = texts[seats + 1];
  return {
    tiles: rest ? [...draws.flat(), ...tileValues(rest)] : tiles,
    draws: Object.fromEntries(draws.map((values, at) => [seatOf(at), values])),
    banker: person,
  };
}

const { OPT_CHU_PAI, OPT_GUO, OPT_HU } = Opt_Enum_MJ;

/** Lays aside what can be, discards what was drawn, claims nothing, and wins on the own draw alone. */
export function moveQuietly(hand: Hand, seat: Seat): Choice {
  const choices = hand.open.get(seat)!;
  const drawn = hand.board.seats[seat]!.drawn[0]?.value;
  const find = (fits: (choice: Choice) => boolean) => choices.find(fits);
  return (
    find(({ code }) => code === OPT_GUO) ??
    find(({ code }) => code === OPT_HU) ??
    find((choice) => hand.isAside(seat, choice)) ??
    find(({ code, tiles }) => code === OPT_CHU_PAI && tiles[0] === drawn) ??
    choices[0]!
  );
}
