import { type Board, COPIED, type Tile, wonBy } from '../../table/board/Board.ts';
import type { Seat } from '../../table/protocol/seats.ts';

export interface Draw {
  site: Seat;
  value: number;
}

export interface Win extends Draw {
  /** Who drew the tile. */
  from: Seat;
  /** Another has won on it, too. */
  isCopy: boolean;
}

/** Near the end of the wall the table plays by itself: several tiles are drawn and discarded at once, then won. */
export const crazyChanges = {
  650: (board: Board, { wins }: { wins: readonly Win[] }): void => {
    const taken = new Set<string>();
    for (const { site, from, value, isCopy } of wins) {
      const { discards } = board.seats[from]!;
      // A server may mark all who share a tile, or nobody: the first of them takes it.
      const name = `${from} ${value}`;
      const at = isCopy && taken.has(name) ? -1 : discards.findLastIndex((one) => one.value === value);
      const tile: Tile = at < 0 ? { value, flag: COPIED } : discards.splice(at, 1)[0]!;
      taken.add(name);
      const seat = board.seats[site]!;
      seat.rows.won = [...wonBy(seat), tile];
    }
  },
  653: (board: Board, { draws, left }: { draws: readonly Draw[]; left: number }): void => {
    Object.assign(board, { wall: left, latest: null });
    for (const { site, value } of draws) board.seats[site]!.discards.push({ value, flag: 0 });
  },
};
