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

/** Values of three tiles that another player gives away or receives. 0 means that the value isn't known. */
export const HIDDEN_VALUES = [0, 0, 0];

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

  for (const { receiver, tiles } of transfers) {
    // A player's client learns the values of the tiles that its player receives, and forgets those given away.
    const newValues = valuesReceivedBy(receiver, details, mySite);
    if (newValues) for (const [index, tile] of tiles.entries()) tile.value = newValues[index]!;
    addToHand(board.seats[receiver]!, tiles);
  }

  return new Set(transfers.flatMap(({ tiles }) => tiles));
}

function valuesGivenBy(seat: Seat, details: Exchange, mySite: Seat): readonly number[] {
  if ('out' in details) return details.out[seat]!;
  return seat === mySite ? [details.chuPai1, details.chuPai2, details.chuPai3] : HIDDEN_VALUES;
}

/** Returns null if the values of all tiles are known already. */
function valuesReceivedBy(seat: Seat, details: Exchange, mySite: Seat): readonly number[] | null {
  if ('out' in details) return null;
  return seat === mySite ? [details.ruPai1, details.ruPai2, details.ruPai3] : HIDDEN_VALUES;
}

/** Takes tiles with these values out of a hand. */
function takeThree(seat: SeatTiles, values: readonly number[]): Tile[] {
  const takenTiles = tilesWith(handOf(seat), values);
  if (takenTiles.length < values.length) throw new Error(`no tiles ${values} to give away`);

  const isKept = (tile: Tile) => !takenTiles.includes(tile);
  seat.hand = seat.hand.filter(isKept);
  seat.drawn = seat.drawn.filter(isKept);

  return takenTiles;
}

/** Adds the received tiles. They stand or lie like the others; in a replay, the hands of other players lie open. */
function addToHand(seat: SeatTiles, tiles: readonly Tile[]): void {
  const facing = seat.hand[0]?.facing;
  for (const tile of tiles) tile.facing = facing;
  seat.hand.push(...tiles);

  // The banker, who begins, has one tile more than the other players. It is set apart like a drawn one.
  const hasExtraTile = seat.hand.length % 3 === 2;
  if (hasExtraTile) seat.drawn = seat.hand.splice(-1);
}
