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

/** Removes the latest discard with this value and returns it. Returns undefined if there is none. */
function takeDiscard(discards: Tile[], value: number): Tile | undefined {
  const index = discards.findLastIndex((discard) => discard.value === value);
  return index < 0 ? undefined : discards.splice(index, 1)[0];
}

/**
 * Changes of the board in the crazy hours, the last phase of a hand, in which the table plays automatically: several
 * players draw and discard at once, then the wins follow.
 */
export const crazyChanges = defineChanges(battle, {
  CRAZY_WINS: (board, { wins }) => {
    const takenTiles = new Set<string>();
    for (const { site, from, value, isCopy } of wins) {
      // If several players win on the same tile, the first one gets the tile itself and the others get copies. This
      // doesn't rely on the server's marks alone, because it may mark all of the tiles as copies or none.
      const tileKey = `${from} ${value}`;
      const isTaken = isCopy && takenTiles.has(tileKey);
      const discard = isTaken ? undefined : takeDiscard(board.seats[from]!.discards, value);
      takenTiles.add(tileKey);

      const winner = board.seats[site]!;
      winner.rows.won = [...wonTilesOf(winner), discard ?? { value, flag: COPIED_FLAG }];
    }
  },
  CRAZY_DRAWS: (board, { draws, left }) => {
    Object.assign(board, { wall: left, latest: null });
    for (const { site, value } of draws) board.seats[site]!.discards.push({ value, flag: 0 });
  },
});
