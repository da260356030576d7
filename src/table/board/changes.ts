import { Opt_Enum_MJ } from '../protocol/codes.ts';
import type { common } from '../protocol/common.ts';
import type { Seat } from '../protocol/seats.ts';
import type { MessageOf } from '../protocol/TableMessages.ts';
import {
  type Board,
  COVERED,
  emptyBoard,
  handOf,
  hasDeclared,
  liesOpen,
  type SeatTiles,
  type Tile,
  wonBy,
} from './Board.ts';
import { inOrder } from './order.ts';

type Message<Id> = MessageOf<typeof common, Id>;
type Operation = Message<200>;
type Told = { paiVal: number; paiflg: number };

export const tileOf = ({ paiVal, paiflg }: Told): Tile => ({ value: paiVal, flag: paiflg });

function reveal(tile: Tile, { paiVal, paiflg }: Told): Tile {
  if (paiVal > 0) Object.assign(tile, { value: paiVal, flag: paiflg });
  return tile;
}

/** It lies open from now on, also where it is told with the mark of its group. */
function turnOver(tile: Tile, told: Told): void {
  reveal(tile, told);
  if (told.paiVal > 0 && tile.flag === COVERED) tile.flag = 0;
}

export const seatOf = (board: Board, seat: Seat): SeatTiles => {
  const tiles = board.seats[seat];
  if (!tiles) throw new Error(`there is no seat ${seat}`);
  return tiles;
};

/** One that was told so, else one of that value, else a hidden one: which, doesn't tell whether it was just drawn. */
function find(tiles: readonly Tile[], { paiVal, paiflg }: Told): Tile | undefined {
  const hidden = tiles.filter(({ value }) => !value);
  return (
    tiles.findLast(({ value, flag }) => value === paiVal && flag === paiflg) ??
    tiles.findLast(({ value }) => value === paiVal) ??
    hidden[paiVal % hidden.length]
  );
}

/** Takes a tile out of a hand. Who has bound himself, or won, plays what he has drawn. */
export function take(seat: SeatTiles, told: Told): Tile {
  const tiles = handOf(seat);
  const isBound = hasDeclared(seat) || wonBy(seat).length > 0;
  const tile = (isBound && find(seat.drawn, told)) || find(tiles, told);
  if (!tile) throw new Error(`no tile ${told.paiVal} in the hand`);
  seat.hand = tiles.filter((other) => other !== tile);
  seat.drawn = [];
  // A shown hand may have held it otherwise than it lies from now on.
  delete tile.lies;
  return reveal(tile, told);
}

/** Puts a tile apart when the player has to discard. */
function setApart(board: Board, seat: SeatTiles): void {
  const tiles = inOrder(handOf(seat), board.wild, seat.missing);
  seat.drawn = tiles.length % 3 === 2 ? tiles.splice(0, 1) : [];
  seat.hand = tiles;
}

/** Takes what was just discarded, or added to a kong, off the table; after that it still can be won on. */
function claim(board: Board, told: Told): Tile {
  const { latest } = board;
  const tile = latest?.tiles.find(({ value }) => value === told.paiVal);
  if (!latest || !tile) throw new Error(`nobody has just put out a tile ${told.paiVal}`);
  const from = seatOf(board, latest.seat);
  const rows = [from.discards, from.drawn, ...from.melds.map((meld) => meld.tiles)];
  const row = rows.find((tiles) => tiles.includes(tile));
  // A second winner gets one like it.
  if (!row) return { ...tile };
  row.splice(row.indexOf(tile), 1);
  return tile;
}

/** Chow, pung and the kongs that begin a group of their own. */
export function meld(code: number) {
  return (board: Board, { pSite, paiArr }: Operation): void => {
    const seat = seatOf(board, pSite);
    const tiles = paiArr.map((told) => {
      const tile = told.paiOwner === pSite ? take(seat, told) : claim(board, told);
      return Object.assign(tile, { flag: told.paiflg, owner: told.paiOwner });
    });
    seat.melds.push({ code, tiles });
    setApart(board, seat);
    board.latest = null;
  };
}

/** One more tile on a group of its kind that lies open; whoever waits for it may win on it. */
function addedKong(board: Board, { pSite, paiArr }: Operation): void {
  const seat = seatOf(board, pSite);
  // All tiles may be told; the last one is new, and may be a wild one.
  const { paiVal } = paiArr[0]!;
  const told = paiArr.at(-1)!;
  const ofValue = seat.melds.filter(({ code, tiles }) => code !== Opt_Enum_MJ.OPT_CHI && tiles[0]!.value === paiVal);
  // Where there are eight of a tile, he may have a kong of it already.
  const pung = ofValue.find(({ tiles }) => tiles.length < 4) ?? ofValue[0];
  if (!pung) throw new Error(`no pung of ${paiVal}`);
  const tile = Object.assign(take(seat, told), { owner: pSite });
  pung.code = Opt_Enum_MJ.OPT_BGANG;
  pung.tiles.push(tile);
  setApart(board, seat);
  board.latest = { seat: pSite, tiles: [tile] };
}

type Changes = { readonly [Id in keyof (typeof common)['layouts']]?: (board: Board, message: Message<Id>) => void };

/** What each message changes about the tiles on the table. A change that can't be throws: then only the whole table helps. */
export const changes = {
  110: (board, { zhuangSite, paiArr }) => {
    const { wild } = board;
    Object.assign(board, emptyBoard(board.seats.length), { wild });
    for (const dealt of paiArr) seatOf(board, dealt.paiOwner).hand.push(tileOf(dealt));
    const banker = seatOf(board, zhuangSite);
    if (banker.hand.length % 3 === 2) banker.drawn = banker.hand.splice(-1);
  },

  111: (board, { pSite, paiArr }) => {
    const seat = seatOf(board, pSite);
    const isOpen = liesOpen(seat);
    seat.hand = handOf(seat);
    seat.drawn = paiArr.map(tileOf);
    if (isOpen) for (const tile of seat.drawn) tile.lies = 'up';
    board.latest = null;
  },

  114: (board, { laizp, laiz }) => {
    board.wild = [laizp, laiz];
  },

  118: (board, { pai_leavenum }) => {
    board.wall = pai_leavenum;
  },

  200: (board, { pSite, paiArr }) => {
    const seat = seatOf(board, pSite);
    const tile = take(seat, paiArr[0]!);
    seat.discards.push(tile);
    board.latest = { seat: pSite, tiles: [tile] };
  },

  201: meld(Opt_Enum_MJ.OPT_CHI),
  202: meld(Opt_Enum_MJ.OPT_PENG),
  203: meld(Opt_Enum_MJ.OPT_MGANG),
  204: meld(Opt_Enum_MJ.OPT_AGANG),
  205: addedKong,

  206: (board, { pSite, paiArr }) => {
    const seat = seatOf(board, pSite);
    const told = paiArr[0]!;
    const tile = told.paiOwner === pSite ? take(seat, told) : claim(board, told);
    seat.hand = handOf(seat);
    seat.drawn = [Object.assign(tile, { lies: 'up' })];
  },

  300: (board, { laiziArr }) => {
    board.wild = laiziArr.map(({ paiVal }) => paiVal).filter((value) => value > 0);
  },

  501: (board, { players }) => {
    // Where no tiles are told, nothing is laid down.
    if (players.every(({ paiArr }) => !paiArr.length)) return;
    for (const { pSite, paiArr, angArr } of players) {
      const seat = seatOf(board, pSite);
      showHand(seat, paiArr);
      // Of a concealed kong the fourth tile tells what it is.
      const covered = seat.melds.filter(({ tiles }) => tiles[0]!.flag === COVERED);
      covered.forEach(({ tiles }, k) => void (angArr[k] && tiles[3] && turnOver(tiles[3], angArr[k])));
    }
  },
} satisfies Changes as Changes;

/**
 * A discard with which a seat binds itself for the rest of the hand; `level` says how far. A covered one lies face down,
 * and only its owner knows it.
 */
export const declares =
  ({ level = () => 0, isCovered = false }: { level?(message: Operation): number; isCovered?: boolean } = {}) =>
  (board: Board, message: Operation): void => {
    changes[200]!(board, message);
    const seat = seatOf(board, message.pSite);
    seat.declared = level(message);
    if (isCovered) seat.discards.at(-1)!.flag = COVERED;
  };

/** Tiles that leave the hand for a row of their own; new ones are drawn for them. */
export const laidAside =
  (row = 'flowers') =>
  (board: Board, { pSite, paiArr }: Operation): void => {
    const seat = seatOf(board, pSite);
    const tiles = paiArr.map((told) => take(seat, told));
    seat.rows[row] = [...(seat.rows[row] ?? []), ...tiles];
  };

const toFlowers = laidAside();

/** Of several tiles those that aren't told as his own were never in the hand, and lie there all the same. */
export function severalAside(board: Board, message: Operation): void {
  const { pSite, paiArr } = message;
  const isOwn = ({ paiOwner }: (typeof paiArr)[number]) => paiOwner === pSite;
  toFlowers(board, { ...message, paiArr: paiArr.filter(isOwn) });
  seatOf(board, pSite).rows.flowers!.push(...paiArr.filter((told) => !isOwn(told)).map(tileOf));
}

/** Several tiles are drawn at once, of which the last one stands apart. */
export function drawSeveral(board: Board, message: Message<111>): void {
  changes[111]!(board, message);
  const seat = seatOf(board, message.pSite);
  seat.hand.push(...seat.drawn.splice(0, seat.drawn.length - 1));
}

function showHand(seat: SeatTiles, told: Told[]): void {
  const tiles = handOf(seat);
  const hidden = tiles.filter(({ value }) => !value);
  const left = [...told];
  for (const { value } of tiles.filter((tile) => tile.value)) {
    // What he has claimed for his win is known, and may be told with his hand, or not.
    if (left.length <= hidden.length) break;
    const known = left.findIndex(({ paiVal }) => paiVal === value);
    if (known >= 0) left.splice(known, 1);
  }
  hidden.forEach((tile, k) => void (left[k] && reveal(tile, left[k])));
  for (const tile of tiles) tile.lies = 'up';
}
