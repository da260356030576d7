/*
 * Converts the waits of revealed hands into message fields, as parallel arrays for one hand and as
 * value-count pairs per seat for all hands, for game definitions to spread into their options.
 */
import { crazy } from '../../src/variants/kawuxing/messages.ts';
import { outgoing } from '../mahjong/MahjongGame.ts';
import type { KwxGame } from './KwxDesk.ts';
import type { ReadyWay } from './KwxHand.ts';

const toSentWaits = ({ paiArr }: ReadyWay) => paiArr.map(({ paiVal, leavenum }) => ({ paival: paiVal, num: leavenum }));

/** Reports which tiles the revealed ready hands wait for, and how many of each are left. */
export const crazyWaits: Pick<KwxGame, 'waitFields' | 'allWaitsMessage' | 'recordedMessages'> = {
  // Both arrays keep the order of `paiArr`, so equal indexes belong together; waits with no tiles
  // left aren't filtered out.
  waitFields: ({ paiArr }) => ({
    hupaiArr: paiArr.map(({ paiVal }) => paiVal),
    hucount: paiArr.map(({ leavenum }) => leavenum),
  }),
  recordedMessages: [crazy.AWAITED_TILE_COUNTS],
  allWaitsMessage: (shownHands) =>
    outgoing(crazy.AWAITED_TILE_COUNTS, {
      playerLiangDataArr: shownHands.map(([psite, way]) => ({ psite, hulist: toSentWaits(way) })),
    }),
};
