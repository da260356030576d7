import type { TableRows } from '../resources.ts';

/** The games that have dan tiers. */
export const VQrankgame: TableRows<'VQrankgame'> = { id: 'gameid', rows: [{ gameid: 4041 }] };
