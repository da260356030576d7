import { type Board, handOf, type Tile } from '../../table/board/Board.ts';
import { changes, seatOf, tileOf } from '../../table/board/changes.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import type { messages } from './messages.ts';

type Message<Id> = MessageOf<typeof messages, Id>;
type Told = Parameters<typeof tileOf>[0];

/** Flag of a tile in a kong that was opened before, and doesn't come out of the hand. */
const OPENED = 51;

/** Behind opened tiles lie two dice; the last tiles of the wall may come without. */
export function openedBy<One extends Told>({ paiArr, ishaidi }: { paiArr: readonly One[]; ishaidi: number }) {
  const count = paiArr.length - 2;
  const tiles = paiArr.slice(0, ishaidi ? Math.max(1, count) : count);
  const dice = ishaidi && count < 1 ? [] : paiArr.slice(-2).map(({ paiVal }) => paiVal);
  return { tiles, dice };
}

/** A tile for each that is told: those that lie there, and new ones for the rest. */
function tilesFor(lying: readonly Tile[], told: readonly Told[]): Tile[] {
  const left = [...lying];
  return told.map((one) => {
    const at = left.findIndex(({ value }) => value === one.paiVal);
    return at < 0 ? tileOf(one) : left.splice(at, 1)[0]!;
  });
}

/** Takes tiles that a kong has opened off the table. Who comes later gets some like them. */
function takeOpened({ seats, latest }: Board, told: readonly Told[]): Tile[] {
  const opener = latest && seats[latest.seat];
  const opened = opener?.discards.filter((tile) => latest!.tiles.includes(tile)) ?? [];
  const taken = tilesFor(opened, told);
  if (opener) opener.discards = opener.discards.filter((tile) => !taken.includes(tile));
  return taken;
}

/** A kong of the own hand, to which opened tiles may belong. */
const ownKong = (code: 204 | 205) => (board: Board, message: Message<252>) => {
  const opened = message.paiArr.filter(({ paiflg }) => paiflg === OPENED);
  const tiles = takeOpened(board, opened).map((tile) => Object.assign(tile, { flag: OPENED }));
  seatOf(board, message.pSite).drawn.push(...tiles);
  changes[code]!(board, message);
};

/** What only this table's messages change about the tiles. */
export const ownChanges = {
  /** On tiles that a kong has opened also who opened them can win: the others lie beside his hand. */
  206: (board: Board, message: Message<206>): void => {
    if (!message.isGang) {
      changes[206]!(board, message);
      return;
    }
    const seat = seatOf(board, message.pSite);
    const [won, ...others] = takeOpened(board, message.paiArr);
    seat.rows.beside = others;
    seat.hand = handOf(seat);
    seat.drawn = [Object.assign(won!, { lies: 'up' as const })];
  },

  251: changes[203]!,
  252: ownKong(205),
  253: ownKong(204),

  300: ({ seats }: Board, { playerData }: Message<300>): void => {
    for (const [site, { IsKaiGang }] of playerData.entries()) if (IsKaiGang > 0) seats[site]!.declared = 0;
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
  306: (board: Board, message: Message<306>): void => {
    const { site, ishaidi } = message;
    const seat = seatOf(board, site);
    const opened = openedBy(message).tiles.map(tileOf);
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
