import { C10TTL_MODE, C10TTL_NETWORK } from '../../src/services/rooms/c10ttl.ts';
import type { TableRows } from '../resources.ts';

const { SIMPLENESS, COMMON, DIFFICULTY, RANK_TIME, RANK_SCORE, FIGHT, ENDLESS } = C10TTL_MODE;
const { NETWORK } = C10TTL_NETWORK;
const commonFields = { gameId: 6001, costId: 3002, netMode: C10TTL_NETWORK.SINGLE, Whethertouse: 1 };
/** How many times a player can shuffle, get a hint and look in one game. */
const propLimits = { 3028: 3, 3029: 5, 3031: 5 };

/**
 * The modes of the make-ten game. Each row of a `strategy` contains the first and the last draw for which pairs are more
 * likely, and by how many percentage points. If several rows apply to a draw, the last one counts.
 */
export const levelConfig: TableRows<'levelConfig'> = {
  id: 'id',
  rows: [
    { id: 1, ...commonFields, levelId: SIMPLENESS, levelName: '简单', costNum: 2, strategy: { a: [1, 99, 30] } },
    { id: 2, ...commonFields, levelId: COMMON, levelName: '普通', costNum: 4 },
    { id: 3, ...commonFields, levelId: DIFFICULTY, levelName: '困难', costNum: 6, strategy: { a: [1, 60, 8] } },
    {
      id: 4,
      ...commonFields,
      levelId: RANK_TIME,
      levelName: '竞速',
      costNum: 6,
      upperlimit: propLimits,
      rankMax: 50,
      strategy: { a: [1, 99, 12] },
    },
    {
      id: 5,
      ...commonFields,
      levelId: RANK_SCORE,
      levelName: '积分',
      costNum: 6,
      upperlimit: propLimits,
      rankMax: 50,
      strategy: { a: [1, 99, 12] },
    },
    {
      id: 7,
      ...commonFields,
      netMode: NETWORK,
      levelId: FIGHT,
      levelName: '双人对战',
      costNum: 4,
      upperlimit: propLimits,
    },
    {
      id: 8,
      ...commonFields,
      netMode: NETWORK,
      levelId: ENDLESS,
      levelName: '无尽对战',
      costNum: 4,
      Whethertouse: 0,
      Usableprops: [3041, 3042, 3043],
      // Pairs are much more likely at the beginning, because a player who gets stuck has to wait until the time is up.
      strategy: { a: [1, 9999, 10], b: [1, 10, 50] },
      rule_img: ['rules://ten', 'rules://tenProps', 'rules://tenBomb'],
      rule_img_des: ['凑成十就消除', '连击与道具牌', '炸弹牌'],
    },
  ],
};
