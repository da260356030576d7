import { Opt_Enum_MJ } from '../protocol/codes.ts';
import type { common, SEAT } from '../protocol/common.ts';
import type { Draft } from '../protocol/layouts.ts';
import type { Seat } from '../protocol/seats.ts';
import type { MessageOf } from '../protocol/TableMessages.ts';
import {
  type Board,
  type ClaimableTiles,
  COVERED_FLAG,
  emptySeat,
  handOf,
  isHandOpen,
  type SeatTiles,
  type Tile,
  tilesWith,
} from './Board.ts';
import { tileOf } from './changes.ts';
import { sortHand } from './order.ts';

type FullTable = MessageOf<typeof common.OPT_RECONECT>;
type Player = FullTable['playerData'][number];

const LAID_DOWN = 1;
const FULL_HAND_SIZE = 13;
const { OPT_CHI, OPT_PENG, OPT_MGANG, OPT_AGANG } = Opt_Enum_MJ;
const MELD_CODES: readonly number[] = [OPT_CHI, OPT_PENG, OPT_MGANG, OPT_AGANG];

/** Creates the board from `OPT_RECONECT`, which a player receives after a reconnect. The wild tiles are sent later. */
export function boardFromSnapshot(message: FullTable): Board {
  const seats = message.playerData.map((player) => seatFromSnapshot(player, message.daoState === LAID_DOWN));
  return { seats, wall: message.pai_leavenum, latest: claimableTilesOf(message, seats), wild: [] };
}

function seatFromSnapshot(player: Player, isLaidDown: boolean): SeatTiles {
  const shown = player.showPaiArr.map(tileOf);
  const hidden = Array.from({ length: player.handNum - shown.length }, (): Tile => ({ value: 0, flag: 0 }));
  const hand = [...shown, ...hidden];
  if (isLaidDown) for (const tile of hand) tile.facing = 'up';
  const drawn = separateTilesOf(hand, player);
  return {
    ...emptySeat(),
    hand: hand.filter((tile) => !drawn.includes(tile)),
    drawn,
    discards: player.dachuArr.map(tileOf),
    melds: player.cpgArr.map(({ operCode, paiArr }) => ({
      code: operCode,
      tiles: paiArr.map((sentTile) => ({ ...tileOf(sentTile), owner: sentTile.paiOwner })),
    })),
    rows: player.buhuaArr.length ? { flowers: player.buhuaArr.map(tileOf) } : {},
  };
}

/** Added to the flags of tiles that were drawn together, if there are several. */
const DRAWN_TOGETHER = 80;

/** Returns the tiles set apart from the hand: the one that was drawn last, or all that were drawn together. */
function separateTilesOf(hand: Tile[], { lpaiVal, cpgArr }: Player): Tile[] {
  const extra = hand.length + 3 * cpgArr.length - FULL_HAND_SIZE;
  if (extra > 1) {
    const marked = hand.filter(({ flag }) => flag >= DRAWN_TOGETHER);
    for (const tile of marked) tile.flag -= DRAWN_TOGETHER;
    return marked.length ? marked : hand.slice(-extra);
  }
  if (hand.length % 3 !== 2) return [];
  return [(lpaiVal > 0 && hand.findLast(({ value }) => value === lpaiVal)) || sortHand(hand)[0]!];
}

/** If a tile was turned over together with others, a flag from this value on means that it can no longer be claimed. */
const TAKEN_FLAG = 50;

/**
 * Finds the tiles that may be claimed after the last operation. After a win, turns the winner's separate tile face up.
 */
function claimableTilesOf({ operCode, pSite, operPaiArr }: FullTable, seats: SeatTiles[]): ClaimableTiles | null {
  const seat = seats[pSite];
  if (operCode === Opt_Enum_MJ.OPT_HU) for (const tile of seat?.drawn ?? []) tile.facing = 'up';
  if (!seat || MELD_CODES.includes(operCode) || !operPaiArr.length) return null;
  const [value] = operPaiArr.map(({ paiVal }) => paiVal);
  const extendedPung = seat.melds.find(
    ({ code, tiles }) => code === Opt_Enum_MJ.OPT_BGANG && tiles.at(-1)!.value === value,
  );
  // Several tiles may be sent in any order.
  const discardedValues = operPaiArr
    .filter(({ paiflg }, _at, { length }) => length < 2 || paiflg < TAKEN_FLAG)
    .map(({ paiVal }) => paiVal);
  const lastDiscards = discardedValues.length ? seat.discards.slice(-discardedValues.length) : [];
  const areStillDiscarded =
    lastDiscards.length > 0 && tilesWith(lastDiscards, discardedValues).length === discardedValues.length;
  const tiles =
    operCode === Opt_Enum_MJ.OPT_BGANG ? extendedPung?.tiles.slice(-1) : areStillDiscarded ? lastDiscards : null;
  return tiles ? { seat: pSite, tiles } : null;
}

const sentTile = ({ value, flag }: Tile) => ({ paiVal: value, paiflg: flag });

/** Returns what `OPT_RECONECT` tells `viewer` about a seat. The hands and concealed kongs of others stay hidden. */
export function seatSnapshot(seat: SeatTiles, pSite: Seat, viewer: Seat, isLaidDown = false): Draft<typeof SEAT> {
  const tiles = handOf(seat);
  const isOpen = isLaidDown || pSite === viewer || isHandOpen(seat);
  const [apart, ...extra] = isOpen ? seat.drawn : [];
  const drawnTogether = extra.length ? seat.drawn : [];
  const knownTile = (tile: Tile) =>
    isOpen || tile.flag !== COVERED_FLAG ? sentTile(tile) : { ...sentTile(tile), paiVal: 0 };
  return {
    pSite,
    handNum: tiles.length,
    showPaiArr: isOpen
      ? tiles.map((tile) =>
          sentTile(drawnTogether.includes(tile) ? { ...tile, flag: tile.flag + DRAWN_TOGETHER } : tile),
        )
      : [],
    lpaiVal: apart?.value,
    lpaiflg: apart?.flag,
    dachuArr: seat.discards.map(knownTile),
    cpgArr: seat.melds.map(({ code, tiles }) => ({
      operCode: code,
      paiArr: tiles.map((tile) => ({ ...knownTile(tile), paiOwner: tile.owner })),
    })),
    buhuaArr: seat.rows.flowers?.map(sentTile),
  };
}
