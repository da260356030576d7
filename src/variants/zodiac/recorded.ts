import type { Seat } from '../../table/protocol/seats.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import type { MoveReaders, RecordedMove } from '../../table/replay/moveReaders.ts';
import type { FlipMessage } from './changes.ts';
import { FLIP_CODES } from './codes.ts';
import { animals, dbxl } from './messages.ts';
import { completedMaps, starMultiplier } from './starMaps.ts';

/** By how much each seat's treasures (bonus tiles) multiply its wins. */
export type Treasures = Pick<MessageOf<typeof animals.TREASURE_MULTIPLIERS>, 'playerDatas'>;

const bitOf = (site: Seat): number => 1 << site;

/** In the recording, `paiIndex` has a bit for each seat that has won on the tile. */
export const recordFlip = ({ pJsskSite: pSite, paiJsskArr }: FlipMessage) => ({
  pSite,
  paiArr: paiJsskArr.map(({ paiVal, paiflg, paiOwner, siteArr: winners }) => {
    const winnerBits = winners.reduce((bits, site) => bits | bitOf(site), 0);
    return { paiVal, paiflg, paiOwner, paiIndex: winnerBits };
  }),
});

/** Lists the winners of each tile in turn, starting with the player who turned over the tiles. */
function readFlip({ operCode, pSite: pJsskSite, paiArr }: RecordedMove) {
  const turnOrder = [0, 1, 2, 3].map((turn) => (pJsskSite + turn) % 4);
  const paiJsskArr = paiArr.map(({ paiVal, paiflg, paifrom: paiOwner, paiIndex: winnerBits }) => {
    const winners = turnOrder.filter((site) => (winnerBits & bitOf(site)) !== 0);
    return { paiVal, paiflg, paiOwner, siteArr: winners };
  });

  return dbxl.create(operCode as typeof dbxl.OPT_JSSK_HU, { pJsskSite, paiJsskArr });
}

export const recordTreasures = ({ playerDatas }: Treasures) => ({
  pSite: 0,
  paiArr: playerDatas.map(({ Multi, MultiFlag }) => ({ paiVal: Multi, paiflg: MultiFlag })),
});

export const recordStars = ({ site, xzpArr }: MessageOf<typeof animals.STARS>) => ({
  pSite: site,
  paiArr: xzpArr.map(({ XingVal }) => ({ paiVal: XingVal, paiflg: 0 })),
});

export const moveReaders: MoveReaders = {
  ...Object.fromEntries(FLIP_CODES.map((id) => [id, readFlip])),
  [animals.TREASURE_MULTIPLIERS]: ({ paiArr }) => {
    const playerDatas = paiArr.map(({ paiVal: Multi, paiflg: MultiFlag }) => ({ Multi, MultiFlag }));
    return animals.create(animals.TREASURE_MULTIPLIERS, { playerDatas });
  },
};

/** Also reads stars, from which the multiplier follows. */
export const starMoveReaders: MoveReaders = {
  ...moveReaders,
  [animals.STARS]: ({ pSite: site, paiArr }) => {
    const stars = paiArr.map(({ paiVal }) => paiVal);
    return [
      animals.create(animals.STAR_MULTIPLIERS, { xzArr: [{ site, beishu: starMultiplier(stars.length) }] }),
      animals.create(animals.STARS, {
        site,
        xzpArr: stars.map((XingVal) => ({ XingVal })),
        all_xingtu: completedMaps(stars).map((tuid) => ({ tuid })),
      }),
    ];
  },
};
