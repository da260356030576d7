import type { TableRows } from '../resources.ts';

/**
 * The levels of players' ranks (dans), with the names of their badges and the score that leads from one dan to the next.
 * In the first level, every won hand leads to the next dan, so that new players soon reach the second level and its
 * reward.
 */
const LEVELS = [
  ['雀徒', 'rank-1-bronze', 120],
  ['雀士', 'rank-2-silver', 240],
  ['雀师', 'rank-3-gold', 480],
  ['雀豪', 'rank-4-platinum', 960],
  ['雀杰', 'rank-5-diamond', 1500],
  ['雀王', 'rank-6-master', 2500],
  ['雀圣', 'rank-7-king', 3500],
] as const;
/** The number of dans in each level. The top level has only one. */
export const DANS = 5;

const row = (Id: number, danLV: number, danName: string, icon: string, needScore: number) => ({
  Id,
  danLV,
  danName,
  danIcon1: icon,
  danIcon2: icon,
  danIcon3: icon,
  needScore,
});

export const VQrankConfig: TableRows<'VQrankConfig'> = {
  id: 'Id',
  rows: [
    ...LEVELS.flatMap(([name, icon, needScore], level) =>
      Array.from({ length: DANS }, (_, dan) => row(level * DANS + dan + 1, level + 1, name, icon, needScore)),
    ),
    row(LEVELS.length * DANS + 1, LEVELS.length + 1, '雀神', 'rank-8-legend', -1),
  ],
};
