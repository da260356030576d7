import { type Board, handOf, type SeatTiles, type Tile } from '../board/Board.ts';
import type { Seat } from '../protocol/seats.ts';
import type { MessageOf } from '../protocol/TableMessages.ts';
import type { messages } from './messages.ts';
import { receiverOf } from './swapRoutes.ts';

export type Exchange = MessageOf<typeof messages, 302> & {
  /** In a recorded hand everybody's tiles are known, by seat. */
  out?: number[][];
};

/** Lets three tiles of each hand go to the next owner; `mySite` sees his own ones. Returns those that travel. */
export function exchange(board: Board, told: Exchange, mySite: Seat): Set<Tile> {
  const { siteArr, saiZi, out, chuPai1, chuPai2, chuPai3 } = told;
  const own = [chuPai1, chuPai2, chuPai3];
  const given = siteArr.map((site) => ({
    to: board.seats[receiverOf(site, saiZi, siteArr)]!,
    tiles: takeThree(board.seats[site]!, out?.[site] ?? (site === mySite ? own : HIDDEN)),
  }));
  for (const { to, tiles } of given) {
    if (!out) reveal(tiles, to === board.seats[mySite] ? [told.ruPai1, told.ruPai2, told.ruPai3] : HIDDEN);
    to.hand.push(...tiles);
  }
  for (const site of siteArr) {
    const seat = board.seats[site]!;
    if (seat.hand.length % 3 === 2) seat.drawn = seat.hand.splice(0, 1);
  }
  return new Set(given.flatMap(({ tiles }) => tiles));
}

const HIDDEN = [0, 0, 0];

function takeThree(seat: SeatTiles, values: readonly number[]): Tile[] {
  const tiles = handOf(seat);
  const taken = values.map((value) => {
    const at = tiles.findIndex((tile) => tile.value === value);
    if (at < 0) throw new Error(`no tile ${value} to give away`);
    return tiles.splice(at, 1)[0]!;
  });
  Object.assign(seat, { hand: tiles, drawn: [] });
  return taken;
}

function reveal(tiles: Tile[], values: readonly number[]): void {
  for (const [at, tile] of tiles.entries()) tile.value = values[at]!;
}
