import type { TableRows } from '../resources.ts';
import { VQrankConfig } from './VQrankConfig.ts';

/** The score that leads from one dan to the next in the first level. Each further level adds as much again. */
const FIRST_SCORE = 500;

/**
 * The ranks (dans) of the make-ten game. They look like those of the mahjong games, but need other scores. The last one
 * has no upper limit.
 */
export const CSrankConfig: TableRows<'CSrankConfig'> = {
  id: 'Id',
  rows: VQrankConfig.rows.map(({ Id, danLV, danName, danIcon1, danIcon2, needScore }) => ({
    Id,
    danLV,
    danName,
    danIcon1,
    danIcon2,
    Need_Score: needScore > 0 ? FIRST_SCORE * Number(danLV) : 0,
  })),
};
