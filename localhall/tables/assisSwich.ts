import { PACKAGES } from '../packages.ts';
import type { TableRows } from '../resources.ts';

/** Rooms in which an assistant can play for the player, by package. */
export const assisSwich: TableRows<'assisSwich'> = {
  id: 'id',
  rows: PACKAGES.map((id) => ({ id, roomId: [1001, 1002, 1003] })),
};
