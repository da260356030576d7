import { expect } from 'vitest';
import { chooseMove } from '../localhall/mahjong/ComputerPlayer.ts';
import type { Hand } from '../localhall/mahjong/Hand.ts';
import { handOf, type Tile } from '../src/table/board/Board.ts';
import { tileName } from '../src/table/board/notation.ts';

/**
 * Lets bots play a hand to its end and checks that all their moves are allowed. Returns all tiles in front of the
 * players.
 */
export function playOut(hand: Hand): Tile[] {
  while (!hand.outcome) {
    const [seat] = hand.openChoices.keys();
    const { code, tiles } = chooseMove(hand, seat!);
    expect(hand.answer(seat!, code, tiles), `${code} ${tiles.map(tileName)}`).toBe(true);
  }

  return hand.board.seats.flatMap((seatTiles) => [
    ...handOf(seatTiles),
    ...seatTiles.discards,
    ...seatTiles.melds.flatMap((meld) => meld.tiles),
    ...Object.values(seatTiles.rows).flatMap((row) => row ?? []),
  ]);
}
