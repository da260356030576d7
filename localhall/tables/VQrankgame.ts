import type { TableRows } from '../resources.ts';

/** The mahjong games in which players have a rank (dan). */
export const VQrankgame: TableRows<'VQrankgame'> = {
  id: 'gameid',
  rows: [1066, 4041, 4064].map((gameid) => ({ gameid })),
};
