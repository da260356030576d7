import type { TableRows } from '../resources.ts';
import { VQrankConfig } from './VQrankConfig.ts';

/** The ranks (dans) of the make-ten game. The last one has no upper limit. */
export const CSrankConfig: TableRows<'CSrankConfig'> = {
  id: 'Id',
  rows: VQrankConfig.rows.map(({ Id, danLV, danName, danIcon1, danIcon2, needScore }) => ({
    Id,
    danLV,
    danName,
    danIcon1,
    danIcon2,
    Need_Score: Math.max(0, needScore),
  })),
};
