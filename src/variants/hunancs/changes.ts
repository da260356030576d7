import { type Board, handOf, tilesWith } from '../../table/board/Board.ts';
import { changes, seatOf, tileOf } from '../../table/board/changes.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import type { messages } from './messages.ts';

type Message<Id> = MessageOf<typeof messages, Id>;

/** What only this table's messages change about the tiles. */
export const ownChanges = {
  /** On tiles that a kong has opened also who opened them can win: the others lie beside his hand. */
  206: (board: Board, message: Message<206>): void => {
    const opened = message.isGang ? board.latest?.tiles : null;
    if (!opened) {
      changes[206]!(board, message);
      return;
    }
    const seat = seatOf(board, message.pSite);
    const won = tilesWith(opened, [message.paiArr[0]!.paiVal])[0]!;
    seat.discards = seat.discards.filter((tile) => !opened.includes(tile));
    seat.rows.beside = opened.filter((tile) => tile !== won);
    seat.hand = handOf(seat);
    seat.drawn = [Object.assign(won, { lies: 'up' as const })];
  },

  251: changes[203]!,
  252: changes[205]!,
  253: changes[204]!,

  300: ({ seats }: Board, { playerData }: Message<300>): void => {
    for (const [site, { IsKaiGang }] of playerData.entries()) if (IsKaiGang) seats[site]!.declared = 0;
  },

  303: (board: Board, { site, liangpaiArr }: Message<303>): void => {
    const hand = handOf(seatOf(board, site));
    const known = tilesWith(
      hand,
      liangpaiArr.map(({ paiVal }) => paiVal),
    );
    const hidden = hand.filter(({ value }) => !value);
    for (const [at, told] of liangpaiArr.entries()) {
      Object.assign(known[at] ?? hidden[at]!, tileOf(told), { lies: 'up' });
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

  /** All discards are told; what is missing was claimed, and what is new is the last tile of the wall. */
  307: (board: Board, { pSite, paiArr }: Message<307>): void => {
    const seat = seatOf(board, pSite);
    seat.discards = tilesWith(
      seat.discards,
      paiArr.map(({ paiVal }) => paiVal),
    );
    if (paiArr.length === seat.discards.length) return;
    const tile = tileOf(paiArr.at(-1)!);
    seat.drawn = [];
    seat.discards.push(tile);
    board.latest = { seat: pSite, tiles: [tile] };
  },

  314: (board: Board, { pSite }: Message<314>): void => {
    for (const tile of handOf(seatOf(board, pSite))) delete tile.lies;
  },
};
