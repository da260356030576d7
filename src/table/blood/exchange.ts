import { type Board, handOf, type SeatTiles, type Tile, tilesWith } from '../board/Board.ts';
import type { Seat } from '../protocol/seats.ts';
import type { MessageOf } from '../protocol/TableMessages.ts';
import type { bloodMessages } from './messages.ts';
import { receiverOf } from './swapRoutes.ts';

type Told = MessageOf<typeof bloodMessages, 302>;

/** The exchange as reported to a player. The server and recorded hands know the tiles of every seat instead. */
export type Exchange = Told | (Pick<Told, 'siteArr' | 'saiZi'> & { out: readonly (readonly number[])[] });

/**
 * Passes three tiles of each hand to their next owner; the player at `mySite` sees their own. Returns the tiles that
 * were passed.
 */
export function exchange(board: Board, told: Exchange, mySite: Seat = -1): Set<Tile> {
  const { siteArr, saiZi } = told;
  const outOf = (site: Seat) => {
    if ('out' in told) return told.out[site]!;
    return site === mySite ? [told.chuPai1, told.chuPai2, told.chuPai3] : HIDDEN;
  };
  const given = siteArr.map((site) => ({
    to: board.seats[receiverOf(site, saiZi, siteArr)]!,
    tiles: takeThree(board.seats[site]!, outOf(site)),
  }));
  for (const { to, tiles } of given) {
    if (!('out' in told)) {
      reveal(tiles, to === board.seats[mySite] ? [told.ruPai1, told.ruPai2, told.ruPai3] : HIDDEN);
    }
    to.hand.push(...tiles);
  }
  for (const site of siteArr) {
    const seat = board.seats[site]!;
    if (seat.hand.length % 3 === 2) seat.drawn = seat.hand.splice(-1);
  }
  return new Set(given.flatMap(({ tiles }) => tiles));
}

/** Stands for three tiles that another player gives away. Their values aren't known. */
export const HIDDEN = [0, 0, 0];

function takeThree(seat: SeatTiles, values: readonly number[]): Tile[] {
  const taken = tilesWith(handOf(seat), values);
  if (taken.length < values.length) throw new Error(`no tiles ${values} to give away`);
  const stays = (tile: Tile) => !taken.includes(tile);
  Object.assign(seat, { hand: seat.hand.filter(stays), drawn: seat.drawn.filter(stays) });
  // The tiles may be turned the other way in the receiver's hand.
  for (const tile of taken) delete tile.facing;
  return taken;
}

function reveal(tiles: Tile[], values: readonly number[]): void {
  for (const [at, tile] of tiles.entries()) tile.value = values[at]!;
}
