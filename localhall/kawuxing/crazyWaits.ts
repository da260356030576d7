import { crazy } from '../../src/variants/kawuxing/messages.ts';
import { outgoing } from '../mahjong/MahjongGame.ts';
import type { KwxGame } from './KwxDesk.ts';
import type { ReadyWay } from './KwxHand.ts';

const hulist = ({ paiArr }: ReadyWay) => paiArr.map(({ paiVal: paival, leavenum: num }) => ({ paival, num }));

/** Reports what shown hands wait for, and how many of each tile are left. */
export const crazyWaits: Pick<KwxGame, 'waits' | 'live'> = {
  waits: ({ paiArr }) => ({
    hupaiArr: paiArr.map(({ paiVal }) => paiVal),
    hucount: paiArr.map(({ leavenum }) => leavenum),
  }),
  live: (shown) =>
    outgoing(crazy.AWAITED_TILE_COUNTS, {
      playerLiangDataArr: shown.map(([psite, way]) => ({ psite, hulist: hulist(way) })),
    }),
};
