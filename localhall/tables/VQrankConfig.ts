import type { TableRows } from '../resources.ts';

const LEVELS = ['雀徒', '雀士', '雀师', '雀豪', '雀杰', '雀王', '雀圣'];
/** Dans of each level; the top level has a single one. */
const DANS = 5;
const FIRST_SCORE = 500;

const row = (Id: number, danLV: number, danName: string, needScore: number) => ({ Id, danLV, danName, needScore });

export const VQrankConfig: TableRows<'VQrankConfig'> = {
  id: 'Id',
  rows: [
    ...LEVELS.flatMap((name, level) =>
      Array.from({ length: DANS }, (_, dan) => row(level * DANS + dan + 1, level + 1, name, FIRST_SCORE * (level + 1))),
    ),
    row(LEVELS.length * DANS + 1, LEVELS.length + 1, '雀神', -1),
  ],
};
