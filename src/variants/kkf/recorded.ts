import { WILD_FLAG } from '../../table/board/Board.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import type { MoveReaders, RecordedMove } from '../../table/replay/moveReaders.ts';
import type { ReplayOper, ReplayPai } from '../../table/replay/replayFile.ts';
import { RED_DRAGON, WHITE_DRAGON } from './layingAside.ts';
import type { fkkkf } from './messages.ts';
import { kkf } from './messages.ts';
import type { Notice } from './notices.ts';

type Flip = MessageOf<typeof fkkkf.OPT_FAN_LAIZI>;
type Fans = { FanshuArr: number[] };

const EMPTY_TILE: ReplayPai = { paiVal: 0, paiflg: 0, paiIndex: 0, paifrom: 0 };

/**
 * Stores up to four values in the fields of the first tile. Empty tiles are added, because `unpackValues` uses the
 * number of tiles to find out how many values there are.
 */
function packValues(values: readonly number[]): ReplayPai[] {
  const [paiVal = 0, paiflg = 0, paiIndex = 0, paifrom = 0] = values;
  const emptyTiles = values.slice(1).map(() => EMPTY_TILE);
  return [{ paiVal, paiflg, paiIndex, paifrom }, ...emptyTiles];
}

/** Returns the values that `packValues` has stored. */
function unpackValues({ paiArr }: RecordedMove): number[] {
  const { paiVal, paiflg, paiIndex, paifrom } = paiArr[0];
  return [paiVal, paiflg, paiIndex, paifrom].slice(0, paiArr.length);
}

/** How messages about the wild tile, notices and fans are recorded, by message id. */
export const MESSAGE_RECORDERS: Record<number, ((message: any) => Omit<ReplayOper, 'operCode'>) | undefined> =
  kkf.byId<any>({
    // The tile turned up, the wild tile (with its kind added to the flag), and the skin tiles (bonus tiles).
    OPT_FAN_LAIZI: ({ laizp, laiz, IsFengLai, GudingGang, GudingGang2 }: Flip) => {
      const secondSkin = laizp === GudingGang ? GudingGang2 : laizp;
      return {
        pSite: 0,
        paiArr: [
          { ...EMPTY_TILE, paiVal: laizp },
          { ...EMPTY_TILE, paiVal: laiz, paiflg: WILD_FLAG + IsFengLai },
          { ...EMPTY_TILE, paiVal: GudingGang },
          { ...EMPTY_TILE, paiVal: secondSkin },
        ],
      };
    },
    // `baosite`, the seat that pays for others, is stored as its number minus 1. `moveReaders` adds the 1 again.
    PAYER_NOTICE: ({ playersite, type, huase = 0, baosite = 0, baopaiopt }: Notice) => ({
      pSite: playersite,
      paiArr: packValues([type, huase, baosite - 1, baopaiopt]),
    }),
    FANS: ({ FanshuArr }: Fans) => ({ pSite: 0, paiArr: packValues(FanshuArr) }),
  });

export const moveReaders: MoveReaders = {
  [kkf.OPT_FAN_LAIZI]: ({ paiArr: [turnedTile, wildTile = turnedTile] }) =>
    kkf.create(kkf.OPT_FAN_LAIZI, {
      laizp: turnedTile.paiVal,
      laiz: wildTile.paiVal,
      // Some servers don't record the kind of the wild tile, but only the flag that every wild tile has.
      IsFengLai: Math.max(0, wildTile.paiflg - WILD_FLAG),
      GudingGang: RED_DRAGON,
      GudingGang2: WHITE_DRAGON,
    }),
  [kkf.PAYER_NOTICE]: (move) => {
    const [type, huase, storedSeat = 0, baopaiopt] = unpackValues(move);
    // The file has one unsigned byte for each value, so it contains 255 instead of -1 for seat 0.
    const baosite = (storedSeat + 1) % 256;
    return kkf.create(kkf.PAYER_NOTICE, { playersite: move.pSite, type, huase, baosite, baopaiopt });
  },
  [kkf.FANS]: (move) => kkf.create(kkf.FANS, { FanshuArr: unpackValues(move) }),
};
