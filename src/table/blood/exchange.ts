import { type Board, handOf, type SeatTiles, type Tile, tilesWith } from '../board/Board.ts';
import type { Seat } from '../protocol/seats.ts';
import type { MessageOf } from '../protocol/TableMessages.ts';
import type { bloodMessages } from './messages.ts';
import { receiverOf } from './swapRoutes.ts';

type ExchangeReport = MessageOf<typeof bloodMessages.HUAN_SAN_Z_ANI>;

/**
 * An exchange of three tiles. A player's client only knows their own tiles; the server and recorded hands know those of
 * every seat, as `out`.
 */
export type Exchange =
  ExchangeReport | (Pick<ExchangeReport, 'siteArr' | 'saiZi'> & { out: readonly (readonly number[])[] });

/**
 * Passes three tiles of each hand to their next owner; the player at `mySite` sees their own. Returns the tiles that
 * were passed.
 */
export function exchangeTiles(board: Board, details: Exchange, mySite: Seat = -1): Set<Tile> {
  const { siteArr: seats, saiZi: die } = details;
  // If the others keep their hands, a single player gets their own tiles back. The server may not send these again.
  if (seats.length < 2) return new Set();

  // All players give their tiles away before anybody receives new ones.
  const transfers = seats.map((giver) => ({
    receiver: receiverOf(giver, die, seats),
    tiles: takeThree(board.seats[giver]!, valuesGivenBy(giver, details, mySite)),
  }));

  const knowsAllTiles = 'out' in details;
  for (const { receiver, tiles } of transfers) {
    const { hand } = board.seats[receiver]!;
    // The tiles stand or lie like the others in the receiver's hand. In a replay, the hands of other players lie open.
    for (const tile of tiles) tile.facing = hand[0]?.facing;
    hand.push(...tiles);
    if (knowsAllTiles) continue;

    // A player's client learns the values of the tiles that its player receives, and forgets those given away.
    const isForPlayer = receiver === mySite;
    setValues(tiles, isForPlayer ? receivedValues(details) : HIDDEN_VALUES);
  }

  for (const site of seats) setDrawnTileApart(board.seats[site]!);

  return new Set(transfers.flatMap(({ tiles }) => tiles));
}

function valuesGivenBy(site: Seat, details: Exchange, mySite: Seat): readonly number[] {
  if ('out' in details) return details.out[site]!;
  return site === mySite ? [details.chuPai1, details.chuPai2, details.chuPai3] : HIDDEN_VALUES;
}

const receivedValues = ({ ruPai1, ruPai2, ruPai3 }: ExchangeReport) => [ruPai1, ruPai2, ruPai3];

/** The banker, who begins, has one tile more than the other players. It is set apart like a drawn one. */
function setDrawnTileApart(seat: SeatTiles): void {
  const hasExtraTile = seat.hand.length % 3 === 2;
  if (hasExtraTile) seat.drawn = seat.hand.splice(-1);
}

/** Values of three tiles that another player gives away. 0 means that the value isn't known. */
export const HIDDEN_VALUES = [0, 0, 0];

/** Takes tiles with these values out of a hand. */
function takeThree(seat: SeatTiles, values: readonly number[]): Tile[] {
  const takenTiles = tilesWith(handOf(seat), values);
  if (takenTiles.length < values.length) throw new Error(`no tiles ${values} to give away`);

  const isKept = (tile: Tile) => !takenTiles.includes(tile);
  seat.hand = seat.hand.filter(isKept);
  seat.drawn = seat.drawn.filter(isKept);

  return takenTiles;
}

function setValues(tiles: Tile[], values: readonly number[]): void {
  for (const [index, tile] of tiles.entries()) tile.value = values[index]!;
}
