import { type Board, handOf, type Tile } from '../../table/board/Board.ts';
import { changes, seatOf, tileOf } from '../../table/board/changes.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import type { messages } from './messages.ts';

type Message<Id> = MessageOf<typeof messages, Id>;

/** A tile for each that is told: those that lie there, and new ones for the rest. */
function tilesFor(lying: readonly Tile[], told: readonly Parameters<typeof tileOf>[0][]): Tile[] {
  const left = [...lying];
  return told.map((one) => {
    const at = left.findIndex(({ value }) => value === one.paiVal);
    return at < 0 ? tileOf(one) : left.splice(at, 1)[0]!;
  });
}

/** What only this table's messages change about the tiles. */
export const ownChanges = {
  /** On tiles that a kong has opened also who opened them can win: the others lie beside his hand. */
  206: (board: Board, message: Message<206>): void => {
    if (!message.isGang) {
      changes[206]!(board, message);
      return;
    }
    const seat = seatOf(board, message.pSite);
    const opener = board.seats[board.latest?.seat ?? message.pSite]!;
    // A second winner gets tiles like those that the first one has taken.
    const opened = opener.discards.filter((tile) => board.latest?.tiles.includes(tile));
    const [won, ...others] = tilesFor(opened, message.paiArr);
    opener.discards = opener.discards.filter((tile) => tile !== won && !others.includes(tile));
    seat.rows.beside = others;
    seat.hand = handOf(seat);
    seat.drawn = [Object.assign(won!, { lies: 'up' as const })];
  },

  251: changes[203]!,
  252: changes[205]!,
  253: changes[204]!,

  300: ({ seats }: Board, { playerData }: Message<300>): void => {
    for (const [site, { IsKaiGang }] of playerData.entries()) if (IsKaiGang) seats[site]!.declared = 0;
  },

  /** Tiles without a value stay hidden. */
  303: (board: Board, { site, liangpaiArr }: Message<303>): void => {
    const hand = handOf(seatOf(board, site));
    for (const told of liangpaiArr.filter(({ paiVal }) => paiVal > 0)) {
      const known = hand.find(({ value, lies }) => value === told.paiVal && !lies);
      Object.assign(known ?? hand.find(({ value }) => !value)!, tileOf(told), { lies: 'up' });
    }
  },

  /** Who has opened tiles plays what he draws from now on. The last tile of the wall belongs to who takes it. */
  306: (board: Board, { site, paiArr, ishaidi }: Message<306>): void => {
    const seat = seatOf(board, site);
    const opened = paiArr.slice(0, -2).map(tileOf);
    board.latest = ishaidi ? null : { seat: site, tiles: opened };
    if (ishaidi) seat.drawn = opened.map((tile) => ({ ...tile, lies: 'up' }));
    else {
      seat.declared = 0;
      seat.discards.push(...opened);
    }
  },

  /** All discards are told; what is missing was claimed, and what is new are the last tiles of the wall. */
  307: (board: Board, { pSite, paiArr }: Message<307>): void => {
    const seat = seatOf(board, pSite);
    const before = seat.discards;
    seat.discards = tilesFor(before, paiArr);
    const tiles = seat.discards.filter((tile) => !before.includes(tile));
    if (!tiles.length) return;
    seat.drawn = [];
    board.latest = { seat: pSite, tiles };
  },

  314: (board: Board, { pSite }: Message<314>): void => {
    for (const tile of handOf(seatOf(board, pSite))) delete tile.lies;
  },
};
