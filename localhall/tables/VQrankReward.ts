import type { TableRows } from '../resources.ts';
import { DANS } from './VQrankConfig.ts';
import { VQrankgame } from './VQrankgame.ts';

/**
 * The reward for each level. Players get it when they reach the level's first dan, and again at the end of a season.
 */
const REWARDS = [401, 402, 403, 404, 405, 406, 407, 407];

export const VQrankReward: TableRows<'VQrankReward'> = {
  id: 'Id',
  rows: VQrankgame.rows.flatMap(({ gameid }) =>
    REWARDS.map((rewardId, level) => ({
      Id: Number(gameid) * 100 + level,
      gameid: Number(gameid),
      danId: level * DANS + 1,
      rewardId,
    })),
  ),
};
