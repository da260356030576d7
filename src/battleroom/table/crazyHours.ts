import { COPIED_FLAG, type Tile, wonTilesOf } from '../../table/board/Board.ts';
import { defineChanges } from '../../table/board/changes.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import { battle } from './messages.ts';

export interface Draw {
  site: Seat;
  value: number;
}

export interface Win extends Draw {
  /** The seat of the player who drew and discarded the winning tile. */
  from: Seat;
  /** Whether the server marks the winning tile as a copy, which can happen if several players win on it. */
  isCopy: boolean;
}

/**
 * Changes of the board in the crazy hours, the last phase of a hand, in which the table plays automatically: several
 * players draw and discard at once, then the wins follow.
 */
export const crazyChanges = defineChanges(battle, {
  CRAZY_WINS: (board, { wins }) => {
    const takenTiles = new Set<string>();
    for (const { site, from, value, isCopy } of wins) {
      const { discards } = board.seats[from]!;
      // If several players win on the same tile, the first one gets the tile itself and the others get copies. This
      // doesn't rely on the server's marks alone, because it may mark all of the tiles as copies or none.
      const tileKey = `${from} ${value}`;
      const isTaken = isCopy && takenTiles.has(tileKey);
      const index = isTaken ? -1 : discards.findLastIndex((discard) => discard.value === value);
      const [discarded] = index < 0 ? [] : discards.splice(index, 1);
      const tile: Tile = discarded ?? { value, flag: COPIED_FLAG };
      takenTiles.add(tileKey);
      const seat = board.seats[site]!;
      seat.rows.won = [...wonTilesOf(seat), tile];
    }
  },
  CRAZY_DRAWS: (board, { draws, left }) => {
    Object.assign(board, { wall: left, latest: null });
    for (const { site, value } of draws) board.seats[site]!.discards.push({ value, flag: 0 });
  },
});
