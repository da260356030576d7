import { tileValues } from '../../src/table/board/notation.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import type { Desk } from '../Desk.ts';
import { type Player, playerData } from '../Players.ts';
import type { Choice, Hand } from './Hand.ts';
import { TABLE, type Wall } from './Wall.ts';

/**
 * How many hands the player has begun in coin rooms, by game id. Only games with prearranged first hands are counted.
 */
const begunHandsOf = (player: Player) => playerData(player, 'firstHands', (): Record<number, number> => ({}));

/**
 * Counts a hand for a player who plays against bots. Returns how many hands of this game they had begun before, or null
 * in friend rooms, in tournaments and against other players, where an arranged hand would be unfair.
 */
export function countBegunHand({ plan, people, isTournament }: Desk): number | null {
  const [player, ...others] = people;
  if (!player || others.length || plan.areFriends || isTournament) return null;
  const begun = begunHandsOf(player);
  const count = begun[plan.gameId] ?? 0;
  begun[plan.gameId] = count + 1;
  return count;
}

/**
 * Returns the wall for the next arranged hand of a player who is new to a game. Returns null where `countBegunHand` does,
 * and after the last of `hands`. The player is the banker. Each hand consists of these texts:
 * - for each seat, starting with the player: the tiles that it is dealt, then those that it draws ("?" is a random
 * tile)
 * - the tiles turned up for everybody
 * - all remaining tiles, if the wall is to be shorter than usual
 */
export function firstWall(desk: Desk, tiles: number[], hands: readonly (readonly string[])[] = []): Wall | null {
  if (!hands.length) return null;
  const begunHands = countBegunHand(desk);
  const texts = begunHands === null ? undefined : hands[begunHands];
  if (!texts) return null;
  const playerSeat = desk.players.findIndex((_, seat) => !desk.isBot(seat));
  return presetWall(tiles, texts, playerSeat, desk.players.length);
}

/** The wall for one hand in the format that `firstWall` describes. */
export function presetWall(tiles: number[], texts: readonly string[], playerSeat: Seat, seatCount: number): Wall {
  const presetTiles = texts.slice(0, seatCount + 1).map(tileValues);
  const draws: Record<number, number[]> = {};
  for (const [index, values] of presetTiles.entries()) {
    // The seats come first, starting with the player. After them come the tiles turned up for everybody.
    const seat = index < seatCount ? (playerSeat + index) % seatCount : TABLE;
    draws[seat] = values;
  }

  const otherTiles = texts[seatCount + 1];
  const allTiles = otherTiles ? [...presetTiles.flat(), ...tileValues(otherTiles)] : tiles;
  return { tiles: allTiles, draws, banker: playerSeat };
}

const { OPT_CHU_PAI, OPT_GUO, OPT_HU } = Opt_Enum_MJ;

/**
 * Chooses a move for a bot that plays passively: it lays flowers and similar tiles aside, discards the tile it has
 * drawn, claims nothing, and only wins on tiles that it draws.
 */
export function moveQuietly(hand: Hand, seat: Seat): Choice {
  const choices = hand.openChoices.get(seat)!;
  const drawn = hand.board.seats[seat]!.drawn[0]?.value;
  const find = (matches: (choice: Choice) => boolean) => choices.find(matches);
  return (
    find(({ code }) => code === OPT_GUO) ??
    find(({ code }) => code === OPT_HU) ??
    find((choice) => hand.isLayAsideChoice(seat, choice)) ??
    find(({ code, tiles }) => code === OPT_CHU_PAI && tiles[0] === drawn) ??
    choices[0]!
  );
}
