import { Opt_Enum_MJ } from '../protocol/codes.ts';
import type { common, SEAT } from '../protocol/common.ts';
import type { Draft } from '../protocol/layouts.ts';
import type { Seat } from '../protocol/seats.ts';
import type { MessageOf } from '../protocol/TableMessages.ts';
import {
  type Board,
  COVERED_FLAG,
  emptySeat,
  handOf,
  isHandOpen,
  type Latest,
  type SeatTiles,
  type Tile,
  tilesWith,
} from './Board.ts';
import { tileOf } from './changes.ts';
import { sortHand } from './order.ts';

type Whole = MessageOf<typeof common, 503>;
type Player = Whole['playerData'][number];

const LAID_DOWN = 1;
const WHOLE_HAND = 13;
const { OPT_CHI, OPT_PENG, OPT_MGANG, OPT_AGANG } = Opt_Enum_MJ;
const MELDS: readonly number[] = [OPT_CHI, OPT_PENG, OPT_MGANG, OPT_AGANG];

/** Creates the board from message 503, which a player receives after a reconnect. The wild tiles are sent later. */
export function fromSnapshot(message: Whole): Board {
  const seats = message.playerData.map((player) => seatOf(player, message.daoState === LAID_DOWN));
  return { seats, wall: message.pai_leavenum, latest: latestOf(message, seats), wild: [] };
}

function seatOf(player: Player, isLaidDown: boolean): SeatTiles {
  const shown = player.showPaiArr.map(tileOf);
  const hidden = Array.from({ length: player.handNum - shown.length }, (): Tile => ({ value: 0, flag: 0 }));
  const hand = [...shown, ...hidden];
  if (isLaidDown) for (const tile of hand) tile.facing = 'up';
  const drawn = apartOf(hand, player);
  return {
    ...emptySeat(),
    hand: hand.filter((tile) => !drawn.includes(tile)),
    drawn,
    discards: player.dachuArr.map(tileOf),
    melds: player.cpgArr.map(({ operCode, paiArr }) => ({
      code: operCode,
      tiles: paiArr.map((told) => ({ ...tileOf(told), owner: told.paiOwner })),
    })),
    rows: player.buhuaArr.length ? { flowers: player.buhuaArr.map(tileOf) } : {},
  };
}

/** Added to the flags of tiles that were drawn together, if there are several. */
const DRAWN_TOGETHER = 80;

/** Returns the tiles set apart from the hand: the one that was drawn last, or all that were drawn together. */
function apartOf(hand: Tile[], { lpaiVal, cpgArr }: Player): Tile[] {
  const more = hand.length + 3 * cpgArr.length - WHOLE_HAND;
  if (more > 1) {
    const marked = hand.filter(({ flag }) => flag >= DRAWN_TOGETHER);
    for (const tile of marked) tile.flag -= DRAWN_TOGETHER;
    return marked.length ? marked : hand.slice(-more);
  }
  if (hand.length % 3 !== 2) return [];
  return [(lpaiVal > 0 && hand.findLast(({ value }) => value === lpaiVal)) || sortHand(hand)[0]!];
}

/** If a tile was turned over together with others, a flag from this value on means that it can no longer be claimed. */
const TAKEN = 50;

/**
 * Finds the tiles that may be claimed after the last operation. After a win, turns the winner's separate tile face up.
 */
function latestOf({ operCode, pSite, operPaiArr }: Whole, seats: SeatTiles[]): Latest | null {
  const seat = seats[pSite];
  if (operCode === Opt_Enum_MJ.OPT_HU) for (const tile of seat?.drawn ?? []) tile.facing = 'up';
  if (!seat || MELDS.includes(operCode) || !operPaiArr.length) return null;
  const [value] = operPaiArr.map(({ paiVal }) => paiVal);
  const added = seat.melds.find(({ code, tiles }) => code === Opt_Enum_MJ.OPT_BGANG && tiles.at(-1)!.value === value);
  // Several tiles may be sent in any order.
  const out = operPaiArr
    .filter(({ paiflg }, _at, { length }) => length < 2 || paiflg < TAKEN)
    .map(({ paiVal }) => paiVal);
  const last = out.length ? seat.discards.slice(-out.length) : [];
  const isOut = last.length > 0 && tilesWith(last, out).length === out.length;
  const tiles = operCode === Opt_Enum_MJ.OPT_BGANG ? added?.tiles.slice(-1) : isOut ? last : null;
  return tiles ? { seat: pSite, tiles } : null;
}

const told = ({ value, flag }: Tile) => ({ paiVal: value, paiflg: flag });

/** Returns what message 503 tells `viewer` about a seat. The hands and concealed kongs of others stay hidden. */
export function seatSnapshot(seat: SeatTiles, pSite: Seat, viewer: Seat, isLaidDown = false): Draft<typeof SEAT> {
  const tiles = handOf(seat);
  const isOpen = isLaidDown || pSite === viewer || isHandOpen(seat);
  const [apart, ...more] = isOpen ? seat.drawn : [];
  const together = more.length ? seat.drawn : [];
  const known = (tile: Tile) => (isOpen || tile.flag !== COVERED_FLAG ? told(tile) : { ...told(tile), paiVal: 0 });
  return {
    pSite,
    handNum: tiles.length,
    showPaiArr: isOpen
      ? tiles.map((tile) => told(together.includes(tile) ? { ...tile, flag: tile.flag + DRAWN_TOGETHER } : tile))
      : [],
    lpaiVal: apart?.value,
    lpaiflg: apart?.flag,
    dachuArr: seat.discards.map(known),
    cpgArr: seat.melds.map(({ code, tiles }) => ({
      operCode: code,
      paiArr: tiles.map((tile) => ({ ...known(tile), paiOwner: tile.owner })),
    })),
    buhuaArr: seat.rows.flowers?.map(told),
  };
}
