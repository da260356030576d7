import { Opt_Enum_MJ } from '../protocol/codes.ts';
import type { common, SEAT } from '../protocol/common.ts';
import type { Draft } from '../protocol/layouts.ts';
import type { Seat } from '../protocol/seats.ts';
import type { MessageOf } from '../protocol/TableMessages.ts';
import { type Board, emptySeat, handOf, type Latest, type SeatTiles, type Tile } from './Board.ts';
import { tileOf } from './changes.ts';
import { inOrder } from './order.ts';

type Whole = MessageOf<typeof common, 503>;
type Player = Whole['playerData'][number];

const LAID_DOWN = 1;

/** The table as message 503 tells it to somebody who comes back. Wild tiles come after it. */
export function fromSnapshot(message: Whole): Board {
  const seats = message.playerData.map((player) => seatOf(player, message.daoState === LAID_DOWN));
  return { seats, wall: message.pai_leavenum, latest: latestOf(message, seats), wild: [] };
}

function seatOf(player: Player, isLaidDown: boolean): SeatTiles {
  const shown = player.showPaiArr.map(tileOf);
  const hidden = Array.from({ length: player.handNum - shown.length }, (): Tile => ({ value: 0, flag: 0 }));
  const hand = [...shown, ...hidden];
  if (isLaidDown) for (const tile of hand) tile.lies = 'up';
  const apart = hand.findLastIndex(({ value }) => value === player.lpaiVal);
  const drawn =
    hand.length % 3 === 2 ? hand.splice(player.lpaiVal > 0 ? apart : hand.indexOf(inOrder(hand)[0]!), 1) : [];
  return {
    ...emptySeat(),
    hand,
    drawn,
    discards: player.dachuArr.map(tileOf),
    melds: player.cpgArr.map(({ operCode, paiArr }) => ({
      code: operCode,
      tiles: paiArr.map((told) => ({ ...tileOf(told), owner: told.paiOwner })),
    })),
    flowers: player.buhuaArr.map(tileOf),
  };
}

/** The last operation says which tile may be claimed; after a win, whose tile apart has won. */
function latestOf({ operCode, pSite, operPaiArr }: Whole, seats: SeatTiles[]): Latest | null {
  const seat = seats[pSite];
  if (operCode === Opt_Enum_MJ.OPT_HU) for (const tile of seat?.drawn ?? []) tile.lies = 'up';
  const value = operPaiArr[0]?.paiVal;
  const added = seat?.melds.find(({ code, tiles }) => code === Opt_Enum_MJ.OPT_BGANG && tiles[3]?.value === value);
  const tile = { [Opt_Enum_MJ.OPT_CHU_PAI]: seat?.discards.at(-1), [Opt_Enum_MJ.OPT_BGANG]: added?.tiles[3] }[operCode];
  return tile ? { seat: pSite, tiles: [tile] } : null;
}

const told = ({ value, flag }: Tile) => ({ paiVal: value, paiflg: flag });

/** What message 503 tells `viewer` about a seat: the hands of others, and their concealed kongs, stay hidden. */
export function toldAbout(seat: SeatTiles, pSite: Seat, viewer: Seat, isLaidDown = false): Draft<typeof SEAT> {
  const tiles = handOf(seat);
  const isOpen = isLaidDown || pSite === viewer;
  const apart = isOpen ? seat.drawn[0] : undefined;
  return {
    pSite,
    handNum: tiles.length,
    showPaiArr: isOpen ? tiles.map(told) : [],
    lpaiVal: apart?.value,
    lpaiflg: apart?.flag,
    dachuArr: seat.discards.map(told),
    cpgArr: seat.melds.map(({ code, tiles }) => ({
      operCode: code,
      paiArr: tiles.map((tile) => ({
        paiVal: isOpen || tile.flag !== 10 ? tile.value : 0,
        paiflg: tile.flag,
        paiOwner: tile.owner,
      })),
    })),
    buhuaArr: seat.flowers.map(told),
  };
}
